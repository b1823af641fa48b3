#pragma once

#include "engine/reflect/Describe.h"
#include "framework/ui/localization/ILanguage.h"

namespace Nembrio::Localization {

// One language of the configuration.
class Language : public engine::Described, public ILanguage {
    DESCRIBED(Language)

public:
    Language() = default;
    Language(std::string name, std::string translatedName, std::string cultureInfoName)
        : name(std::move(name)), translatedName(std::move(translatedName)),
          cultureInfoName(std::move(cultureInfoName)) {}

    const std::string& Name() const override { return name; }
    const std::string& TranslatedName() const override { return translatedName; }
    bool RightToLeft() const override { return rightToLeft; }
    engine::Culture CultureInfo() const override; // the invariant one when its code is unknown
    std::string CultureInfoName() const;          // the machine's unless one is configured

    std::string name;
    bool isSupported = true; // else it is not offered
    std::string translatedName;
    bool rightToLeft = false;
    std::optional<std::string> cultureInfoName; // "en-US"; an empty one follows from the name

private:
    mutable std::optional<engine::Culture> cultureInfo;
};

} // namespace Nembrio::Localization
