#pragma once

#include "engine/base/Color.h"
#include "engine/text/TextLayout.h"

namespace engine {

// The look of immediate controls. Copy one of the skin and change it.
struct GuiStyle {
    Color background = Color::Clear();
    Color textColor = Color::White();
    TextAlignment alignment = TextAlignment::UpperLeft;
    int fontSize = 0; // pixels; 0: that of the skin
    bool wordWrap = false;
    bool richText = false;
    float fixedWidth = 0; // pixels; 0: free
    float fixedHeight = 0;
};

// The styles that controls have when none is given.
struct GuiSkin {
    int fontSize = 16; // pixels
    GuiStyle box;
    GuiStyle label;
    GuiStyle button;
    GuiStyle textField;
    GuiStyle textArea;
    GuiStyle toggle;
    GuiStyle window;
    GuiStyle horizontalScrollbar;
    GuiStyle verticalScrollbar;
    GuiStyle thumb; // of the scroll bars
};

} // namespace engine
