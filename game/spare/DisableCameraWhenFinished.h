#pragma once

#include "engine/scene/Component.h"

namespace Lotmark {

// Lets the camera of its object draw from the loading of a level to the end of its mission.
class DisableCameraWhenFinished final : public engine::Component {
    DESCRIBED(DisableCameraWhenFinished)

public:
    void OnStarted() override;
};

} // namespace Lotmark
