#pragma once

#include "framework/ui/localization/Paragraph.h"

namespace Nembrio::Localization {

// Finds the lines with which a text has to shrink least to fit into the box of a label.
class TextFitter {
public:
    struct Fit {
        std::string text;
        float scale = 1;        // of the full font size, 1 at most
        engine::Vector2 bounds; // of its lines at the full size
    };

    // The offset is added to the font's line height, in pixels at its native size.
    TextFitter(const engine::Font& font, const LabelBox& box, float lineHeightOffset);

    Fit Shrink(std::string_view text) const;
    Fit WrapAndShrink(std::string_view text, int maxLines) const; // 0 lines: any number

private:
    engine::Vector2 CalculateBounds(const Paragraph& paragraph) const;
    float GetResizeScale(const Paragraph& paragraph) const;
    Fit Finish(const Paragraph& paragraph) const;

    const engine::Font& font;
    LabelBox box;
    float widthScale; // from the font's advances to its letters at the full size
    float lineHeight; // at the full size, with the spacing
};

} // namespace Nembrio::Localization
