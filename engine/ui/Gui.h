#pragma once

#include "engine/base/Rect.h"
#include "engine/input/Key.h"
#include "engine/render/Texture.h"
#include "engine/ui/GuiStyle.h"

#include <functional>

namespace engine {

// Where a control goes: a rectangle in pixels from the upper left, or the next free place of the area, row or
// column around it, with a fixed or largest size. 0 leaves the size to the content.
struct GuiPlace {
    GuiPlace() = default;
    GuiPlace(const Rect& rect) : rect(rect) {}

    static GuiPlace Size(float width, float height = 0) { return GuiPlace({width, height}, {}); }
    static GuiPlace Max(float width, float height = 0) { return GuiPlace({}, {width, height}); }

    std::optional<engine::Rect> rect;
    Vector2 size;
    Vector2 largest;

private:
    GuiPlace(Vector2 size, Vector2 largest) : size(size), largest(largest) {}
};

// What a control says, with a tip that shows while the pointer rests on it.
struct GuiText {
    GuiText(const char* text) : text(text) {}
    GuiText(std::string_view text, std::string_view tip = {}) : text(text), tip(tip) {}
    GuiText(const std::string& text) : text(text) {}

    std::string_view text;
    std::string_view tip;
};

// Draws controls and answers whether they were used, in one call each. Only valid inside OnGui.
class Gui {
public:
    void Box(const GuiPlace& place, const GuiText& text = "");
    void Box(const GuiPlace& place, const GuiText& text, const GuiStyle& style);
    void Label(const GuiPlace& place, const GuiText& text);
    void Label(const GuiPlace& place, const GuiText& text, const GuiStyle& style);
    bool Button(const GuiPlace& place, const GuiText& text); // true once, when it is released
    bool Button(const GuiPlace& place, const GuiText& text, const GuiStyle& style);
    bool RepeatButton(const GuiPlace& place, const GuiText& text); // true as long as it is held
    bool RepeatButton(const GuiPlace& place, const GuiText& text, const GuiStyle& style);
    bool Toggle(const GuiPlace& place, bool isOn, const GuiText& text); // answers the new value
    bool Toggle(const GuiPlace& place, bool isOn, const GuiText& text, const GuiStyle& style);
    // Answers the new text. Whoever does not keep it sees the old one again.
    std::string TextField(const GuiPlace& place, std::string_view text);
    std::string TextField(const GuiPlace& place, std::string_view text, const GuiStyle& style);
    std::string TextArea(const GuiPlace& place, std::string_view text);
    std::string TextArea(const GuiPlace& place, std::string_view text, const GuiStyle& style);
    void Picture(const GuiPlace& place, Ref<Texture> texture);

    // A window that any free spot drags; answers its new place. The content counts from its upper left.
    Rect Window(int id, const Rect& place, const GuiText& title, const std::function<void()>& content);
    Rect Window(int id, const Rect& place, const GuiText& title, const GuiStyle& style,
                const std::function<void()>& content);

    // Inside these, controls without a rectangle follow one another: downwards, or to the right in a row.
    void Area(const Rect& place, const std::function<void()>& content);
    void Row(const std::function<void()>& content, const GuiPlace& place = {});
    void Column(const std::function<void()>& content, const GuiPlace& place = {});
    void Space(float pixels);
    // Answers the new position; one beyond the end means the end.
    Vector2 Scroll(const GuiPlace& place, Vector2 position, const std::function<void()>& content);

    static GuiSkin& Skin();
    void SetContentColor(const Color& color); // of all texts and pictures until it is white again
    static float TextHeight(std::string_view text, const GuiStyle& style, float width);
    static Vector2 TextSize(std::string_view text, const GuiStyle& style);

    // The next text field. Where fields come and go while one is edited, only a name keeps them apart.
    void NameNext(std::string_view name);
    const std::string& FocusedName() const;
    static bool IsOperated(); // the pointer holds a control, or one is edited
    // By a screen from outside: then nothing is drawn and no press taken.
    inline static bool isCovered = false;

    // Whether the key went down in this frame; once used, nobody else here sees it.
    bool KeyPressed(Key key, KeyModifiers modifiers = {}) const;
    bool UseKey(Key key, KeyModifiers modifiers = {});

private:
    friend class GuiPass;
    Gui() = default;
};

// A component that draws immediate controls once per frame. Depth 0 lies in front of 1. Its DESCRIBE names
// GuiHook among the bases.
class GuiHook {
public:
    virtual ~GuiHook() = default;
    virtual void OnGui(Gui& gui) = 0;

    bool showsGui = true;
    int guiDepth = 0;
};

} // namespace engine
