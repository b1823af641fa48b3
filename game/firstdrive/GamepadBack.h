#pragma once

#include "engine/scene/Component.h"

namespace Lotmark::FirstDrive {

// Gives the gamepad a back key.
class GamepadBack final : public engine::Component {
    DESCRIBED(GamepadBack)

public:
    void OnFrame() override;
};

} // namespace Lotmark::FirstDrive
