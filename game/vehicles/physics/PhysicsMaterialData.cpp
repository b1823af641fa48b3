/*
 * Lists the kinds of ground and the fields of their data for the engine's type description; a new
 * value or field needs its entry here to be part of it.
 */
#include "game/vehicles/physics/PhysicsMaterialData.h"

namespace Kordyn {

DESCRIBE(SurfaceType) {
    c.VALUE(track).VALUE(grass).VALUE(sand).VALUE(offroad).VALUE(oil);
}

DESCRIBE(PhysicsMaterialData) {
    c.FIELD(id).FIELD(physicMaterialPath).FIELD(physicMaterial);
    c.FIELD(grip).FIELD(rollingFriction).FIELD(staticFriction).FIELD(surfaceType);
    c.FIELD(isSkidSmoke).FIELD(isSkidMark).FIELD(isDirty).FIELD(canBeOverriden);
    c.FIELD(skidmarksIndex).FIELD(skidmarksColor).FIELD(skidThreashold).FIELD(skidSmokeThreashold);
}

} // namespace Kordyn
