/*
 * Walks the code points of a text, asks FontHasCharacter about those that fit in 16 bits, and
 * gives the default font as soon as one is missing.
 */
#include "framework/core/utilities/FontUtility.h"

#include "engine/base/Text.h"
#include "framework/core/logging/Log.h"

namespace Nembrio::Utility {

using namespace engine;

bool FontUtility::FontHasCharacter(const Ref<engine::Font>& font, char32_t character) {
    constexpr std::u32string_view withoutGlyph = U"\t\n\r\u007F\u00A0\u2019";
    bool onlySteers = (character >= 0x200C && character <= 0x200F) || // joining and direction
                      (character >= 0x202A && character <= 0x202E) ||
                      (character >= 0x2066 && character <= 0x2069);
    // The font is asked last, so steering characters and those in withoutGlyph pass whatever the
    // font holds.
    return onlySteers || withoutGlyph.find(character) != withoutGlyph.npos || font->Has(character);
}

Ref<engine::Font> FontUtility::ValidateText(Ref<engine::Font> sourceFont, std::string_view text) {
    constexpr char32_t lastShortCharacter = 0xFFFF; // those beyond, such as emoji, come from other fonts
    for (char32_t character : CodePoints(text)) {
        if (character > lastShortCharacter || FontHasCharacter(sourceFont, character)) continue;
        Log::WarningFormat("Unsupported character {0} ({1}) in text \"{2}\"", character,
                           std::uint32_t(character), text);
        // One missing character changes the font of the whole text, and a call logs one warning at
        // most.
        return DefaultFont();
    }
    return sourceFont;
}

} // namespace Nembrio::Utility
