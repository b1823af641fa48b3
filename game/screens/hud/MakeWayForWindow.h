#pragma once

#include "engine/scene/Component.h"

namespace Lotmark {

// Moves a part of the HUD up, or down, while another window is shown in the same place. Of several on one
// part, the ways add up.
class MakeWayForWindow final : public engine::Component {
    DESCRIBED(MakeWayForWindow)

public:
    std::string windowKey;
    float lift = 0;        // units of the canvas
    bool movesTop = false; // only its upper edge, so that what hangs at the lower one stays

    void OnLateFrame() override;

private:
    bool makesWay = false;
};

} // namespace Lotmark
