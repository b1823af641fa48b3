/*
 * Maps a culture to one of the listed languages and a language back to its name. Both directions
 * use one table whose row number is the value of the enumeration, so the two must be changed
 * together. Chinese is settled by country before the table is searched.
 */
#include "framework/ui/localization/SystemLanguage.h"

#include "engine/base/Text.h"

namespace Nembrio::Localization {

using namespace engine;

namespace {

struct Row {
    std::string_view name;
    std::string_view codes; // of two letters, with blanks between
};

// In the order of the enumeration.
constexpr Row rows[] = {{"Afrikaans", "af"},
                        {"Arabic", "ar"},
                        {"Basque", "eu"},
                        {"Belarusian", "be"},
                        {"Bulgarian", "bg"},
                        {"Catalan", "ca"},
                        {"Chinese", ""},
                        {"Czech", "cs"},
                        {"Danish", "da"},
                        {"Dutch", "nl"},
                        {"English", "en"},
                        {"Estonian", "et"},
                        {"Faroese", "fo"},
                        {"Finnish", "fi"},
                        {"French", "fr"},
                        {"German", "de"},
                        {"Greek", "el"},
                        {"Hebrew", "he iw"},
                        {"Hungarian", "hu"},
                        {"Icelandic", "is"},
                        {"Indonesian", "id in"},
                        {"Italian", "it"},
                        {"Japanese", "ja"},
                        {"Korean", "ko"},
                        {"Latvian", "lv"},
                        {"Lithuanian", "lt"},
                        {"Norwegian", "no nb nn"},
                        {"Polish", "pl"},
                        {"Portuguese", "pt"},
                        {"Romanian", "ro"},
                        {"Russian", "ru"},
                        {"SerboCroatian", "sr hr bs sh"},
                        {"Slovak", "sk"},
                        {"Slovenian", "sl"},
                        {"Spanish", "es"},
                        {"Swedish", "sv"},
                        {"Thai", "th"},
                        {"Turkish", "tr"},
                        {"Ukrainian", "uk"},
                        {"Vietnamese", "vi"},
                        {"ChineseSimplified", ""},
                        {"ChineseTraditional", ""},
                        {"Unknown", ""}};
// Catches a row that was added or left out, but not two that changed places.
static_assert(std::size(rows) == std::size_t(SystemLanguage::Unknown) + 1);

} // namespace

SystemLanguage SystemLanguageOf(Culture culture) {
    if (culture.Language() == "zh") {
        // Any other country, or none at all, gives the traditional script.
        bool isSimplified = culture.Country() == "CN" || culture.Country() == "SG";
        return isSimplified ? SystemLanguage::ChineseSimplified : SystemLanguage::ChineseTraditional;
    }
    const Row* row = std::ranges::find_if(rows, [&](const Row& candidate) {
        // The length is checked because a shorter code could match inside a longer one, and an
        // empty one would match the first row. Two letters cannot match across the blank between
        // codes.
        return culture.Language().size() == 2 && Contains(candidate.codes, culture.Language());
    });
    // The row number becomes the language: "nb" is found in row 26, which is Norwegian. Rows
    // without codes are not found this way, so plain Chinese is never returned.
    return row == std::end(rows) ? SystemLanguage::Unknown : SystemLanguage(row - rows);
}

std::string ToText(SystemLanguage language) {
    // The value is used as an index unchecked, so it has to be one of the named languages.
    return std::string(rows[std::size_t(language)].name);
}

} // namespace Nembrio::Localization
