#pragma once

namespace engine {

// Keys that print a character have its code: Key('d'). The others are named here.
enum class Key {
    None = 0,
    Backspace = 8,
    Tab = 9,
    Return = 13,
    Escape = 27,
    Space = 32,
    Delete = 127,
    Up = 256,
    Down,
    Left,
    Right,
    Home,
    End,
    PageUp,
    PageDown,
    Insert,
    KeypadEnter,
    LeftShift,
    RightShift,
    LeftCtrl,
    RightCtrl,
    LeftAlt,
    RightAlt,
    F1,
    F2,
    F3,
    F4,
    F5,
    F6,
    F7,
    F8,
    F9,
    F10,
    F11,
    F12,
    Count
};

struct KeyModifiers {
    bool shift = false;
    bool ctrl = false;
    bool alt = false;

    bool operator==(const KeyModifiers&) const = default;
};

// A key stroke or a typed character, as a text field wants them.
struct TypedKey {
    engine::Key key = engine::Key::None; // none: only a character
    KeyModifiers modifiers;
    char32_t character = 0; // 0: only a key

    bool operator==(const TypedKey&) const = default;
};

} // namespace engine
