// Everything that SDL knows: the events of the window, keyboard, mouse, fingers and gamepads, the clipboard.
#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/input/Bindings.h"
#include "engine/input/DeviceEvents.h"
#include "engine/input/InputState.h"
#include "engine/render/Picture.h"
#include "engine/render/Screen.h"
#include "engine/scene/Application.h"

#include <SDL2/SDL.h>

namespace engine {

namespace {

// SDL gives accelerations in m/s²; TellAcceleration divides by this to get multiples of g.
constexpr float gravity = 9.80665f; // metres per second squared

struct NamedKey {
    SDL_Keycode code;
    Key key;
};

// Read in both directions: KeyOf looks up the code, Bindings::PlaceOf the key. The first match
// wins, so a code or a key must not stand here twice.
constexpr NamedKey namedKeys[] = {
    {SDLK_UP, Key::Up},
    {SDLK_DOWN, Key::Down},
    {SDLK_LEFT, Key::Left},
    {SDLK_RIGHT, Key::Right},
    {SDLK_HOME, Key::Home},
    {SDLK_END, Key::End},
    {SDLK_PAGEUP, Key::PageUp},
    {SDLK_PAGEDOWN, Key::PageDown},
    {SDLK_INSERT, Key::Insert},
    {SDLK_KP_ENTER, Key::KeypadEnter},
    {SDLK_LSHIFT, Key::LeftShift},
    {SDLK_RSHIFT, Key::RightShift},
    {SDLK_LCTRL, Key::LeftCtrl},
    {SDLK_RCTRL, Key::RightCtrl},
    {SDLK_LALT, Key::LeftAlt},
    {SDLK_RALT, Key::RightAlt},
    {SDLK_F1, Key::F1},
    {SDLK_F2, Key::F2},
    {SDLK_F3, Key::F3},
    {SDLK_F4, Key::F4},
    {SDLK_F5, Key::F5},
    {SDLK_F6, Key::F6},
    {SDLK_F7, Key::F7},
    {SDLK_F8, Key::F8},
    {SDLK_F9, Key::F9},
    {SDLK_F10, Key::F10},
    {SDLK_F11, Key::F11},
    {SDLK_F12, Key::F12},
};

// Printable keys have the same numbers here and there.
Key KeyOf(SDL_Keycode code) {
    auto found = std::ranges::find(namedKeys, code, &NamedKey::code);
    if (found != std::end(namedKeys)) return found->key;
    // Codes with this bit stand for keys without a character. The arrows and function keys have it
    // too, so the table has to be searched first; what is left becomes None, and ReadKey drops it.
    if (code & SDLK_SCANCODE_MASK) return Key::None;
    // Letters such as the Czech č have the codes of our named keys, so they stand behind all characters.
    constexpr int characterCount = 0x110000;
    // For example č is 269, which is also Key::RightCtrl; it becomes 0x110000 + 269, beyond the
    // last Unicode character.
    bool isTaken = code >= int(Key::Up) && code < int(Key::Count);
    return Key(isTaken ? characterCount + code : code);
}

KeyModifiers ModifiersOf(int state) {
    // Each mask covers the left and the right key, so the two sides count alike.
    return {(state & KMOD_SHIFT) != 0, (state & KMOD_CTRL) != 0, (state & KMOD_ALT) != 0};
}

struct Gamepad {
    SDL_GameController* device = nullptr;
    // The instance number that later events carry, not the index with which the device was opened.
    SDL_JoystickID id = 0;
};
std::vector<Gamepad> gamepads;
SDL_Sensor* ownSensor = nullptr; // of the machine itself

// From the direction in which the device pushes back to the one in which things fall.
void TellAcceleration(const float* values) {
    // A device at rest measures about 9.81 upwards: {0, 9.80665, 0} becomes {0, -1, 0}, a vector
    // of length 1 that points down.
    DeviceEvents::Acceleration(Vector3{values[0], values[1], values[2]} * (-1 / gravity));
}

void OpenSensor() {
    // The loop ends with the first accelerometer that opens; one that fails to open leaves
    // ownSensor null, and the search goes on.
    for (int i = 0; i < SDL_NumSensors() && !ownSensor; ++i) {
        if (SDL_SensorGetDeviceType(i) == SDL_SENSOR_ACCEL) ownSensor = SDL_SensorOpen(i);
    }
}

// Touches and mouse are told apart, and a text is typed only during an edit.
bool Prepare() {
    SDL_SetHint(SDL_HINT_TOUCH_MOUSE_EVENTS, "0");
    SDL_SetHint(SDL_HINT_MOUSE_TOUCH_EVENTS, "0");
    // With "0" the unfinished text of an input method arrives as SDL_TEXTEDITING, which Read hands
    // on for the game to draw.
    SDL_SetHint(SDL_HINT_IME_INTERNAL_EDITING, "0");
    // A failure is only logged: keyboard, mouse and touch work without this subsystem.
    if (SDL_InitSubSystem(SDL_INIT_GAMECONTROLLER | SDL_INIT_SENSOR) != 0)
        LogWarning(std::string("there are no gamepads: ") + SDL_GetError());
    else
        OpenSensor();
    // SDL may have text input switched on from the start; FollowEditing switches it on when an
    // edit begins.
    SDL_StopTextInput();
    return true;
}

void AddGamepad(int index) {
    SDL_GameController* device = SDL_GameControllerOpen(index);
    if (!device) return;
    // The sensor of a gamepad sends nothing until it is enabled. Gamepads without one make this
    // call fail, which does no harm.
    SDL_GameControllerSetSensorEnabled(device, SDL_SENSOR_ACCEL, SDL_TRUE);
    gamepads.push_back({device, SDL_JoystickInstanceID(SDL_GameControllerGetJoystick(device))});
}

void RemoveGamepad(SDL_JoystickID id) {
    // Gamepads that could not be opened were never listed, so their removal ends at the next line.
    auto found = std::ranges::find(gamepads, id, &Gamepad::id);
    if (found == gamepads.end()) return;
    SDL_GameControllerClose(found->device);
    gamepads.erase(found);
    DeviceEvents::GamepadGone(id);
}

void ReadWindow(const SDL_WindowEvent& event) {
    switch (event.event) {
    case SDL_WINDOWEVENT_FOCUS_LOST:
        DeviceEvents::FocusLost();
        application.SetFocus(false);
        break;
    case SDL_WINDOWEVENT_FOCUS_GAINED: application.SetFocus(true); break;
    default: break;
    }
}

// Further buttons, such as those at the side of a mouse, give nothing, and ReadMouseButton ignores
// them.
std::optional<MouseButton> ButtonOf(int button) {
    switch (button) {
    case SDL_BUTTON_LEFT: return MouseButton::Left;
    case SDL_BUTTON_RIGHT: return MouseButton::Right;
    case SDL_BUTTON_MIDDLE: return MouseButton::Middle;
    default: return std::nullopt;
    }
}

void ReadMouseButton(const SDL_MouseButtonEvent& event) {
    std::optional<MouseButton> button = ButtonOf(event.button);
    // Events with this id are made by SDL out of touches, which ReadFinger reports already.
    if (!button || event.which == SDL_TOUCH_MOUSEID) return;
    Vector2 position = Screen::FromWindow({float(event.x), float(event.y)});
    if (event.state == SDL_PRESSED)
        DeviceEvents::MouseDown(*button, position);
    else
        DeviceEvents::MouseUp(*button, position);
}

void ReadKey(const SDL_KeyboardEvent& event) {
    // The key follows the keyboard layout, the scancode the place on the keyboard; both are passed
    // on. Repeats of a held key are not filtered out and arrive as further presses.
    Key key = KeyOf(event.keysym.sym);
    if (key == Key::None) return;
    KeyModifiers modifiers = ModifiersOf(event.keysym.mod);
    if (event.state == SDL_PRESSED)
        DeviceEvents::KeyDown(key, modifiers, event.keysym.scancode);
    else
        DeviceEvents::KeyUp(key, modifiers, event.keysym.scancode);
}

void ReadFinger(const SDL_TouchFingerEvent& event) {
    // SDL counts from 0 to 1 from the upper left, the engine in pixels from the lower left: y =
    // 0.25 on a screen 800 pixels high becomes 600.
    Vector2 position = {event.x * float(Screen::Width()), (1 - event.y) * float(Screen::Height())};
    // Fingers have no negative numbers here; those belong to the mouse.
    std::int64_t finger = event.fingerId & std::numeric_limits<std::int64_t>::max();
    if (event.type == SDL_FINGERDOWN)
        DeviceEvents::FingerDown(finger, position);
    else if (event.type == SDL_FINGERUP)
        DeviceEvents::FingerUp(finger, position);
    else
        DeviceEvents::FingerMove(finger, position);
}

void Read(const SDL_Event& event) {
    switch (event.type) {
    case SDL_QUIT: application.Quit(); break;
    case SDL_WINDOWEVENT: ReadWindow(event.window); break;
    case SDL_KEYDOWN:
    case SDL_KEYUP: ReadKey(event.key); break;
    case SDL_TEXTINPUT:
        // The finished text replaces the unfinished one, which therefore has to be emptied first.
        DeviceEvents::Composition("");
        DeviceEvents::Text(event.text.text);
        break;
    case SDL_TEXTEDITING: DeviceEvents::Composition(event.edit.text); break;
    case SDL_MOUSEMOTION:
        if (event.motion.which != SDL_TOUCH_MOUSEID)
            DeviceEvents::MouseMove(Screen::FromWindow({float(event.motion.x), float(event.motion.y)}));
        break;
    case SDL_MOUSEBUTTONDOWN:
    case SDL_MOUSEBUTTONUP: ReadMouseButton(event.button); break;
    case SDL_MOUSEWHEEL: DeviceEvents::Wheel({event.wheel.preciseX, event.wheel.preciseY}); break;
    case SDL_FINGERDOWN:
    case SDL_FINGERUP:
    case SDL_FINGERMOTION: ReadFinger(event.tfinger); break;
    // When a gamepad is added, "which" is a device index; when it is removed, and in its other
    // events, it is the instance id. Gamepads that were plugged in before the start are announced
    // by this event too.
    case SDL_CONTROLLERDEVICEADDED: AddGamepad(event.cdevice.which); break;
    case SDL_CONTROLLERDEVICEREMOVED: RemoveGamepad(event.cdevice.which); break;
    case SDL_CONTROLLERAXISMOTION:
        // The axis runs from -32768 to 32767, so the lowest value would give slightly less than -1
        // without the limit.
        DeviceEvents::GamepadAxis(
            SDL_GameControllerGetStringForAxis(SDL_GameControllerAxis(event.caxis.axis)),
            std::max(float(event.caxis.value) / 32767, -1.0f), event.caxis.which);
        break;
    case SDL_CONTROLLERBUTTONDOWN:
    case SDL_CONTROLLERBUTTONUP:
        DeviceEvents::GamepadButton(
            SDL_GameControllerGetStringForButton(SDL_GameControllerButton(event.cbutton.button)),
            event.cbutton.state == SDL_PRESSED, event.cbutton.which);
        break;
    case SDL_CONTROLLERSENSORUPDATE:
        // Gamepads may have other sensors as well, so the kind is checked.
        if (event.csensor.sensor == SDL_SENSOR_ACCEL) TellAcceleration(event.csensor.data);
        break;
    case SDL_SENSORUPDATE: TellAcceleration(event.sensor.data); break;
    default: break;
    }
}

// A minimised game waits for the player, unless others play with him.
void FollowMinimizing() {
    // Kept between calls so that Pause and Resume are called when the state changes and not in
    // every frame.
    static bool isWaiting = false;
    auto* window = static_cast<SDL_Window*>(Screen::Window());
    Picture::isMinimized = (SDL_GetWindowFlags(window) & SDL_WINDOW_MINIMIZED) != 0;
    bool mustWait = Picture::isMinimized && !application.playsOnMinimized;
    if (std::exchange(isWaiting, mustWait) != mustWait) {
        if (mustWait)
            application.Pause();
        else
            application.Resume();
    }
    // Without the sleep the waiting game would keep a processor busy; so it looks for events at
    // most ten times a second.
    if (isWaiting) std::this_thread::sleep_for(std::chrono::milliseconds(100));
}

// Outside an edit an input method would swallow the driving keys.
void FollowEditing(const InputState& state) {
    // SDL is called only when its state differs from that of the edit.
    if (state.IsEditing() != (SDL_IsTextInputActive() == SDL_TRUE)) {
        if (state.IsEditing())
            SDL_StartTextInput();
        else
            SDL_StopTextInput();
    }
    if (!state.IsEditing()) return;
    // Tells the input method where the text is being written, so that it can put its list of
    // suggestions there.
    SDL_Rect place = {int(state.compositionPlace.x), int(state.compositionPlace.y), 1, 1};
    SDL_SetTextInputRect(&place);
}

} // namespace

void InputState::ReadDevices() {
    if (!Screen::IsOpen() || Picture::isUnattended) return;
    // The static runs Prepare once, in the first call with an open window; the value itself means
    // nothing.
    [[maybe_unused]] static const bool isPrepared = Prepare();
    // Comes before the events are read, so that an edit that has just begun gets its text from
    // this call on.
    FollowEditing(Get());
    SDL_Event event;
    while (SDL_PollEvent(&event)) Read(event);
    FollowMinimizing();
}

int Bindings::PlaceOf(std::string_view keyName) {
    // The copy is needed because a string_view need not end with a zero.
    return SDL_GetScancodeFromName(std::string(keyName).c_str());
}

int Bindings::PlaceOf(Key key) {
    auto found = std::ranges::find(namedKeys, key, &NamedKey::key);
    // The way through the name leaves the player's layout aside: Key('d') gives "D" and so the
    // place that is D on a US keyboard.
    return PlaceOf(SDL_GetKeyName(found != std::end(namedKeys) ? found->code : SDL_Keycode(key)));
}

Key Bindings::KeyAt(int place) {
    // The reverse of PlaceOf, also by the US name: the place of D gives Key('d') whatever the
    // layout prints there.
    return KeyOf(SDL_GetKeyFromName(SDL_GetScancodeName(SDL_Scancode(place))));
}

std::string Bindings::NameAt(int place) {
    // For display the player's layout counts: the place called Q is shown as A on a French
    // keyboard. Without a window, or when the place has no key code, the US name has to do.
    SDL_Keycode code = Screen::IsOpen() ? SDL_GetKeyFromScancode(SDL_Scancode(place)) : SDLK_UNKNOWN;
    if (code == SDLK_UNKNOWN) return SDL_GetScancodeName(SDL_Scancode(place));
    return SDL_GetKeyName(SDL_Keycode(ToUpper(char32_t(code)))); // it capitalises only Latin letters itself
}

void Input::Rumble(int milliseconds) {
    for (const Gamepad& gamepad : gamepads) {
        // Both motors run at about half of their full strength, 0xFFFF. A negative time becomes 0,
        // as -1 would turn into some 49 days when made unsigned.
        SDL_GameControllerRumble(gamepad.device, 0x8000, 0x8000, Uint32(std::max(milliseconds, 0)));
    }
}

namespace {

// Takes the place of the system's clipboard while no window is open, so that copying and pasting
// work there too.
std::string clipboardWithoutWindow;

} // namespace

std::string Input::Clipboard() const {
    if (!Screen::IsOpen()) return clipboardWithoutWindow;
    // The text belongs to the caller and has to be given back with SDL_free. A null must not reach
    // std::string, hence the check.
    char* text = SDL_GetClipboardText();
    std::string copy = text ? text : "";
    SDL_free(text);
    return copy;
}

void Input::SetClipboard(const std::string& text) {
    if (!Screen::IsOpen())
        clipboardWithoutWindow = text;
    else if (SDL_SetClipboardText(text.c_str()) != 0)
        LogWarning(std::string("the clipboard takes no text: ") + SDL_GetError());
}

} // namespace engine
