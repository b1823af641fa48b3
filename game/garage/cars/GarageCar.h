#pragma once

#include "engine/scene/SceneObject.h"

namespace Lotmark::Garage {

// A car on show in the garage, with the views that the camera has of it.
class GarageCar : public engine::Component {
    DESCRIBED(GarageCar)

public:
    virtual void ResetCamera(float speed) = 0;            // to the view of the whole car
    virtual void MoveCamerToCurrentPart(float speed) = 0; // to the part that is being customised, if any
};

} // namespace Lotmark::Garage
