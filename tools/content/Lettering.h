#pragma once

#include "tools/content/Distances.h"

#include <string>

namespace content {

// A letter's outlines on a line at height 0, in heights of the font's capitals.
struct Letter {
    std::vector<Outline> outlines;
    float width = 0; // up to the next letter
};

// The letters of a text. The font is named by its file below /usr/share/fonts/truetype, without the suffix.
std::vector<Letter> ReadLetters(const std::string& font, const std::string& text);

} // namespace content
