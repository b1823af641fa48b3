#pragma once

#include "engine/scene/Component.h"

namespace Lotmark {

// Lifts a part of the HUD from its edge while another window is shown in the same place.
class MakeWayForWindow final : public engine::Component {
    DESCRIBED(MakeWayForWindow)

public:
    std::string windowKey;
    float lift = 0; // units of the canvas

    void OnLateFrame() override;
};

} // namespace Lotmark
