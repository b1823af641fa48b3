/*
 * Tells whether a font has the characters that a language's texts show. The first question about a
 * language collects its characters, the first about a font in that language checks them, and later
 * ones are answered from memory. Texts or fonts that change afterwards are therefore not looked at
 * again.
 */
#include "framework/ui/localization/FontSupport.h"

#include "engine/base/Text.h"
#include "framework/core/logging/Log.h"
#include "framework/core/utilities/FontUtility.h"

namespace Nembrio::Localization {

using namespace engine;

namespace {

// The characters of a text outside its places for parameters.
std::u32string ShownCharacters(const std::string& text) {
    std::u32string shown;
    bool isInPlace = false;
    for (std::size_t position = 0; position < text.size();) {
        char32_t character = NextCodePoint(text, position);
        if (character != '{' && character != '}') {
            if (!isInPlace) shown += character;
            continue;
        }
        // A brace is one byte in UTF-8, so a look at the next byte is enough; "{{0}}" shows "{0}",
        // while "Hi {0}!" shows "Hi !".
        bool isDoubled = position < text.size() && char32_t(text[position]) == character;
        if (isDoubled) ++position;
        if (isDoubled && !isInPlace) {
            shown += character;
            continue;
        }
        bool opens = character == '{';
        // A brace is wrong here when it is doubled inside a place, opens one within another or
        // closes none.
        if (isDoubled || opens == isInPlace)
            Log::WarningFormat("Incorrect curly brackets sequence in phrase '{0}'", text);
        isInPlace = opens;
    }
    return shown;
}

} // namespace

bool FontSupport::Supports(const Ref<engine::Font>& font, const std::string& languageName,
                           const std::function<Texts()>& allTexts) {
    auto [language, isNewLanguage] = languages.try_emplace(languageName);
    Needs& needs = language->second;
    if (isNewLanguage) {
        needs.texts = allTexts();
        for (std::size_t i = 0; i < needs.texts.size(); ++i) {
            for (char32_t character : ShownCharacters(needs.texts[i]))
                needs.characters.try_emplace(character, i);
        }
    }
    auto [checked, isNewFont] = needs.checkedFonts.try_emplace(font);
    if (isNewFont) checked->second = HasAll(font, needs);
    return checked->second;
}

bool FontSupport::HasAll(const Ref<engine::Font>& font, const Needs& needs) {
    for (const auto& [character, text] : needs.characters) {
        if (Utility::FontUtility::FontHasCharacter(font, character)) continue;
        Log::WarningFormat("Unsupported character '{0}' ({1}) in text \"{2}\"", character,
                           std::uint32_t(character), needs.texts[text]);
        // The first gap settles it, so one font gives at most one warning for a language.
        return false;
    }
    return true;
}

} // namespace Nembrio::Localization
