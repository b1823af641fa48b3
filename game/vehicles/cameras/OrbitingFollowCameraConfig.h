/*
 * Holds the camera profiles, the ids to begin with and the template paths. The two default ids
 * match what BuiltInProfile makes, so a change there needs the same change here.
 */
#pragma once

#include "framework/core/config/ConfigNode.h"
#include "game/vehicles/cameras/CameraProfile.h"

namespace OrbitingFollowCamera {

// All views of all vehicles, and the templates that the camera is made of.
class OrbitingFollowCameraConfig : public Nembrio::Config::ConfigNode {
    DESCRIBED(OrbitingFollowCameraConfig)

public:
    static constexpr std::string_view ConfigKey = "OrbitingFollowCameraConfig";
    std::string Key() const override { return std::string(ConfigKey); }

    std::string defaultProfileID = "default";
    std::string defaultRelativePositionID = "back";
    std::string pathToCameraBehaviour = "OrbitingFollowCamera/CameraBehaviour";
    std::string pathToCameraFreeMoveHUD = "OrbitingFollowCamera/CameraFreeMoveHUD";
    // Runs for each new configuration, so two of them do not share a built-in profile.
    std::vector<engine::Ref<CameraProfile>> profiles = {BuiltInProfile()};

private:
    static engine::Ref<CameraProfile> BuiltInProfile();
};

} // namespace OrbitingFollowCamera
