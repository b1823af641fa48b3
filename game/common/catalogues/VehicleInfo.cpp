/*
 * Describes a vehicle's settings and builds a new vehicle from part of another.
 */
#include "game/common/catalogues/VehicleInfo.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(VehicleInfo) {
    c.Base<Item>().FIELD(id).FIELD(displayName).FIELD(vehicleStoreItemKey).FIELD(cameraProfile);
    c.FIELD(enableAutomaticCameraPositionChangeOnReverse).FIELD(cabCamPlacement).FIELD(cabCamRotation);
    c.FIELD(useMirrors).FIELD(mirrorCameras).FIELD(boundsCenter).FIELD(boundsSize);
    c.FIELD(garage).FIELD(isForRent).FIELD(renderAssetPath).FIELD(garageObjectInfo).FIELD(availableParts);
}

// The source must not be null, as it is read without a test. The garageObjectInfo is shared and
// not cloned, so a change made through one vehicle shows in the other; the texts and
// availableParts are copies of their own.
VehicleInfo::VehicleInfo(const Ref<VehicleInfo>& other)
    : id(other->id), displayName(other->displayName), vehicleStoreItemKey(other->vehicleStoreItemKey),
      cameraProfile(other->cameraProfile),
      enableAutomaticCameraPositionChangeOnReverse(other->enableAutomaticCameraPositionChangeOnReverse),
      cabCamPlacement(other->cabCamPlacement), cabCamRotation(other->cabCamRotation), garage(other->garage),
      garageObjectInfo(other->garageObjectInfo), availableParts(other->availableParts) {}

} // namespace Lotmark
