#pragma once

#include "engine/base/Box.h"

#include <string>

namespace engine {
class SceneObject;
}

namespace Lotmark {

// Small helpers of the game.
class Util {
public:
    // As on a clock: 01:16, or 1:02:05.25 with hours and hundredths.
    static std::string FormatTime(float seconds, bool showHours, bool showCentiseconds);
    static engine::SceneObject& RootOf(engine::SceneObject& object); // the topmost above it, or itself
    // In the world, around the meshes on and below it as if it were not turned.
    static engine::Box CalculateObjectBounds(engine::SceneObject& object);
};

} // namespace Lotmark
