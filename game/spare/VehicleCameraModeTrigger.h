#pragma once

#include "game/vehicles/cameras/CameraBehaviour.h"
#include "game/world/triggers/VehicleActionTrigger.h"

#include <optional>

namespace Lotmark {

// A zone in which the camera follows the car in another way. Zones may overlap.
class VehicleCameraModeTrigger final : public VehicleActionTrigger {
    DESCRIBED(VehicleCameraModeTrigger)

public:
    using CameraMode = OrbitingFollowCamera::CameraMode;

    CameraMode cameraModeInside = CameraMode::TargetRelative;

private:
    void VehicleEnteredTrigger() override;
    void VehicleExitedTrigger() override;
    void ResetTriggerState() override { --activeTriggersCount; }

    inline static std::optional<CameraMode> cameraModeDefault; // what the first entry ever found
    inline static int activeTriggersCount = 0;
};

} // namespace Lotmark
