#pragma once

#include "engine/scene/Component.h"
#include "engine/scene/Scene.h"

namespace Lotmark {

// A car that drives a recorded run.
class Ghost : public engine::Component {
    DESCRIBED(Ghost)

public:
    // That of the level's first ghost, or none.
    static engine::Handle<engine::Transform> FirstBody();
};

} // namespace Lotmark
