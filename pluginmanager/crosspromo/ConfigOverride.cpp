/*
 * Filters the settings that a campaign's document wants to change and returns those that pass.
 * Each entry is judged by the words of its name and by its values; a refused one is logged by name
 * and skipped, while the others still count.
 */
#include "pluginmanager/crosspromo/ConfigOverride.h"

#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "pluginmanager/api/PluginManager.h"

#include <set>

namespace PM {

using namespace engine;

namespace {

// "IS_AppKey" and "xmlUrl" are of several words.
Texts WordsOf(const std::string& name) {
    Texts words(1);
    char before = '_';
    for (char letter : name) {
        bool isCapital = letter >= 'A' && letter <= 'Z';
        // A word starts after an underscore and where a capital follows a small letter:
        // "IS_AppKey" gives IS, App and Key, and "xmlUrl" gives xml and Url.
        if (letter == '_' || (isCapital && before >= 'a' && before <= 'z')) words.emplace_back();
        if (letter != '_') words.back() += letter;
        before = letter;
    }
    return words;
}

bool NamesAddressOrSecret(const std::string& name) {
    static const std::set<std::string> secrets = {"URL",  "SERVER", "MAIL",  "LINK",     "ID",      "IDS",
                                                  "SALT", "SECRET", "TOKEN", "PASSWORD", "RESERVED"};
    Texts words = WordsOf(name);
    for (std::string& word : words) word = Culture().Upper(word);
    // These count only as the last word, so a name that merely begins with "config" isn't refused
    // for that.
    bool isDocument = words.back() == "CONFIG" || words.back() == "CONF" || words.back() == "CAMPAIGN";
    return isDocument || std::ranges::any_of(words, [](const std::string& word) {
               return secrets.contains(word) || word.ends_with("KEY") || word.ends_with("KEYS");
           });
}

bool IsAddress(const std::string& value) {
    return Contains(value, "://") || value.starts_with("content:") || value.starts_with("mailto:");
}

} // namespace

ValueMap ReadConfigOverride(const JsonValue& entries) {
    if (entries.Kind() != JsonKind::Object) throw std::runtime_error("\"configOverride\" is no object");
    ValueMap allowed;
    for (const auto& [name, value] : entries.Members()) {
        // The last test looks at the value in force now: a parameter that holds an address stays
        // as it is, however harmless its name and the new value look.
        if (NamesAddressOrSecret(name) || IsAddress(value.Text()) ||
            IsAddress(PluginManager::GetParameter(name)))
            LogWarning("A campaign may not change " + name);
        else
            allowed.Set(name, Value::Of(value.Text()));
    }
    return allowed;
}

} // namespace PM
