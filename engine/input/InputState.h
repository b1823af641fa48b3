#pragma once

#include "engine/input/Input.h"

#include <optional>
#include <vector>

namespace engine {

// One thing that a device told.
struct DeviceEvent {
    enum class Kind {
        KeyDown,
        KeyUp,
        FingerDown,
        FingerMove,
        FingerUp,
        MouseMove,
        MouseDown,
        MouseUp,
        FocusLost,
    };

    Kind kind = Kind::MouseMove;
    std::int64_t source = 0; // the finger, key or button; one source changes its state once per frame
    int place = 0;
    Vector2 position;
};

// A text field leaves the function keys to the game.
constexpr bool IsForText(Key key) {
    return key < Key::F1;
}

// A key that is down, or was let go in this frame.
struct KeyState {
    Key key = Key::None;
    int place = 0;
    bool wentDown = false;
    bool wentUp = false;
    bool isForText = false; // it went down during an edit and belongs to the text until it is let go
};

struct ButtonState {
    bool isDown = false;
    bool wentDown = false;
    bool wentUp = false;
};

struct FingerState {
    static constexpr std::int64_t Mouse = -1;

    std::int64_t finger = 0;
    Touch touch;
};

// Everything that Input answers from.
struct InputState {
    static InputState& Get();

    // Takes what the devices told since the last frame. A state that changed twice changes in two frames, so
    // that the shortest tap is seen.
    void BeginFrame();
    void Post(const DeviceEvent& event) { waiting.push_back(event); }

    // The devices that the window reaches; nothing without it. See SdlDevices.cpp.
    static void ReadDevices();

    bool KeepsKeys() const { return wasEditing || IsEditing(); }
    bool IsEditing() const { return compositionMode == CompositionMode::On || keysKeptForText; }
    float ValueOf(std::string_view gamepadPart) const;

    std::vector<DeviceEvent> waiting;
    std::vector<KeyState> keys;
    KeyModifiers modifiers;
    std::vector<FingerState> fingers;
    std::vector<Touch> touches; // those of the fingers, for the callers
    bool hasMultiTouch = true;
    std::array<ButtonState, 3> buttons;
    Vector2 mouse;
    Vector2 mouseMovement;
    Vector2 wheel;
    Vector2 nextWheel;
    Vector3 acceleration;
    InputDevice lastDevice = InputDevice::Keyboard;
    std::optional<int> lastGamepad; // none once it has gone
    double pressesCountFrom = 0;    // real time
    bool ignoresPresses = false;

    struct GamepadPart {
        std::string name;
        float value = 0;
        int gamepad = 0; // which of several
    };
    std::vector<GamepadPart> gamepad; // axes and buttons that are not at rest

    std::vector<TypedKey> typed;
    std::vector<TypedKey> nextTyped;
    std::string composition;
    CompositionMode compositionMode = CompositionMode::Automatic;
    Vector2 compositionPlace;
    bool keysKeptForText = false; // by another kind of text field
    bool wasEditing = false;      // when the frame began

private:
    bool Take(const DeviceEvent& event); // false: not in this frame
    bool TakeKey(const DeviceEvent& event);
    bool TakeFinger(const DeviceEvent& event);
    bool TakeButton(const DeviceEvent& event);
    void BeginTouch(std::int64_t finger, Vector2 position);
    void LetGo();

    std::vector<DeviceEvent> later;
};

} // namespace engine
