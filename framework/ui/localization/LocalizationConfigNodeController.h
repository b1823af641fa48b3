#pragma once

#include "framework/core/config/Config.h"
#include "framework/ui/localization/LocalizationConfigNode.h"

namespace Nembrio::Localization::Configuration {

// Knows from the configuration which languages there are, and which text a key has in each of them:
// localization/languageTranslationsCollection/<language in lower case>/<key>.
class LocalizationConfigNodeController {
public:
    using LanguageRef = engine::Ref<ILanguage>;
    using Strings = std::vector<std::string>;

    void Load(const engine::Ref<Config::Config>& config, bool useUnsupportedLanguages);

    const LocalizationConfigNode& Node() const { return *configNode; }
    LanguageRef GetLanguage(std::string_view name) const;
    const std::vector<LanguageRef>& GetAllLanguages() const { return languagesCache; }

    // When they fail, the text is the key or says what is missing.
    bool TryGetString(std::string_view key, const LanguageRef& language, std::string& text) const;
    bool TryGetStringFormat(std::string_view key, const LanguageRef& language, std::string& text,
                            const Strings& values) const;
    Strings GetAllStrings(const LanguageRef& language) const;

    static std::string ConvertLanguageToConfigString(std::string_view languageName);

private:
    bool Find(std::string_view key, const LanguageRef& language, std::string& text, const char* caller) const;
    engine::Ref<PropertyTree> TextsOf(const ILanguage& language) const;

    engine::Ref<LocalizationConfigNode> configNode = engine::Make<LocalizationConfigNode>();
    std::vector<LanguageRef> languagesCache;
    engine::Ref<PropertyTree> localizationPropertyTree;
};

} // namespace Nembrio::Localization::Configuration
