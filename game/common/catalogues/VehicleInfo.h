#pragma once

#include "game/common/catalogues/GarageObjectInfo.h"
#include "game/common/catalogues/MirrorCameraPlacement.h"

namespace Lotmark {

// One vehicle of the catalogue.
class VehicleInfo : public Item {
    DESCRIBED(VehicleInfo)

public:
    std::string id; // also the name of its folder among the vehicles' templates
    std::string displayName;
    std::string vehicleStoreItemKey;

    std::string cameraProfile;
    bool enableAutomaticCameraPositionChangeOnReverse = false;
    engine::Vector3 cabCamPlacement; // the driver's eyes, from the camera target
    engine::Vector3 cabCamRotation;  // degrees
    bool useMirrors = false;
    std::vector<Cameras::MirrorCameraPlacement> mirrorCameras;
    engine::Vector3 boundsCenter; // metres
    engine::Vector3 boundsSize;

    std::string garage; // empty when no garage offers it
    bool isForRent = false;
    std::string renderAssetPath; // its picture
    engine::Ref<Garage::GarageObjectInfo> garageObjectInfo;
    std::vector<std::string> availableParts; // for customising it

    VehicleInfo() = default;
    // Takes over what names the vehicle, its cameras and its garage; mirrors, bounds, rent and picture stay
    // as in a new one.
    explicit VehicleInfo(const engine::Ref<VehicleInfo>& other);

    const std::string& ID() const override { return id; }
    std::string DisplayNameKey() const override { return NameKeyOfStoreItem(vehicleStoreItemKey); }
};

} // namespace Lotmark
