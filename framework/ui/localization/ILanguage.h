#pragma once

#include "engine/base/Culture.h"

namespace Nembrio::Localization {

// A language that the game can speak.
class ILanguage {
public:
    virtual ~ILanguage() = default;

    virtual const std::string& Name() const = 0;           // "German"
    virtual const std::string& TranslatedName() const = 0; // "Deutsch"
    virtual bool RightToLeft() const = 0;                  // for screens that want to align to the right
    virtual engine::Culture CultureInfo() const = 0;
};

} // namespace Nembrio::Localization
