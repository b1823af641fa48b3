/*
 * Once per frame the first enabled dispatcher tells the selected object of the frame, lets its
 * PointerTracker work, and then turns held arrows and the submit button into events for the
 * selection. A handler of OnUpdateSelected that sets isUsed holds back the navigation of that
 * frame. Handlers may switch the dispatcher off or destroy it, so RunFrame keeps a Ref and asks
 * IsActive before each further step.
 */
#include "engine/ui/EventDispatcher.h"

#include "engine/input/Input.h"
#include "engine/scene/Frame.h"
#include "engine/ui/PointerTracker.h"

namespace engine {
namespace {

constexpr double firstRepeat = 0.5; // seconds until a held arrow steps again
constexpr double nextRepeat = 0.1;
// Who held it before there was a selection still steers his car.
constexpr double never = std::numeric_limits<double>::infinity();

std::vector<Handle<EventDispatcher>>& Enabled() {
    // Never freed, so it can still be used while the program's other statics are destroyed.
    static auto& enabled = *new std::vector<Handle<EventDispatcher>>;
    return enabled;
}

MoveDirection HeldDirection() {
    if (input.IsButtonHeld("MoveLeft")) return MoveDirection::Left;
    if (input.IsButtonHeld("MoveRight")) return MoveDirection::Right;
    if (input.IsButtonHeld("MoveUp")) return MoveDirection::Up;
    if (input.IsButtonHeld("MoveDown")) return MoveDirection::Down;
    return MoveDirection::None;
}

} // namespace

DESCRIBE(EventDispatcher) {
    c.Name("EventDispatcher").Base<Component>();
    c.FIELD(dragThreshold).FIELD(sendsNavigation);
}

// Both stand here because the unique_ptr needs the complete PointerTracker, which the header only
// declares.
EventDispatcher::EventDispatcher() = default;
EventDispatcher::~EventDispatcher() = default;

Handle<EventDispatcher> EventDispatcher::Current() {
    for (const Handle<EventDispatcher>& dispatcher : Enabled()) {
        if (dispatcher) return dispatcher;
    }
    return nullptr;
}

void EventDispatcher::OnEnabled() {
    // The static lets only the first dispatcher ever enabled add RunFrame, so several do not make
    // it run more than once a frame.
    [[maybe_unused]] static const bool isAdded = [] {
        Frame::Add(Frame::Input, 0, RunFrame, true);
        return true;
    }();
    if (!pointers) pointers = std::make_unique<PointerTracker>(*this);
    Enabled().push_back(this);
}

void EventDispatcher::OnDisabled() {
    // Off the list first, so that Current no longer answers this one while handlers hear of the
    // lost selection.
    std::erase(Enabled(), Handle<EventDispatcher>(this));
    pointers->CancelAll();
    SetSelected(nullptr);
}

// Events go to a copy of the selection, because their handlers may select something else.
void EventDispatcher::RunFrame() {
    Ref<EventDispatcher> dispatcher(Current().Get()); // handlers may destroy it
    if (!dispatcher) return;
    UiEvent update;
    Send(dispatcher->Selected(), &EventHandler::OnUpdateSelected, update);
    if (dispatcher->IsActive()) dispatcher->pointers->RunFrame();
    if (dispatcher->IsActive() && dispatcher->sendsNavigation && !update.isUsed) dispatcher->Navigate();
}

// Arrows are followed with nothing selected too: the press that makes somebody select is no step as well.
void EventDispatcher::Navigate() {
    if (input.ButtonWentDown("Submit")) {
        UiEvent submit;
        Send(Selected(), &EventHandler::OnSubmit, submit);
    }
    MoveDirection direction = HeldDirection();
    // A new direction steps at once, then after 0.5 s, then every 0.1 s: held from 10.0 on, it
    // steps at 10.0, 10.5 and 10.6 at the earliest. With nothing selected the next time is
    // infinity, so the arrow must be let go or changed before it counts again.
    bool isNew = direction != std::exchange(lastMove, direction);
    if (direction == MoveDirection::None || (!isNew && Clock::RealTime() < nextMove)) return;
    nextMove = Selected() ? Clock::RealTime() + (isNew ? firstRepeat : nextRepeat) : never;
    MoveEvent move;
    move.direction = direction;
    Send(Selected(), &EventHandler::OnMove, move);
}

void EventDispatcher::SetSelected(Handle<SceneObject> object) {
    // Calls that handlers make from within the change are dropped. Selected() already answers the
    // new object when OnDeselect runs.
    if (isSelecting || selected == object) return;
    isSelecting = true;
    UiEvent event;
    Send(std::exchange(selected, object), &EventHandler::OnDeselect, event);
    event = {};
    Send(selected, &EventHandler::OnSelect, event);
    isSelecting = false;
}

float EventDispatcher::DragThreshold() const {
    // Only a weak pointer is kept here, so dragThreshold counts again as soon as the caller drops
    // the newest hold.
    const HeldThreshold held = heldThreshold.lock();
    return held ? *held : dragThreshold;
}

EventDispatcher::HeldThreshold EventDispatcher::HoldDragThreshold(float pixels) {
    auto held = std::make_shared<const float>(pixels);
    heldThreshold = held;
    return held;
}

bool EventDispatcher::IsOverUi(int pointerId) const {
    return pointers && pointers->IsOverUi(pointerId);
}

std::vector<UiHit> EventDispatcher::HitsAt(Vector2 screenPoint) const {
    return PointerTracker::HitsAt(screenPoint, true);
}

} // namespace engine
