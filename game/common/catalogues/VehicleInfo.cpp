#include "game/common/catalogues/VehicleInfo.h"

namespace Lotmark {

DESCRIBE(VehicleInfo) {
    c.Base<Item>().FIELD(id).FIELD(displayName).FIELD(cameraProfile);
    c.FIELD(enableAutomaticCameraPositionChangeOnReverse).FIELD(cabCamPlacement);
    c.FIELD(useMirrors).FIELD(mirrorCameras);
}

} // namespace Lotmark
