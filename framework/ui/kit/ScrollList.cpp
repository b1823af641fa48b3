/*
 * Scrolls a view by arrows and stick and keeps the thumb of its bar in step. HiddenHeight decides
 * whether there is anything to scroll: it governs both the selection of the list and the sight of
 * the bar. Both inputs go through Scroll, whose answer tells OnMove whether the arrow is used up.
 * The thumb is set anew in each late frame, so it also follows movement that did not come from
 * here.
 */
#include "framework/ui/kit/ScrollList.h"

#include "engine/input/Input.h"
#include "engine/scene/Template.h"
#include "engine/ui/ScrollView.h"

namespace Nembrio::UI {

using namespace engine;

namespace {

constexpr float leastScroll = 0.5f; // units
constexpr float leastThumb = 0.1f;  // of the bar

} // namespace

DESCRIBE(ScrollList) {
    c.Base<Selectable>().FIELD(view).FIELD(thumb).FIELD(step).FIELD(speed);
}

SceneObject& ScrollList::Rows() const {
    return view->Content()->Object();
}

Handle<SceneObject> ScrollList::Add(const Template& row) {
    Handle<SceneObject> made = row.Create(&Rows());
    made->SetLayer(Rows().Layer(), true);
    return made;
}

// One of the rows may be in the middle of its press, so they go at the end of the frame.
void ScrollList::Clear() {
    // A copy is walked, so changes to the children cannot disturb the loop.
    for (const Ref<SceneObject>& row : std::vector(Rows().Children().begin(), Rows().Children().end())) {
        row->SetActive(false);
        row->Destroy();
    }
    view->StopMovement();
    view->Content()->SetAnchoredPosition({});
}

float ScrollList::HiddenHeight() const {
    return view->Content()->Size().y - view->Viewport()->Size().y;
}

bool ScrollList::CanBeSelected() const {
    auto takesKeys = [](const Handle<engine::Selectable>& row) {
        return row->IsInteractableSelf() && row->CanBeSelected();
    };
    return HiddenHeight() > leastScroll && Selectable::CanBeSelected() &&
           std::ranges::none_of(Rows().GetAllBelow<engine::Selectable>(), takesKeys);
}

bool ScrollList::Scroll(float down) {
    float before = view->Content()->AnchoredPosition().y;
    view->ScrollBy({0, down});
    return std::abs(view->Content()->AnchoredPosition().y - before) > leastScroll;
}

void ScrollList::OnMove(MoveEvent& e) {
    // At the end Scroll moves nothing, and the arrow goes on to the base class.
    if (e.direction == MoveDirection::Down && Scroll(step)) return;
    if (e.direction == MoveDirection::Up && Scroll(-step)) return;
    Selectable::OnMove(e);
}

void ScrollList::OnLateFrame() {
    float stick = input.Axis("Scroll");
    if (stick != 0 && IsInteractable() && CanBeSelected()) Scroll(stick * speed * Clock::UnscaledFrameTime());
    ShowThumb();
}

void ScrollList::ShowThumb() {
    bool scrolls = HiddenHeight() > leastScroll;
    thumb->Object().Parent()->SetActive(scrolls);
    if (!scrolls) return;
    float length = std::max(view->Viewport()->Size().y / view->Content()->Size().y, leastThumb);
    // With 300 of 1200 units in view the thumb is 0.25 long; at position 1 its bottom is 0.75, so
    // it ends at the top of the bar.
    float bottom = Clamp01(view->NormalizedPosition().y) * (1 - length);
    thumb->SetAnchors({0, bottom}, {1, bottom + length});
}

} // namespace Nembrio::UI
