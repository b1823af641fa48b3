#pragma once

#include "engine/scene/Component.h"

namespace Lotmark {

// Moves a part of the HUD in from the upper or right edge, while testers have their tools there.
class MakeWayForTesters final : public engine::Component {
    DESCRIBED(MakeWayForTesters)

public:
    float top = 0; // shares of the screen that the tools take
    float right = 0;

    void OnLateFrame() override;
};

} // namespace Lotmark
