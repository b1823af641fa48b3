/*
 * Makes the localization settings readable from the configuration and looks up the corrections for
 * a font.
 */
#include "framework/ui/localization/LocalizationConfigNode.h"

namespace Nembrio::Localization::Configuration {

DESCRIBE(FontConfiguration) {
    c.FIELD(fontName).FIELD(lineHeightOffset).FIELD(unsupportedLanguages);
}
DESCRIBE(LocalizationConfigNode) {
    c.Formerly("Nembrio.Localization.Config.LocaleConfigNode").Base<Config::ConfigNode>();
    c.FIELD(useSystemLanguageDetectionInEditor).FIELD(forceEditorLanguage).FIELD(activeEditorLanguage);
    c.FIELD(forceDefaultLanguage).FIELD(defaultLanguage).FIELD(returnDebugInfoInLocalizedStrings);
    c.FIELD(languages).FIELD(fontsConfiguration).FIELD(languageTranslationsCollection);
}

// The name has to match exactly, case included, and the first entry wins. The pointer leads into
// the vector, so it holds only until the list changes or the node goes away.
const FontConfiguration* LocalizationConfigNode::FindFont(std::string_view fontName) const {
    auto found = std::ranges::find(fontsConfiguration, fontName, &FontConfiguration::fontName);
    return found == fontsConfiguration.end() ? nullptr : &*found;
}

} // namespace Nembrio::Localization::Configuration
