#pragma once

#include "engine/scene/Component.h"

namespace Lotmark {

// Draws the meshes below it, which never move, with few calls.
class JoinedMeshes : public engine::Component {
    DESCRIBED(JoinedMeshes)

public:
    void OnStarted() override;
};

} // namespace Lotmark
