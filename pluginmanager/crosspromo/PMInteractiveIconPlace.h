#pragma once

#include "engine/base/Vector3.h"

namespace PM {

// Where on the screen an icon lies, in pixels from the lower left.
struct PMInteractiveIconPlace {
    int x = 0; // of its middle
    int y = 0;
    int iconSize = -1; // below 1: as large as its template

    int GetId() const { return x + y * 10000; }
    engine::Vector3 ToVector3() const { return {float(x), float(y), 0}; }
};

} // namespace PM
