#pragma once

#include "engine/text/Font.h"

namespace Nembrio::Utility {

// Finds out whether a font can show a text.
class FontUtility {
public:
    static engine::Ref<engine::Font> DefaultFont() { return engine::Font::BuiltIn(); }

    // Also true for the few characters that need no glyph.
    static bool FontHasCharacter(const engine::Ref<engine::Font>& font, char32_t character);

    // The font itself, or the default one when a character is missing from it.
    static engine::Ref<engine::Font> ValidateText(engine::Ref<engine::Font> sourceFont,
                                                  std::string_view text);
};

} // namespace Nembrio::Utility
