#pragma once

#include "game/common/catalogues/Item.h"
#include "game/common/catalogues/MirrorCameraPlacement.h"

namespace Lotmark {

// One vehicle of the catalogue.
class VehicleInfo : public Item {
    DESCRIBED(VehicleInfo)

public:
    std::string id;
    std::string displayName;
    std::string cameraProfile;
    bool enableAutomaticCameraPositionChangeOnReverse = false;
    engine::Vector3 cabCamPlacement; // the driver's eyes, from the camera target
    bool useMirrors = false;
    std::vector<Cameras::MirrorCameraPlacement> mirrorCameras;

    const std::string& ID() const override { return id; }
    std::string DisplayNameKey() const override { return displayName; }
};

} // namespace Lotmark
