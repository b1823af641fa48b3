#pragma once

#include "engine/base/Vector2.h"
#include "engine/scene/Component.h"

namespace Lotmark {

// Moves a part of the HUD up, or down, while another window is shown in the same place.
class MakeWayForWindow final : public engine::Component {
    DESCRIBED(MakeWayForWindow)

public:
    std::string windowKey;
    float lift = 0; // units of the canvas

    void OnCreated() override;
    void OnLateFrame() override;

private:
    engine::Vector2 home;
};

} // namespace Lotmark
