/*
 * Looks for the key among the held keys first, where only a fresh press counts, and then among the
 * typed ones.
 */
#include "engine/input/Strokes.h"

#include "engine/input/Input.h"
#include "engine/input/InputState.h"

namespace engine {

bool WasTyped(Key key) {
    if (input.IgnoresPresses()) return false;
    const InputState& state = InputState::Get();
    auto held = std::ranges::find(state.keys, key, &KeyState::key);
    if (held != state.keys.end()) return held->wentDown;
    return std::ranges::find(state.typed, key, &TypedKey::key) != state.typed.end(); // of a gamepad
}

} // namespace engine
