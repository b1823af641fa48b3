#pragma once

#include "engine/input/Key.h"

namespace engine {

// The key was typed in this frame, which it also is while a text has the keys. A key that is held, and a
// press that is ignored, are none.
bool WasTyped(Key key);

} // namespace engine
