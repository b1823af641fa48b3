#pragma once

namespace engine {

// A direction of the screen; also the index of its part of a Vector2.
enum class Axis { Horizontal = 0, Vertical = 1 };

} // namespace engine
