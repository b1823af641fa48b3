#pragma once

#include "framework/core/config/ConfigNode.h"
#include "framework/core/config/PropertyTree.h"
#include "framework/ui/localization/Language.h"

namespace Nembrio::Localization::Configuration {

// Corrections for the font of one name.
struct FontConfiguration {
    std::string fontName;
    float lineHeightOffset = 1; // pixels at the font's native size, added when labels measure lines
    std::vector<std::string> unsupportedLanguages;
};

// The languages of the game and what their fonts need. The texts stand below it in the configuration, but are
// read from there directly: see LocalizationConfigNodeController.
class LocalizationConfigNode : public Config::ConfigNode {
    DESCRIBED(LocalizationConfigNode)

public:
    static constexpr const char* configKey = "localization";
    std::string Key() const override { return configKey; }
    bool WantsExternalUpdates() const override { return false; }

    const FontConfiguration* FindFont(std::string_view fontName) const; // none without an entry

    bool forceDefaultLanguage = false; // at the first start, instead of the machine's
    std::string defaultLanguage = "English";
    bool returnDebugInfoInLocalizedStrings = false; // a missing text says why it is missing
    std::vector<engine::Ref<Language>> languages = {engine::Make<Language>("English", "English", "en-US")};
    std::vector<FontConfiguration> fontsConfiguration = {{"Arial", 0.94873f, {}}};
    engine::Ref<PropertyTree> languageTranslationsCollection; // the configuration's own tree, not a copy

    // For an editor; the game ignores them.
    bool useSystemLanguageDetectionInEditor = false;
    bool forceEditorLanguage = false;
    std::string activeEditorLanguage = "English";
};

} // namespace Nembrio::Localization::Configuration
