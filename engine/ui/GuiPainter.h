#pragma once

#include "engine/base/Rect.h"
#include "engine/render/Texture.h"
#include "engine/text/TextLayout.h"

namespace engine {

// What the immediate controls need of Dear ImGui: its lists of triangles, its text editing and its drawing.
// Pixels from the upper left.
class GuiPainter {
public:
    static void Begin(int fontSize, Vector2 pointer, bool isDown);
    static void End();

    static void Fill(const Rect& area, const Color& color);
    // The layout's pivot is its upper left.
    static void Text(const TextLayout& layout, Vector2 place);
    static void Picture(const Ref<Texture>& texture, const Rect& area, const Color& color);
    static void PushClip(const Rect& area);
    static void PopClip();
    static Rect Clip();

    struct Edit {
        bool isMultiline = false;

        bool isLoaded = false; // the text is not the one that was typed, and counts
        int fontSize = 0;
        Color color;
    };
    // The field that is being edited. False when the edit has ended.
    static bool EditText(const Rect& area, std::string& text, const Edit& edit);
};

} // namespace engine
