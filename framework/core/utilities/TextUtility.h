#pragma once

#include "engine/base/Culture.h"

#include <cstdint>

namespace Nembrio::Utility {

enum class TextCaseFormat : std::int32_t {
    Raw = 0,
    UpperCase = 1,
    LowerCase = 2,
    SentenceCase = 3,
    TitleCase = 4
};

// Letter case and direction of texts on the screen. A character becomes exactly one other, so a text keeps
// its length.
class TextUtility {
public:
    static std::string ToCase(std::string_view text, TextCaseFormat format,
                              engine::Culture culture = engine::Culture::Device());
    static std::string ToTitleCase(std::string_view text,
                                   engine::Culture culture = engine::Culture::Device());
    // The first letter after each delimiter is large. Blanks around the text fall away.
    static std::string ToSentenceCase(std::string_view text, char delimiter = '.',
                                      engine::Culture culture = engine::Culture::Device());

    static bool IsAnyCharacterRightToLeft(std::string_view text);
};

} // namespace Nembrio::Utility
