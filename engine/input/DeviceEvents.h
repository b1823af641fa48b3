#pragma once

#include "engine/base/Event.h"
#include "engine/input/Input.h"

#include <cstdint>

namespace engine {

// The door through which devices tell what happens. The window's events come in here, and so do those of
// tests; they count from the next frame on. Places are pixels of the screen from the lower left.
class DeviceEvents {
public:
    // `place` is the position on the keyboard, for bindings; by default where a US keyboard has the key.
    static void KeyDown(Key key, KeyModifiers modifiers = {}, int place = 0);
    static void KeyUp(Key key, KeyModifiers modifiers = {}, int place = 0);
    static void Text(std::string_view text); // typed characters
    static void Composition(std::string text);

    // Any number names a finger, as long as it stays the same until the end.
    static void FingerDown(std::int64_t finger, Vector2 position);
    static void FingerMove(std::int64_t finger, Vector2 position);
    static void FingerUp(std::int64_t finger, Vector2 position);

    static void MouseMove(Vector2 position);
    static void MouseDown(MouseButton button, Vector2 position);
    static void MouseUp(MouseButton button, Vector2 position);
    static void Wheel(Vector2 steps);

    // Axes and buttons by the names that bindings use: "leftx", "righttrigger", "a". While a text is edited,
    // "a" types Return and "b" Escape, so that a gamepad gets out of a text field. Any number names a
    // gamepad; of several, the one that is pushed furthest counts.
    static void GamepadAxis(std::string_view axis, float value, int gamepad = 0);
    static void GamepadButton(std::string_view button, bool isDown, int gamepad = 0);
    static void GamepadGone(int gamepad = 0);
    inline static Event<> UsedGamepadGone; // it was the device that the player used last
    static void Acceleration(Vector3 gravities);

    // All touches are cancelled and all keys let go.
    static void FocusLost();
};

} // namespace engine
