/*
 * Scrolls a content behind a viewport by changing its anchored position. Drags, the wheel and the
 * calls that scroll or reveal all end in MoveBy, which notes where it left the content and raises
 * moved when the normalised position changes. OnLateFrame measures the speed while a drag lasts;
 * afterwards Settle glides on with that speed or springs back by what Overshoot tells. Settle
 * gives up once the content is not where MoveBy left it.
 */
#include "engine/ui/ScrollView.h"

#include "engine/ui/CanvasUpdate.h"
#include "engine/ui/EventDispatcher.h"

namespace engine {

DESCRIBE(ScrollEnds) {
    c.VALUE(Open).VALUE(Springy).VALUE(Hard);
}
DESCRIBE(SelectionList) {
    c.Name("SelectionList");
}
DESCRIBE(ScrollView) {
    c.Name("ScrollView").Base<UiComponent, EventHandler, SelectionList>();
    c.FIELD(content).FIELD(viewport).FIELD(horizontal).FIELD(vertical).FIELD(ends).FIELD(glides);
    c.FIELD(springSeconds).FIELD(slowing).FIELD(wheelStep).FIELD(revealMargin);
}

void ScrollView::SetContent(Handle<RectTransform> rect) {
    // A glide under way and its lastPlace belong to the old content, so settling ends here.
    content = rect;
    isSettling = false;
}

Handle<RectTransform> ScrollView::Viewport() const {
    return viewport ? viewport : Handle<RectTransform>(&Rect());
}

Rect ScrollView::ContentArea() const {
    return content->AreaIn(*Viewport());
}

// A content that is smaller than the viewport belongs to its upper left.
Vector2 ScrollView::Overshoot() const {
    engine::Rect view = Viewport()->Area();
    engine::Rect area = ContentArea();
    Vector2 way;
    if (horizontal) {
        // This gap counts only when the content is wider than the view and its left end is not
        // inside: a view of 0..100 and a content of -150..50 give 50.
        float right = view.Max().x - area.Max().x;
        way.x = area.x > view.x || area.width <= view.width ? view.x - area.x : std::max(right, 0.0f);
    }
    if (vertical) {
        float top = view.Max().y - area.Max().y;
        way.y =
            area.Max().y < view.Max().y || area.height <= view.height ? top : std::min(view.y - area.y, 0.0f);
    }
    return way;
}

Vector2 ScrollView::NormalizedPosition() const {
    if (!content) return {};
    engine::Rect view = Viewport()->Area();
    engine::Rect area = ContentArea();
    auto along = [](float viewStart, float viewLength, float start, float length) {
        float hidden = length - viewLength;
        // A view of 100 from 0 and a content of 300 from -50 hide 200, which gives 50 / 200 =
        // 0.25. The limit avoids dividing by almost nothing.
        return hidden > 0.001f ? (viewStart - start) / hidden : 0;
    };
    return {along(view.x, view.width, area.x, area.width), along(view.y, view.height, area.y, area.height)};
}

void ScrollView::SetNormalizedPosition(Vector2 position) {
    if (!content) return;
    engine::Rect view = Viewport()->Area();
    engine::Rect area = ContentArea();
    Vector2 hidden = Max(area.Size() - view.Size(), Vector2());
    // NormalizedPosition solved for the content's start. Values outside 0..1 are not clamped and
    // put it beyond its ends.
    Vector2 start = view.Min() - engine::Scale(hidden, position);
    Vector2 way = start - area.Min();
    if (hidden.x <= 0) way.x = 0;
    if (hidden.y <= 0) way.y = 0;
    velocity = {};
    isSettling = false;
    MoveBy(way);
}

void ScrollView::ScrollBy(Vector2 movement) {
    if (!content) return;
    MoveBy({horizontal ? movement.x : 0, vertical ? movement.y : 0});
    if (ends != ScrollEnds::Open) MoveBy(Overshoot());
    velocity = {};
    isSettling = false;
}

void ScrollView::Reveal(const RectTransform& element) {
    if (!content || !element.Object().IsBelow(content->Object())) return;
    CanvasUpdate::LayOut(); // the element may be new
    engine::Rect view = Viewport()->Area();
    engine::Rect area = element.AreaIn(*Viewport());
    Vector2 way;
    for (int axis = 0; axis < 2; ++axis) {
        // The margin shrinks where room is short. In a view of 0..200 an element at 230..260 gets
        // 48 and moves by -108 to 122..152; one of length 180 gets 10.
        float margin = std::clamp((view.Size()[axis] - area.Size()[axis]) / 2, 0.0f, revealMargin);
        way[axis] = std::max(view.Min()[axis] + margin - area.Min()[axis], 0.0f) +
                    std::min(view.Max()[axis] - margin - area.Max()[axis], 0.0f);
    }
    // ScrollBy ends a glide even without a way to go, so an element already in view must not reach
    // it.
    if (way != Vector2()) ScrollBy(way);
}

void ScrollView::MoveBy(Vector2 movement) {
    if (movement != Vector2()) content->SetAnchoredPosition(content->AnchoredPosition() + movement);
    lastPlace = content->AnchoredPosition();
    Vector2 position = NormalizedPosition();
    if (position == toldPosition) return;
    // Written before the event, so that a listener that moves the content again compares with the
    // new position.
    toldPosition = position;
    moved.Raise(position);
}

std::optional<Vector2> ScrollView::PointerPlace(const PointerEvent& e) const {
    return Viewport()->ToLocal(e.position, e.pressCamera);
}

void ScrollView::OnPotentialDrag(PointerEvent& e) {
    if (e.button == PointerButton::Left) velocity = {};
}

void ScrollView::OnDragBegin(PointerEvent& e) {
    if (!content || e.button != PointerButton::Left) return;
    // What the pointer needed to begin the drag does not move the content; when the drag is taken up anew, it
    // goes on from here.
    PointerEvent begin = e;
    Handle<EventDispatcher> dispatcher = EventDispatcher::Current();
    float spent = dispatcher && e.usesThreshold ? dispatcher->DragThreshold() : 0;
    // Pressed at 100 with a threshold of 10 and now at 112, the drag counts from 110: the content
    // follows by 2, not 12.
    if (!e.isDragging) begin.position = e.pressPosition + ClampLength(e.position - e.pressPosition, spent);
    std::optional<Vector2> place = PointerPlace(begin);
    if (!place) return;
    isDragging = true;
    isSettling = false;
    dragStart = *place;
    contentStart = lastPlace = lastFramePlace = content->AnchoredPosition();
}

void ScrollView::OnDrag(PointerEvent& e) {
    std::optional<Vector2> place = isDragging && content ? PointerPlace(e) : std::nullopt;
    if (!place) return;
    Vector2 way = *place - dragStart;
    if (!horizontal) way.x = 0;
    if (!vertical) way.y = 0;
    // Measured from the start of the drag, not from the last event, so the damping below does not
    // build up from one event to the next.
    MoveBy(contentStart + way - content->AnchoredPosition());
    if (ends == ScrollEnds::Open) return;
    Vector2 back = Overshoot();
    if (ends == ScrollEnds::Springy) {
        // The further it is pulled, the less it follows.
        Vector2 size = Viewport()->Size();
        for (int axis = 0; axis < 2; ++axis) {
            float over = std::abs(back[axis]);
            // With a view of 100 and a pull of 100, given is (1 - 1 / 1.55) * 100, about 35; the
            // other 65 are taken back.
            float given = (1 - 1 / (over * 0.55f / std::max(size[axis], 1.0f) + 1)) * size[axis];
            back[axis] = std::copysign(over - std::min(given, over), back[axis]);
        }
    }
    MoveBy(back);
}

void ScrollView::OnDragEnd(PointerEvent& e) {
    if (e.button != PointerButton::Left || !isDragging) return;
    isDragging = false;
    isSettling = true;
}

void ScrollView::OnScroll(PointerEvent& e) {
    Vector2 steps = {-e.scroll.x, -e.scroll.y};
    // An ordinary wheel turns only y, so a view that moves only sideways takes that for x.
    if (!vertical && horizontal && steps.x == 0) steps.x = -steps.y;
    ScrollBy(steps * wheelStep);
}

void ScrollView::OnLateFrame() {
    float seconds = Clock::UnscaledFrameTime();
    if (!content || seconds <= 0) return;
    if (isDragging) {
        Vector2 speed = (content->AnchoredPosition() - lastFramePlace) / seconds;
        // Blended over frames, so that one uneven frame does not decide the glide, and a pointer
        // held still lets the speed sink.
        velocity = Lerp(velocity, speed, seconds * 10);
    } else if (isSettling) {
        Settle(seconds);
    }
    lastFramePlace = content->AnchoredPosition();
}

void ScrollView::Settle(float seconds) {
    if (content->AnchoredPosition() != lastPlace) { // somebody else moves it now
        isSettling = false;
        velocity = {};
        return;
    }
    Vector2 back = ends == ScrollEnds::Open ? Vector2() : Overshoot();
    Vector2 way;
    for (int axis = 0; axis < 2; ++axis) {
        if (ends == ScrollEnds::Springy && std::abs(back[axis]) > 0.01f) {
            // SmoothDamp goes on from the glide's speed and updates it. The last half unit is
            // taken in one step, so that settling ends.
            way[axis] = SmoothDamp(0.0f, back[axis], velocity[axis], springSeconds, seconds);
            if (std::abs(back[axis] - way[axis]) < 0.5f) way[axis] = back[axis], velocity[axis] = 0;
        } else {
            // The power makes the loss independent of the frame rate: at 0.135, a speed of 1000 is
            // 135 after a second.
            velocity[axis] = glides ? velocity[axis] * std::pow(slowing, seconds) : 0;
            if (std::abs(velocity[axis]) < 1) velocity[axis] = 0;
            way[axis] = velocity[axis] * seconds;
        }
    }
    MoveBy(way);
    if (ends == ScrollEnds::Hard) MoveBy(Overshoot());
    if (velocity == Vector2()) isSettling = false;
}

void ScrollView::OnDisabled() {
    // Drag events that still arrive do nothing until the next OnDragBegin.
    isDragging = isSettling = false;
    velocity = {};
}

} // namespace engine
