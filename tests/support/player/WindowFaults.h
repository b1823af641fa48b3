#pragma once

#include "engine/scene/SceneObject.h"

namespace Lotmark {

// What a player would find wrong with a window as it is shown now, one line for each: controls without size,
// off the screen or out of the keys' reach, texts far below their size, and all that TextFaults finds.
std::vector<std::string> WindowFaults(const engine::SceneObject& window);
// Keys and empty places for parameters that stand where a text should.
std::vector<std::string> TextFaults(const engine::SceneObject& window);

} // namespace Lotmark
