#pragma once

#include "engine/scene/Component.h"

namespace Lotmark {

// For a tester's button that clears the streets.
class UIObstaclesPanel final : public engine::Component {
    DESCRIBED(UIObstaclesPanel)

public:
    void RemovePhysicalObstacles();
};

} // namespace Lotmark
