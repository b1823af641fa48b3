/*
 * Records what devices report in the shared InputState. Key, finger, mouse and focus events are
 * queued through Post and sorted out when the next frame begins; typed characters and wheel steps
 * gather in nextTyped and nextWheel and are handed over at the same moment. Gamepad parts,
 * modifiers, composition, acceleration and the last device are written directly and show at once.
 * The queues are plain vectors without a lock, so these calls must not run alongside
 * InputState::BeginFrame.
 */
#include "engine/input/DeviceEvents.h"

#include "engine/base/Text.h"
#include "engine/input/Bindings.h"
#include "engine/input/InputState.h"

namespace engine {

namespace {

using EventKind = DeviceEvent::Kind;

void Post(EventKind kind, std::int64_t source, int place = 0, Vector2 position = {}) {
    InputState::Get().Post({kind, source, place, position});
}

// Mouse buttons and fingers share the numbers of their sources.
std::int64_t SourceOf(MouseButton button) {
    // Left gives -1, right -2 and middle -3. Mouse moves are posted with -1 too, so a move waits
    // behind a left press or release that was put off to the next frame.
    return FingerState::Mouse - int(button);
}

// These keys bring their character along with the stroke. For the others 0 means none, and their
// characters come through Text.
char32_t CharacterOf(Key key) {
    switch (key) {
    case Key::Return:
    case Key::KeypadEnter: return '\n';
    case Key::Tab: return '\t';
    default: return 0;
    }
}

void SetGamepadPart(std::string_view name, float value, int gamepad) {
    // Small deflections do not count as use, so a stick that drifts cannot take over as the last
    // device.
    if (std::abs(value) > 0.5f) {
        InputState::Get().lastDevice = InputDevice::Gamepad;
        InputState::Get().lastGamepad = gamepad;
    }
    std::vector<InputState::GamepadPart>& parts = InputState::Get().gamepad;
    auto found = std::ranges::find_if(parts, [&](const InputState::GamepadPart& part) {
        return part.name == name && part.gamepad == gamepad;
    });
    // A part that is already listed stays and is set to 0 when released; an unlisted one at rest
    // is not added.
    if (found != parts.end())
        found->value = value;
    else if (value != 0)
        parts.push_back({std::string(name), value, gamepad});
}

} // namespace

void DeviceEvents::KeyDown(Key key, KeyModifiers modifiers, int place) {
    InputState& state = InputState::Get();
    state.lastDevice = InputDevice::Keyboard;
    state.modifiers = modifiers;
    // Added for repeats too. InputState drops the repeated KeyDown of a held key, so repeats reach
    // the typed keys only.
    state.nextTyped.push_back({key, modifiers, CharacterOf(key)});
    Post(EventKind::KeyDown, std::int64_t(key), place ? place : Bindings::PlaceOf(key));
}

void DeviceEvents::KeyUp(Key key, KeyModifiers modifiers, int place) {
    InputState::Get().modifiers = modifiers;
    // The place may stay 0 here, because a release is matched by its key.
    Post(EventKind::KeyUp, std::int64_t(key), place);
}

void DeviceEvents::Text(std::string_view text) {
    InputState& state = InputState::Get();
    // Ctrl alone makes a shortcut and not text. Ctrl with Alt passes, since AltGr can be reported
    // as both together.
    if (state.modifiers.ctrl && !state.modifiers.alt) return;
    for (char32_t character : CodePoints(text)) state.nextTyped.push_back({Key::None, {}, character});
}

void DeviceEvents::Composition(std::string text) {
    InputState::Get().composition = std::move(text);
}

void DeviceEvents::FingerDown(std::int64_t finger, Vector2 position) {
    InputState::Get().lastDevice = InputDevice::Finger;
    Post(EventKind::FingerDown, finger, 0, position);
}
void DeviceEvents::FingerMove(std::int64_t finger, Vector2 position) {
    Post(EventKind::FingerMove, finger, 0, position);
}
void DeviceEvents::FingerUp(std::int64_t finger, Vector2 position) {
    Post(EventKind::FingerUp, finger, 0, position);
}

void DeviceEvents::MouseMove(Vector2 position) {
    Post(EventKind::MouseMove, FingerState::Mouse, 0, position);
}
void DeviceEvents::MouseDown(MouseButton button, Vector2 position) {
    InputState::Get().lastDevice = InputDevice::Mouse;
    Post(EventKind::MouseDown, SourceOf(button), int(button), position);
}
void DeviceEvents::MouseUp(MouseButton button, Vector2 position) {
    Post(EventKind::MouseUp, SourceOf(button), int(button), position);
}
void DeviceEvents::Wheel(Vector2 steps) {
    InputState::Get().nextWheel += steps;
}

void DeviceEvents::GamepadAxis(std::string_view axis, float value, int gamepad) {
    SetGamepadPart(axis, value, gamepad);
}
void DeviceEvents::GamepadButton(std::string_view button, bool isDown, int gamepad) {
    InputState& state = InputState::Get();
    // A press during an edit is stored as 0, so bindings do not see it and the last device stays
    // as it was. A release is never for the text and always sets 0.
    bool isForText = isDown && state.IsEditing();
    SetGamepadPart(button, isDown && !isForText ? 1 : 0, gamepad);
    if (!isForText) return;
    if (button == "a") state.nextTyped.push_back({Key::Return, {}, '\n'});
    constexpr std::pair<std::string_view, Key> Keys[] = {{"b", Key::Escape},
                                                         {"dpleft", Key::Left},
                                                         {"dpright", Key::Right},
                                                         {"dpup", Key::Up},
                                                         {"dpdown", Key::Down}};
    // These carry no character, only the key stroke.
    for (const auto& [name, key] : Keys)
        if (button == name) state.nextTyped.push_back({key, {}, 0});
}
void DeviceEvents::GamepadGone(int gamepad) {
    InputState& state = InputState::Get();
    std::erase_if(state.gamepad, [=](const auto& part) { return part.gamepad == gamepad; });
    state.acceleration = {};
    if (gamepad != state.lastGamepad) return;
    // Reset before the event is raised, so that a handler that asks HasLostDevice already gets
    // true.
    state.lastGamepad.reset();
    if (state.lastDevice == InputDevice::Gamepad) UsedGamepadGone.Raise();
}
void DeviceEvents::Acceleration(Vector3 gravities) {
    InputState::Get().acceleration = gravities;
}

void DeviceEvents::FocusLost() {
    // What was still waiting is dropped, a press included. FocusLost thus comes first in the
    // queue, where no earlier event can hold it back.
    InputState::Get().waiting.clear();
    Post(EventKind::FocusLost, 0);
}

} // namespace engine
