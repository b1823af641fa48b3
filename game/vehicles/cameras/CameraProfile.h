#pragma once

#include "game/vehicles/cameras/RelativePosition.h"

namespace OrbitingFollowCamera {

// The views that suit one kind of vehicle, in the order in which the player steps through them.
class CameraProfile : public engine::Described {
    DESCRIBED(CameraProfile)

public:
    std::string id;
    std::string switchHudPath; // template of the window that changes the view
    std::vector<engine::Ref<RelativePosition>> relativePositions;

    int IndexOf(std::string_view positionID) const;    // -1 for an unknown one
    engine::Ref<RelativePosition> At(int index) const; // none outside the list
    engine::Ref<RelativePosition> Find(std::string_view positionID) const { return At(IndexOf(positionID)); }
};

} // namespace OrbitingFollowCamera
