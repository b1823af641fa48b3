#pragma once

#include "engine/scene/SceneObject.h"

namespace Lotmark {

// Switches objects by how wide the screen is.
class SetActiveByAspectRatio final : public engine::Component {
    DESCRIBED(SetActiveByAspectRatio)

public:
    float minimumAspectRatio = 0; // width by height
    bool stateToSet = false;      // from that ratio on; below it the opposite
    std::vector<engine::Handle<engine::SceneObject>> targets;

    void OnFrame() override;
};

} // namespace Lotmark
