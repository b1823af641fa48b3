/*
 * Runs the OnGui of every active, shown hook once per frame and settles which control the pointer
 * holds. Run reads the pointer and compares it with the areas that the previous frame left behind,
 * then the hooks draw from back to front while Press gathers the areas for the next frame. `hot`,
 * `active` and `edited` hold control ids, 0 for none, so a control must get the same id in
 * successive frames. Place and Take lay controls out in the innermost group.
 */
#include "engine/ui/GuiPass.h"

#include "engine/input/Input.h"
#include "engine/render/Screen.h"
#include "engine/scene/ComponentClass.h"
#include "engine/scene/Frame.h"
#include "engine/scene/HookCalls.h"
#include "engine/ui/GuiPainter.h"

namespace engine {
namespace {

constexpr float gap = 4; // pixels between controls that follow one another

// Its initialisation at program start enters Run into the frame.
[[maybe_unused]] const bool isGuiPassAdded = [] {
    Frame::Add(Frame::AfterLate, 0, GuiPass::Run, true);
    return true;
}();

Vector2 FromUpperLeft(const Vector2& screenPoint) {
    return {screenPoint.x, float(engine::Screen::Height()) - screenPoint.y};
}

} // namespace

DESCRIBE(GuiHook) {
    c.Name("GuiHook");
}

// Never deleted, so it stays usable while other statics are destroyed.
GuiPass& GuiPass::Get() {
    static auto& pass = *new GuiPass;
    return pass;
}

// During a pass this knows only the controls drawn so far, as Run empties the list first.
bool GuiPass::Takes(const Vector2& screenPoint) {
    Vector2 point = FromUpperLeft(screenPoint);
    return std::ranges::any_of(Get().controls,
                               [&](const Control& control) { return control.area.Contains(point); });
}

// The first touch wins over the mouse position, and only touches press. wentDown and wentUp are
// each true for one frame, found by comparing with wasTouched, which therefore changes last.
void GuiPass::ReadPointer() {
    std::span<const Touch> touches = input.Touches();
    Vector2 old = pointer;
    pointer = FromUpperLeft(touches.empty() ? input.MousePosition() : touches[0].position);
    movement = pointer - old;
    wheel = input.Wheel();
    bool isTouched = !touches.empty() && !touches[0].IsOver();
    wentDown = isTouched && !wasTouched;
    wentUp = !isTouched && wasTouched;
    isDown = isTouched;
    wasTouched = isTouched;
    // A new touch may land far from the old pointer: from 100 to 300 would otherwise count as a
    // drag by 200.
    if (wentDown) movement = {};
}

void GuiPass::Run() {
    GuiPass& pass = Get();
    std::vector<Screen>& screens = pass.screens;
    bool hadScreens = !screens.empty();
    screens.clear();
    LiveComponents::Of(ClassOf<GuiHook>()).Visit([&](Component& component) {
        auto* hook = dynamic_cast<GuiHook*>(&component);
        if (hook && hook->showsGui && component.IsActive() && !Gui::isCovered)
            screens.push_back({&component, hook});
    });
    pass.ReadPointer();
    pass.captions.clear();
    pass.lastControls.swap(pass.controls);
    pass.controls.clear();
    if (screens.empty()) {
        pass.active = pass.edited = 0;
        if (!hadScreens) return; // one empty pass takes the last picture away
    }
    // Greater depths are drawn first and 0 last, in front. Equal depths keep the order in which
    // they were visited.
    std::stable_sort(screens.begin(), screens.end(),
                     [](const Screen& a, const Screen& b) { return a.hook->guiDepth > b.hook->guiDepth; });
    pass.hot = 0;
    for (const Control& control : pass.lastControls) {
        if (control.area.Contains(pass.pointer)) pass.hot = control.id; // the last one lies in front
    }
    // A press beside all controls finds hot at 0, which also ends the edit.
    if (pass.wentDown) {
        pass.active = pass.hot;
        if (pass.edited != pass.hot) pass.edited = 0;
    }
    pass.usedKeys.clear();
    pass.tip.clear();
    GuiPainter::Begin(Gui::Skin().fontSize, pass.pointer, pass.isDown);
    for (Screen& screen : screens) pass.Draw(screen);
    pass.DrawTip();
    GuiPainter::End();
    // Only after the drawing, because WasClicked needs the active control in the frame of the
    // release.
    if (!pass.isDown) pass.active = 0;
    // A field that was not drawn in this frame loses its edit.
    if (std::ranges::find(pass.controls, pass.edited, &Control::id) == pass.controls.end()) pass.edited = 0;
    if (pass.edited) input.KeepKeysForText();
}

void GuiPass::Draw(Screen& screen) {
    Component* component = screen.component.Get();
    if (!component || !component->IsActive()) return; // an earlier screen ended it
    Rect whole = {0, 0, float(engine::Screen::Width()), float(engine::Screen::Height())};
    // Every screen starts with one group over the whole screen, whatever the one before left on
    // the stack.
    groups.assign(1, {whole, {}, {}, false});
    counts.clear();
    screenId = std::hash<Identity>()(component->Identity());
    contentColor = Color::White();
    nextName.clear();
    Gui gui;
    HookCalls::Run(*component, "OnGui", [&] { screen.hook->OnGui(gui); });
}

// Controls of one kind and text within a screen differ only by their order. The second "OK" button
// counts 2; if the first disappears, it counts 1 and takes over that id.
GuiPass::Id GuiPass::NextId(int kind, std::string_view text) {
    Id same = (screenId ^ std::hash<std::string_view>()(text)) * 31 + unsigned(kind);
    auto found = std::ranges::find(counts, same, &std::pair<Id, int>::first);
    if (found == counts.end()) found = counts.insert(counts.end(), {same, 0});
    return (same * 1'000'003 + unsigned(++found->second)) << 1 | 1; // never 0
}

// The first width that is given wins: rectangle, place, style, then what is left of the group. A
// room ending at 400 with the next place at 120 leaves 280, or 200 if that is the largest allowed.
float GuiPass::RoomWidth(const GuiPlace& place, const GuiStyle& style) const {
    if (place.rect) return place.rect->width;
    if (place.size.x > 0) return place.size.x;
    if (style.fixedWidth > 0) return style.fixedWidth;
    const Group& group = groups.back();
    float width = group.room.Max().x - group.next.x;
    return place.largest.x > 0 ? std::min(width, place.largest.x) : width;
}

// A rectangle counts from the group's upper left and does not move the next place: 10, 20 in a
// room at 100, 50 lands at 110, 70. Otherwise later rules override earlier ones: content, filled
// width, style, place. In a row nothing fills the width, as it would leave no room for the rest.
Rect GuiPass::Place(const GuiPlace& place, Vector2 natural, const GuiStyle& style, bool fillsWidth) {
    const Group& group = groups.back();
    if (place.rect) {
        Rect area = *place.rect;
        area.x += group.room.x;
        area.y += group.room.y;
        return area;
    }
    Vector2 size = natural;
    if (fillsWidth && !group.isRow) size.x = RoomWidth(place, style);
    if (style.fixedWidth > 0) size.x = style.fixedWidth;
    if (style.fixedHeight > 0) size.y = style.fixedHeight;
    for (int axis = 0; axis < 2; ++axis) {
        if (place.size[axis] > 0)
            size[axis] = place.size[axis];
        else if (place.largest[axis] > 0)
            size[axis] = std::min(size[axis], place.largest[axis]);
    }
    Rect area = {group.next.x, group.next.y, size.x, size.y};
    Take(area);
    return area;
}

// In a column, an area from 10 to 30 puts the next one at 34. The extent remembers the farthest
// edges reached.
void GuiPass::Take(const Rect& area) {
    Group& group = groups.back();
    group.extent = Max(group.extent, area.Max());
    if (group.isRow)
        group.next.x = area.Max().x + gap;
    else
        group.next.y = area.Max().y + gap;
}

bool GuiPass::IsVisible(const Rect& area) {
    return area.Overlaps(GuiPainter::Clip());
}

Rect GuiPass::SeenPart(const Rect& area) {
    Rect clip = GuiPainter::Clip();
    return Rect::FromMinMax(Max(area.Min(), clip.Min()), Min(area.Max(), clip.Max()));
}

// Registers only the part inside the clip, so scrolled-away parts take no press. A held control
// stays held when the pointer slides off it.
bool GuiPass::Press(Id id, const Rect& area) {
    Rect seen = SeenPart(area);
    if (seen.width > 0 && seen.height > 0) controls.push_back({id, seen});
    return active == id && isDown;
}

bool GuiPass::WasClicked(Id id, const Rect& area) const {
    return active == id && wentUp && area.Contains(pointer);
}

// Copies the texts, since the views may end with the call.
void GuiPass::Keep(const Rect& area, std::string_view text, std::string_view name) {
    Rect seen = SeenPart(area);
    if (keepsCaptions && seen.width > 0 && seen.height > 0)
        captions.push_back({std::string(text), std::string(name), seen});
}

// Later controls overwrite the tip, so the one in front wins.
void GuiPass::Tip(const Rect& area, std::string_view text) {
    if (!text.empty() && area.Contains(pointer) && GuiPainter::Clip().Contains(pointer)) tip = text;
}

void GuiPass::DrawTip() {
    if (tip.empty()) return;
    // Box adds the group's upper left to its rectangle, so this group has to start at 0, 0.
    groups.assign(1, {});
    GuiStyle style = Gui::Skin().box;
    style.background = {0, 0, 0, 0.85f};
    Vector2 size = Gui::TextSize(tip, style) + Vector2{8, 4};
    Vector2 place = pointer + Vector2{12, 16};
    // On a screen 800 wide, a tip of 200 with the pointer at 700 moves from 712 to 600. One wider
    // than the screen starts at 0.
    place.x = std::max(std::min(place.x, float(engine::Screen::Width()) - size.x), 0.0f);
    place.y = std::max(std::min(place.y, float(engine::Screen::Height()) - size.y), 0.0f);
    contentColor = Color::White();
    Gui().Box(Rect{place.x, place.y, size.x, size.y}, tip, style);
}

} // namespace engine
