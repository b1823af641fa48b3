/*
 * Turns queued device events into one steady state per frame. A callback registered with Frame
 * calls ReadDevices, then InputState::BeginFrame, then Bindings::BeginFrame, which needs the state
 * just made. BeginFrame clears what was true for the last frame only, then offers the waiting
 * events to Take in order. An event that would change a source for the second time goes into later
 * and is offered again in the next frame.
 */
#include "engine/input/InputState.h"

#include "engine/base/Clock.h"
#include "engine/input/Bindings.h"
#include "engine/scene/Frame.h"

namespace engine {

namespace {

// The variable exists only so that its initializer registers the callback at program start.
[[maybe_unused]] const bool isAdded = [] {
    Frame::Add(
        Frame::Input, -100,
        [] {
            InputState::ReadDevices();
            InputState::Get().BeginFrame();
            Bindings::Get().BeginFrame();
        },
        true);
    return true;
}();

} // namespace

InputState& InputState::Get() {
    static auto& state = *new InputState;
    return state;
}

void InputState::BeginFrame() {
    // Has to come before the flag is cleared, since IsEditing reads it. It also keeps the keys
    // from the game for one frame after an edit, so the stroke that ended it does not act there.
    wasEditing = IsEditing();
    keysKeptForText = false;
    ignoresPresses = Clock::RealTime() < pressesCountFrom;
    // Released keys were kept for one frame to be seen. They must go before the events are taken,
    // because TakeKey puts off a new press while the old release is listed.
    std::erase_if(keys, [](const KeyState& key) { return key.wentUp; });
    for (KeyState& key : keys) key.wentDown = false;
    std::erase_if(fingers, [](const FingerState& finger) { return finger.touch.IsOver(); });
    for (FingerState& finger : fingers) {
        finger.touch.phase = TouchPhase::Stationary;
        finger.touch.movement = {};
    }
    for (ButtonState& button : buttons) button.wentDown = button.wentUp = false;
    wheel = std::exchange(nextWheel, {});
    typed.swap(nextTyped);
    nextTyped.clear();

    Vector2 oldMouse = mouse;
    later.clear();
    for (const DeviceEvent& event : waiting) {
        // Once one event of a source waits, its later ones wait too, or they would overtake it.
        // Keys and fingers may have equal numbers, so the kinds are compared as well: KeyDown and
        // KeyUp come first in the enum. A key's down, up and down arriving together are spread
        // over three frames.
        bool isHeldBack = std::ranges::any_of(later, [&](const DeviceEvent& earlier) {
            return earlier.source == event.source &&
                   (earlier.kind <= DeviceEvent::Kind::KeyUp) == (event.kind <= DeviceEvent::Kind::KeyUp);
        });
        if (isHeldBack || !Take(event)) later.push_back(event);
    }
    waiting.swap(later);
    mouseMovement = mouse - oldMouse;

    touches.clear();
    for (const FingerState& finger : fingers) touches.push_back(finger.touch);
}

bool InputState::Take(const DeviceEvent& event) {
    switch (event.kind) {
    case DeviceEvent::Kind::KeyDown:
    case DeviceEvent::Kind::KeyUp: return TakeKey(event);
    case DeviceEvent::Kind::FingerDown:
    case DeviceEvent::Kind::FingerMove:
    case DeviceEvent::Kind::FingerUp: return TakeFinger(event);
    // The pointer moves at once, even if the touch has to wait a frame. With the left button down,
    // the move also drags the mouse's touch.
    case DeviceEvent::Kind::MouseMove: mouse = event.position; return !buttons[0].isDown || TakeFinger(event);
    case DeviceEvent::Kind::MouseDown:
    case DeviceEvent::Kind::MouseUp: return TakeButton(event);
    case DeviceEvent::Kind::FocusLost: LetGo(); return true;
    }
    return true;
}

bool InputState::TakeKey(const DeviceEvent& event) {
    auto found = std::ranges::find(keys, Key(event.source), &KeyState::key);
    if (event.kind == DeviceEvent::Kind::KeyDown) {
        // The repeat of a held key is used up without effect, while a press in the key's release
        // frame waits.
        if (found != keys.end()) return !found->wentUp;
        Key key = Key(event.source);
        // Whom the key belongs to is settled at the press and stays so until the release.
        keys.push_back({key, event.place, true, false, wasEditing && IsForText(key)});
        return true;
    }
    if (found == keys.end()) return true;
    if (found->wentDown) return false;
    found->wentUp = true;
    return true;
}

void InputState::BeginTouch(std::int64_t finger, Vector2 position) {
    // A refused finger is not listed, so TakeFinger drops its moves and its end as unknown.
    if (!hasMultiTouch && !fingers.empty()) return;
    Touch touch;
    touch.position = position;
    // Counts up from the default id to the first one that no listed finger has, so ids are used
    // again.
    auto isTaken = [&](const FingerState& other) { return other.touch.id == touch.id; };
    while (std::ranges::any_of(fingers, isTaken)) ++touch.id;
    fingers.push_back({finger, touch});
}

bool InputState::TakeFinger(const DeviceEvent& event) {
    std::int64_t finger = event.source;
    auto found = std::ranges::find(fingers, finger, &FingerState::finger);
    if (event.kind == DeviceEvent::Kind::FingerDown) {
        if (found != fingers.end()) return false; // it ended in this frame
        BeginTouch(finger, event.position);
        return true;
    }
    if (found == fingers.end() || found->touch.IsOver()) return true;
    Touch& touch = found->touch;
    // Leaves a new touch at its starting point for one whole frame; its moves and its end follow
    // in the next.
    if (touch.phase == TouchPhase::Began) return false;
    // Several moves in a frame add up: from x 10 to 14 and then 13 gives 4 - 1 = 3.
    touch.movement += event.position - touch.position;
    touch.position = event.position;
    bool isUp = event.kind == DeviceEvent::Kind::FingerUp || event.kind == DeviceEvent::Kind::MouseUp;
    if (isUp)
        touch.phase = TouchPhase::Ended;
    else if (touch.movement != Vector2())
        touch.phase = TouchPhase::Moved;
    return true;
}

bool InputState::TakeButton(const DeviceEvent& event) {
    ButtonState& button = buttons[std::size_t(event.place)];
    bool isPrimary = event.place == 0;
    mouse = event.position;
    if (event.kind == DeviceEvent::Kind::MouseDown) {
        if (button.wentUp) return false;
        if (button.isDown) return true;
        button.isDown = button.wentDown = true;
        if (isPrimary) BeginTouch(FingerState::Mouse, event.position);
        return true;
    }
    if (button.wentDown) return false;
    // The result can be ignored. The touch began together with the button, and as wentDown has
    // been cleared since, it is no longer in its first frame and does not wait.
    if (isPrimary) TakeFinger(event);
    // Read before isDown is cleared; a release without a press reports nothing.
    button.wentUp = button.isDown;
    button.isDown = false;
    return true;
}

void InputState::LetGo() {
    for (KeyState& key : keys) key.wentUp = true;
    for (FingerState& finger : fingers) {
        if (!finger.touch.IsOver()) finger.touch.phase = TouchPhase::Cancelled;
    }
    for (ButtonState& button : buttons) {
        // Keeps a release that was already seen in this frame.
        button.wentUp = button.wentUp || button.isDown;
        button.isDown = false;
    }
    modifiers = {};
    gamepad.clear();
}

float InputState::ValueOf(std::string_view gamepadPart) const {
    float furthest = 0;
    for (const GamepadPart& part : gamepad) {
        // Compares sizes but keeps the sign: of -0.8 and 0.5 the answer is -0.8. On a tie the
        // first one listed stays.
        if (part.name == gamepadPart && std::abs(part.value) > std::abs(furthest)) furthest = part.value;
    }
    return furthest;
}

} // namespace engine
