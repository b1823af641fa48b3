/*
 * Describes a mirror's camera, so that a vehicle's mirrorCameras can be read field by field.
 */
#include "game/common/catalogues/MirrorCameraPlacement.h"

#include "engine/reflect/Describe.h"

namespace Lotmark::Cameras {

using Placement = MirrorCameraPlacement::Placement;

// Placement is a nested type reached through an alias; the explicit name ties it to its struct.
DESCRIBE(Placement) {
    c.Name("Lotmark.Cameras.MirrorCameraPlacement/Placement").VALUE(left).VALUE(right).VALUE(middle);
}

DESCRIBE(MirrorCameraPlacement) {
    c.FIELD(placement).FIELD(localPosition).FIELD(localRotation);
}

} // namespace Lotmark::Cameras
