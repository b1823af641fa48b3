// The forms of the service's calls that follow from others.

#include "framework/core/services/ILocalizationService.h"

#include "framework/core/utilities/FontUtility.h"
#include "framework/ui/localization/ILanguage.h"
#include "framework/ui/localization/SystemLanguage.h"

namespace Nembrio::Localization {

using namespace engine;

std::vector<std::string> ILocalizationService::GetAllLanguageNames() const {
    Strings names;
    for (const LanguageRef& language : GetAllLanguages()) names.push_back(language->Name());
    return names;
}

void ILocalizationService::SetActiveLanguage(std::string_view languageName) {
    SetActiveLanguage(GetLanguage(languageName));
}

// Goes by the name form: the value becomes text, the text a language. So what ToText gives has to
// be a name that GetLanguage knows.
void ILocalizationService::SetActiveLanguage(SystemLanguage language) {
    SetActiveLanguage(ToText(language));
}

// The answer of TryGetString is dropped, so the result alone does not tell a missing key from an
// empty text. Callers that must know the difference ask TryGetString.
std::string ILocalizationService::GetString(std::string_view key, const LanguageRef& language) const {
    std::string text;
    TryGetString(key, language, text);
    return text;
}

std::string ILocalizationService::GetString(std::string_view key, std::string_view languageName) const {
    return GetString(key, GetLanguage(languageName));
}

// The active language is asked for at each call, so the same key can give another text after a
// change of language.
bool ILocalizationService::TryGetString(std::string_view key, std::string& text) const {
    return TryGetString(key, ActiveLanguage(), text);
}

bool ILocalizationService::TryGetString(std::string_view key, std::string_view languageName,
                                        std::string& text) const {
    return TryGetString(key, GetLanguage(languageName), text);
}

// As with GetString, a failure is not reported: whatever TryGetStringFormat left in the text comes
// back.
std::string ILocalizationService::GetStringFormat(std::string_view key, const Strings& values) const {
    std::string text;
    TryGetStringFormat(key, text, values);
    return text;
}

std::vector<std::string> ILocalizationService::GetAllLocales(std::string_view languageName) const {
    return GetAllStrings(GetLanguage(languageName));
}

bool ILocalizationService::ValidateFont(const Ref<engine::Font>& font, std::string_view languageName) {
    return FontSupportsLanguage(font, GetLanguage(languageName));
}

// Gives back the font itself when it covers the active language, else the default font, which is
// not checked here.
Ref<engine::Font> ILocalizationService::ValidateFontForCurrentLanguage(const Ref<engine::Font>& font) {
    return FontSupportsLanguage(font, ActiveLanguage()) ? font : Utility::FontUtility::DefaultFont();
}

} // namespace Nembrio::Localization
