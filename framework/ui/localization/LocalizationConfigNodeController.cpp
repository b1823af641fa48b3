/*
 * Reads the languages and their texts from the configuration and answers lookups in them. Load has
 * to come first: until then the node has its default values and there is no tree of texts. The
 * lookups for a single key run through Find, which picks the language's subtree by its name in
 * lower case and decides what the caller gets when there is no text.
 */
#include "framework/ui/localization/LocalizationConfigNodeController.h"

#include "engine/base/Text.h"
#include "framework/core/logging/Log.h"
#include "framework/ui/localization/Translation.h"

namespace Nembrio::Localization::Configuration {

using namespace engine;

// Without a configuration, whatever was loaded before stays in place.
void LocalizationConfigNodeController::Load(const Ref<Config::Config>& config, bool useUnsupportedLanguages) {
    if (!config) return;
    if (Ref<PropertyTree> tree = config->GetPropertyTree(LocalizationConfigNode::configKey))
        localizationPropertyTree = tree->GetPropertyTree("languageTranslationsCollection");
    configNode =
        config->GetDeserializedPropertyTree<LocalizationConfigNode>(LocalizationConfigNode::configKey);
    // The cache is built anew, in the order of the configuration, so loading again doesn't double
    // the entries.
    languagesCache.clear();
    for (const Ref<Language>& language : configNode->languages) {
        if (language && (language->isSupported || useUnsupportedLanguages))
            languagesCache.push_back(language);
    }
}

// Goes through all configured languages, not the cache, so that an unsupported language (a
// warning) can be told from an unknown one (an error). The first entry of that name decides.
Ref<ILanguage> LocalizationConfigNodeController::GetLanguage(std::string_view name) const {
    for (const Ref<Language>& language : configNode->languages) {
        if (!language || !EqualsIgnoringCase(language->name, name)) continue;
        if (language->isSupported) return language;
        Log::WarningFormat("Language `{0}` is in config, but is unsupported.", name);
        return nullptr;
    }
    Log::ErrorFormat("There's no language with identifier: '{0}' in the Localization Config Node.", name);
    return nullptr;
}

bool LocalizationConfigNodeController::TryGetString(std::string_view key, const LanguageRef& language,
                                                    std::string& text) const {
    return Find(key, language, text, "TryGetString");
}

bool LocalizationConfigNodeController::TryGetStringFormat(std::string_view key, const LanguageRef& language,
                                                          std::string& text, const Strings& values) const {
    // Parameters go only into a text that was found; a key or an explanation is handed on as it
    // is.
    if (!Find(key, language, text, "TryGetStringFormat")) return false;
    text = FillIn(text, values);
    return true;
}

// Fills in the text even when it returns false. If German has no "menu.drive", the text is
// "menu.drive", or "key not found in lang German / menu.drive" when explanations are switched on.
// The caller's name serves the log only.
bool LocalizationConfigNodeController::Find(std::string_view key, const LanguageRef& language,
                                            std::string& text, const char* caller) const {
    bool explains = configNode->returnDebugInfoInLocalizedStrings;
    if (key.empty()) {
        text = explains ? "key is empty" : "";
        return false;
    }
    if (!language) {
        Log::WarningFormat("Language passed to '{0}' is null.", caller);
        text = explains ? Format("language is null / {0}", key) : key;
        return false;
    }
    Ref<PropertyTree> texts = TextsOf(*language);
    if (Ref<PropertyTree::Property> found = texts ? texts->GetProperty(key) : nullptr) {
        text = found->Value();
        return true;
    }
    Log::WarningFormat("Key '{0}' not found in localization data for '{1}'", key, language->Name());
    text = explains ? Format("key not found in lang {0} / {1}", language->Name(), key) : key;
    return false;
}

// Gives the texts without their keys; a null language or one without a subtree gives an empty
// list.
std::vector<std::string> LocalizationConfigNodeController::GetAllStrings(const LanguageRef& language) const {
    Strings all;
    if (Ref<PropertyTree> texts = language ? TextsOf(*language) : nullptr) {
        for (const auto& [key, text] : texts->Properties()) all.push_back(text->Value());
    }
    return all;
}

Ref<PropertyTree> LocalizationConfigNodeController::TextsOf(const ILanguage& language) const {
    if (!localizationPropertyTree) return nullptr;
    return localizationPropertyTree->GetPropertyTree(ConvertLanguageToConfigString(language.Name()));
}

// The result is a key, so it must not depend on the device: Turkish rules would turn the "I" of
// "Italian" into a dotless i, and the subtree would not be found.
std::string LocalizationConfigNodeController::ConvertLanguageToConfigString(std::string_view languageName) {
    return Culture::Invariant().Lower(languageName);
}

} // namespace Nembrio::Localization::Configuration
