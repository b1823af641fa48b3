#pragma once

#include "engine/text/TextLayout.h"

namespace engine {

// How some characters of a text look.
struct TextLook {
    int size = 0; // pixels
    FontStyle style = FontStyle::Normal;
    Color32 color;
};

// A character of a text, with the look that tags before it gave it.
struct RichCharacter {
    char32_t code = 0;
    std::uint32_t byte = 0;
    std::uint16_t look = 0; // among the looks
    bool isTag = false;     // shows nothing
};

// Takes the tags b, i, size and color out of a text, in any letter case. Other tags show as typed.
class RichText {
public:
    void Read(std::string_view text, const TextSettings& settings);

    std::vector<RichCharacter> characters;
    std::vector<TextLook> looks;

private:
    enum class Tag { Bold, Italic, Size, Color };

    // Whether a known tag begins here; it then counts, and its length in bytes is answered.
    std::size_t ReadTag(std::string_view text, const TextSettings& settings);
    std::size_t Close(std::string_view name, std::size_t length);
    void Open(Tag tag, const TextLook& look);

    std::vector<std::pair<Tag, std::uint16_t>> open; // with the look before it
};

} // namespace engine
