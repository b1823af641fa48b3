#pragma once

#include "framework/ui/controls/CaretPlaces.h"

namespace Nembrio::UI {

// The part of a long text that fits into a label. It scrolls just far enough to keep the caret in view:
// sideways by characters, or by lines when the text wraps.
class TextViewport {
public:
    // Lays the text out only when it or the settings are not those of the last call.
    void Take(std::u32string_view newText, engine::TextSettings newSettings);
    void Follow(int caret);
    void Rewind();

    int DrawStart() const { return drawStart; }
    std::u32string_view Shown() const;
    CaretPlaces Places() const { return CaretPlaces(layout); } // in the whole text
    int LayoutCount() const { return layoutCount; }

private:
    void FollowSideways(int caret);
    void FollowByLines(int caret);

    std::u32string text;
    engine::TextSettings settings;
    engine::TextLayout layout;
    int layoutCount = 0;
    int drawStart = 0;
    int drawEnd = 0;
};

} // namespace Nembrio::UI
