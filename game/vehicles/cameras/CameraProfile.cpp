/*
 * Describes a camera profile's fields to the engine and looks up its views by id or index, where
 * an unknown id becomes -1 and then an empty reference.
 */
#include "game/vehicles/cameras/CameraProfile.h"

namespace OrbitingFollowCamera {

using namespace engine;

DESCRIBE(CameraProfile) {
    c.Base<Described>().FIELD(id).FIELD(switchHudPath).FIELD(relativePositions);
}

int CameraProfile::IndexOf(std::string_view positionID) const {
    auto found = std::ranges::find(relativePositions, positionID, &RelativePosition::id);
    return found == relativePositions.end() ? -1 : int(found - relativePositions.begin());
}

Ref<RelativePosition> CameraProfile::At(int index) const {
    // The signed size keeps the comparison right for -1, so Find can pass on the result of IndexOf
    // unchecked.
    return index >= 0 && index < std::ssize(relativePositions) ? relativePositions[index] : nullptr;
}

} // namespace OrbitingFollowCamera
