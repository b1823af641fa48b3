#pragma once

#include "engine/base/Quaternion.h"
#include "engine/base/Vector3.h"

#include <string>

namespace Lotmark {

// A named place at which the player's car can start.
struct SpawnPosition {
    std::string ID;
    engine::Vector3 position;
    engine::Quaternion rotation;
};

} // namespace Lotmark
