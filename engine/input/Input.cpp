/*
 * Answers questions about keys, bindings, mouse, touches and typed text. Input has no fields of
 * its own: it reads and writes the shared InputState and passes named axes and buttons on to
 * Bindings. The local Find decides which keys the game may see. While presses are ignored, the
 * queries for something going down answer false, but those for holding and letting go still work.
 */
#include "engine/input/Input.h"

#include "engine/base/Clock.h"
#include "engine/input/Bindings.h"
#include "engine/input/InputState.h"

namespace engine {

namespace {

const InputState& State() {
    return InputState::Get();
}

const KeyState* Find(Key key) {
    if (State().KeepsKeys() && IsForText(key)) return nullptr;
    for (const KeyState& state : State().keys) {
        // A key pressed during an edit stays hidden after the edit ends, until it is let go.
        // Otherwise the game would suddenly see it held.
        if (state.key == key && !state.isForText) return &state;
    }
    return nullptr;
}

} // namespace

// Set during static initialization, whose order between source files is not fixed, so static
// initializers elsewhere cannot count on it.
Input& input = *new Input;

bool Input::IsHeld(Key key) const {
    const KeyState* state = Find(key);
    // A released key stays listed for one frame so that WentUp can find it, hence the second test.
    return state && !state->wentUp;
}
bool Input::WentDown(Key key) const {
    const KeyState* state = Find(key);
    return state && state->wentDown && !IgnoresPresses();
}
bool Input::WentUp(Key key) const {
    const KeyState* state = Find(key);
    return state && state->wentUp;
}
void Input::IgnorePresses(double seconds) {
    InputState::Get().pressesCountFrom = Clock::RealTime() + seconds;
    // Set here as well, because BeginFrame works it out only at the next frame. Called at real
    // time 10 with 0.5 seconds, it lasts until the first frame that begins at 10.5 or later. A new
    // call replaces the old end, even with an earlier one.
    InputState::Get().ignoresPresses = true;
}
bool Input::IgnoresPresses() const {
    return State().ignoresPresses;
}

InputDevice Input::LastDevice() const {
    return InputState::Get().lastDevice;
}

bool Input::HasLostDevice() const {
    // A gamepad becomes the last device together with its number, so a missing number means that
    // GamepadGone has cleared it.
    return LastDevice() == InputDevice::Gamepad && !InputState::Get().lastGamepad;
}

float Input::Axis(std::string_view name) const {
    // These two names are answered before the bindings are asked and also work during an edit.
    if (name == "Mouse X") return State().mouseMovement.x;
    if (name == "Mouse Y") return State().mouseMovement.y;
    return Bindings::Get().Value(name);
}
bool Input::IsButtonHeld(std::string_view name) const {
    return Bindings::Get().IsHeld(name);
}
bool Input::ButtonWentDown(std::string_view name) const {
    return !IgnoresPresses() && Bindings::Get().WentDown(name);
}
bool Input::ButtonWentUp(std::string_view name) const {
    return Bindings::Get().WentUp(name);
}

std::span<const Touch> Input::Touches() const {
    // The span points into a vector that is rebuilt each frame, so it must not be kept beyond the
    // frame.
    return State().touches;
}
void Input::SetMultiTouch(bool on) {
    // Touches that are already running go on; only new ones are refused while another finger is
    // listed.
    InputState::Get().hasMultiTouch = on;
}

Vector2 Input::MousePosition() const {
    return State().mouse;
}
Vector2 Input::MouseMovement() const {
    return State().mouseMovement;
}
bool Input::IsHeld(MouseButton button) const {
    return State().buttons[std::size_t(button)].isDown;
}
bool Input::WentDown(MouseButton button) const {
    return State().buttons[std::size_t(button)].wentDown && !IgnoresPresses();
}
bool Input::WentUp(MouseButton button) const {
    return State().buttons[std::size_t(button)].wentUp;
}
Vector2 Input::Wheel() const {
    return State().wheel;
}
bool Input::IsPressedAnywhere() const {
    if (IgnoresPresses()) return false;
    return std::ranges::any_of(State().buttons, &ButtonState::wentDown) ||
           std::ranges::any_of(State().touches,
                               [](const Touch& touch) { return touch.phase == TouchPhase::Began; });
}

Vector3 Input::Acceleration() const {
    return State().acceleration;
}

std::span<const TypedKey> Input::TypedKeys() const {
    return State().typed;
}
const std::string& Input::Composition() const {
    return State().composition;
}
CompositionMode Input::GetCompositionMode() const {
    return State().compositionMode;
}
void Input::SetCompositionMode(CompositionMode mode) {
    InputState::Get().compositionMode = mode;
}
void Input::SetCompositionPlace(Vector2 place) {
    InputState::Get().compositionPlace = place;
}
void Input::KeepKeysForText() {
    // Lasts until the next BeginFrame, which remembers it in wasEditing, so the keys stay withheld
    // for that frame too.
    InputState::Get().keysKeptForText = true;
}
bool Input::IsEditingText() const {
    return State().IsEditing();
}

} // namespace engine
