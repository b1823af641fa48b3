#pragma once

#include "engine/base/Vector3.h"
#include "engine/input/Key.h"
#include "engine/input/Touch.h"

#include <span>
#include <string>
#include <string_view>

namespace engine {

enum class MouseButton { Left = 0, Right = 1, Middle = 2 };
enum class InputDevice { Keyboard, Gamepad, Mouse, Finger };
enum class CompositionMode { Automatic = 0, On = 1, Off = 2 };

// What the player's devices did in this frame. While a text is edited, keys, axes and buttons read as
// released; only the typed keys tell of them.
class Input {
public:
    bool IsHeld(Key key) const;
    bool WentDown(Key key) const;
    bool WentUp(Key key) const;

    // By the names of content/input/bindings.xml, from keys, mouse and gamepads. An unknown name reads 0.
    float Axis(std::string_view name) const; // -1..1, unsmoothed; "Mouse X" and "Mouse Y" in pixels
    bool IsButtonHeld(std::string_view name) const;
    bool ButtonWentDown(std::string_view name) const;
    bool ButtonWentUp(std::string_view name) const;

    // What goes down in the next seconds is only held: nobody meant it for what has just appeared.
    void IgnorePresses(double seconds);
    bool IgnoresPresses() const;

    InputDevice LastDevice() const; // that the player pressed; at first the keyboard
    bool HasLostDevice() const;     // that was a gamepad, which has gone since

    std::span<const Touch> Touches() const; // oldest first
    // Without it only the first finger counts.
    void SetMultiTouch(bool on);

    Vector2 MousePosition() const; // pixels of the screen from the lower left
    Vector2 MouseMovement() const;
    bool IsHeld(MouseButton button) const;
    bool WentDown(MouseButton button) const;
    bool WentUp(MouseButton button) const;
    Vector2 Wheel() const;          // steps; y away from the player is positive
    bool IsPressedAnywhere() const; // any mouse button or finger began in this frame

    // In units of gravity, x to the right of the screen and y up it; zero without a sensor.
    Vector3 Acceleration() const;
    void Rumble(int milliseconds);

    // Key strokes and characters of the frame, in order and with repeats.
    std::span<const TypedKey> TypedKeys() const;
    // What an input method shows before it is typed.
    const std::string& Composition() const;
    CompositionMode GetCompositionMode() const;
    void SetCompositionMode(CompositionMode mode); // On: a text is being edited
    void SetCompositionPlace(Vector2 place);       // of its window, pixels from the upper left
    // A text field of another kind has the keys; asked for anew each frame.
    void KeepKeysForText();
    bool IsEditingText() const;

    std::string Clipboard() const;
    void SetClipboard(const std::string& text);
};

extern Input& input;

} // namespace engine
