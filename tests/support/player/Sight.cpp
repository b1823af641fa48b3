/*
 * Reads the state of the UI as a person would see it: what is shown, where it lies, what it says,
 * what covers it and where the arrows lead. Everything is worked out from the live scene at each
 * call and nothing is kept, so an answer holds only until the next frame. Being shown comes first,
 * as the measuring of places relies on a canvas above the element.
 */
#include "tests/support/player/Sight.h"

#include "engine/base/Text.h"
#include "engine/render/Screen.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/EventDispatcher.h"
#include "engine/ui/RectMask.h"
#include "framework/ui/kit/KeyHint.h"
#include "framework/ui/localization/Label.h"
#include "framework/ui/windows/Window.h"

namespace Lotmark::Sight {

using namespace engine;
using Nembrio::UI::Label;

namespace {

constexpr float leastOpacity = 0.05f;

void WriteTree(const SceneObject& object, std::string indent, std::string& tree) {
    // A hidden object takes all that is below it out of the tree.
    if (!IsShown(object)) return;
    Handle<Selectable> control = object.Get<Selectable>();
    std::string text = TextOf(object);
    if (control || !text.empty() || object.Get<Nembrio::UI::Window>()) {
        tree += indent + object.Name() + (text.empty() ? "" : " \"" + text + "\"");
        if (control && !control->IsInteractable()) tree += " (locked)";
        if (control && control == Selected()) tree += " (selected)";
        tree += '\n';
        // The indent grows only below an object that was written, so mere containers add no depth.
        indent += "  ";
    }
    for (const Ref<SceneObject>& child : object.Children()) WriteTree(*child, indent, tree);
}

} // namespace

Rect AreaOf(const RectTransform& element) {
    // Needs a canvas above the element. Without a pointer camera the corners already are screen
    // pixels.
    Handle<Camera> camera = Canvas::Above(element.Object())->Root()->PointerCamera();
    // Starts inside out, so that the first corner sets both ends.
    Vector2 min = {1e9f, 1e9f}, max = -min;
    for (const Vector3& corner : element.Corners()) {
        Vector2 point = camera ? camera->WorldToScreen(corner).XY() : corner.XY();
        min = Min(min, point);
        max = Max(max, point);
    }
    return Rect::FromMinMax(min, max);
}

Vector2 CentreOf(const RectTransform& element) {
    return AreaOf(element).Centre();
}

Rect WholeScreen() {
    return {0, 0, float(Screen::Width()), float(Screen::Height())};
}

bool IsShown(const SceneObject& object) {
    return object.IsActive() && Canvas::Above(object) && CanvasGroup::OpacityAbove(object) > leastOpacity;
}

bool IsInView(const RectTransform& element) {
    // Also guards the measuring below, which would fail on an element without a canvas.
    if (!IsShown(element.Object())) return false;
    Vector2 centre = CentreOf(element);
    for (Handle<SceneObject> above = element.Object().Parent(); above; above = above->Parent()) {
        Handle<RectMask> mask = above->Get<RectMask>();
        // Only the middle counts: an element cut off at the edge is in view as long as its centre
        // is inside every active mask.
        if (mask && mask->IsActive() && !AreaOf(mask->Rect()).Contains(centre)) return false;
    }
    return WholeScreen().Contains(centre);
}

std::optional<std::string> CoverOf(const Selectable& control) {
    std::vector<UiHit> hits = EventDispatcher::Current()->HitsAt(CentreOf(control.Rect()));
    if (hits.empty() || !hits.front().graphic) return "nothing";
    // A hit on a picture or text inside the control counts as the control, because the nearest
    // Selectable above it is asked for.
    if (hits.front().object->GetAbove<Selectable>().Get() == &control) return std::nullopt;
    return hits.front().object->Path();
}

std::string TextOf(const SceneObject& object) {
    Handle<TextElement> text = object.Get<TextElement>();
    if (!text || !text->IsActive()) return "";
    Handle<Label> label = As<Label>(text);
    return label ? std::string(label->UnfittedText()) : text->Text();
}

bool Says(const SceneObject& object, std::string_view wordsOrKey) {
    Handle<Label> label = object.Get<Label>();
    // A key must match as a whole, while words may be any part of the text.
    if (label && !label->UseNonLocalizedTextInput() && label->LocalizedStringKey() == wordsOrKey) return true;
    return Contains(TextOf(object), wordsOrKey);
}

Handle<Selectable> Selected() {
    Handle<EventDispatcher> dispatcher = EventDispatcher::Current();
    return dispatcher && dispatcher->Selected() ? dispatcher->Selected()->Get<Selectable>() : nullptr;
}

std::map<const Selectable*, MoveDirection> WaysFrom(Selectable& start) {
    constexpr std::pair<MoveDirection, Handle<Selectable> (Selectable::*)()> steps[] = {
        {MoveDirection::Down, &Selectable::FindDown},
        {MoveDirection::Up, &Selectable::FindUp},
        {MoveDirection::Right, &Selectable::FindRight},
        {MoveDirection::Left, &Selectable::FindLeft}};
    // The start is entered with None, so that a way leading back to it is not taken for a new
    // control.
    std::map<const Selectable*, MoveDirection> ways = {{&start, MoveDirection::None}};
    // Goes outwards in rings, so the first way found to a control is a shortest one. Each control
    // inherits the first step of the one before it: if Down leads to B and Right from B to C, then
    // C is entered with Down. A control already known is not queued again, which ends the search
    // even where arrows run in circles.
    for (std::deque<Selectable*> waiting = {&start}; !waiting.empty(); waiting.pop_front()) {
        Selectable* from = waiting.front();
        for (auto [direction, find] : steps) {
            Handle<Selectable> next = (from->*find)();
            if (next && next->IsActive() &&
                ways.emplace(next.Get(), from == &start ? direction : ways[from]).second)
                waiting.push_back(next.Get());
        }
    }
    return ways;
}

std::string ShortcutOf(const Selectable& control) {
    Handle<Nembrio::UI::KeyHint> hint = control.Object().Get<Nembrio::UI::KeyHint>();
    return hint ? hint->binding : "";
}

std::string Tree() {
    std::string tree;
    for (const Handle<Canvas>& canvas : scenes.FindAll<Canvas>()) {
        // Nested canvases are reached as children of their root, and would otherwise be written
        // twice.
        if (canvas->IsRoot()) WriteTree(canvas->Object(), "  ", tree);
    }
    return tree;
}

} // namespace Lotmark::Sight
