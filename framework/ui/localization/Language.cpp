/*
 * Finds the culture that belongs to a configured language. The code comes from the configuration
 * when one is given there, from the device when the field is absent, and from a table of language
 * names when the field is present but empty. The culture is looked up at the first request and
 * then kept in the language object, so a later change of the name or the code no longer reaches
 * it.
 */
#include "framework/ui/localization/Language.h"

#include "engine/base/Text.h"

namespace Nembrio::Localization {

using namespace engine;

namespace {

// Each language has one culture here, whatever the region of the device: "Portuguese" gives pt-PT.
// The first entry of a name would win if one were added twice.
constexpr std::pair<std::string_view, std::string_view> CultureInfos[] = {{"English", "en-US"},
                                                                          {"Arabic", "ar-SA"},
                                                                          {"ChineseSimplified", "zh-CN"},
                                                                          {"ChineseTraditional", "zh-HK"},
                                                                          {"Danish", "da-DK"},
                                                                          {"Dutch", "nl-NL"},
                                                                          {"Finnish", "fi-FI"},
                                                                          {"French", "fr-FR"},
                                                                          {"German", "de-DE"},
                                                                          {"Hindi", "hi-IN"},
                                                                          {"Indonesian", "id-ID"},
                                                                          {"Italian", "it-IT"},
                                                                          {"Japanese", "ja-JP"},
                                                                          {"Korean", "ko-KR"},
                                                                          {"Malay", "ms-MY"},
                                                                          {"Norwegian", "nb-NO"},
                                                                          {"Polish", "pl-PL"},
                                                                          {"Portuguese", "pt-PT"},
                                                                          {"Russian", "ru-RU"},
                                                                          {"Spanish", "es-ES"},
                                                                          {"Swedish", "sv-SE"},
                                                                          {"Thai", "th-TH"},
                                                                          {"Turkish", "tr-TR"},
                                                                          {"Vietnamese", "vi-VN"}};

// "german" matches "German" and gives "de-DE"; a name that isn't listed gives an empty view. The
// views point at literals, so they stay valid for the whole run.
std::string_view UsualCultureOf(std::string_view languageName) {
    for (const auto& [name, code] : CultureInfos) {
        if (EqualsIgnoringCase(name, languageName)) return code;
    }
    return "";
}

} // namespace

DESCRIBE(ILanguage) {}
// The kept culture is left out, since it is derived from the fields listed here.
DESCRIBE(Language) {
    c.Base<ILanguage>();
    c.FIELD(name).FIELD(isSupported).FIELD(translatedName).FIELD(rightToLeft).FIELD(cultureInfoName);
}

// An absent code and an empty one are different things: the absent one is replaced by the
// device's, the empty one is returned as it is and leaves the decision to CultureInfo.
std::string Language::CultureInfoName() const {
    return cultureInfoName.value_or(Culture::Device().Identifier());
}

Culture Language::CultureInfo() const {
    if (!cultureInfo) {
        std::string code = CultureInfoName();
        // With the name "Arabic", an empty code leads to "ar-SA".
        if (code.empty()) code = UsualCultureOf(name);
        // A code that Find doesn't know still yields a culture, so the value read below is there
        // in each case.
        cultureInfo = Culture::Find(code).value_or(Culture::Invariant());
    }
    return *cultureInfo;
}

} // namespace Nembrio::Localization
