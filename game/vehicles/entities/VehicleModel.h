#pragma once

#include "engine/scene/Component.h"

namespace Lotmark {

// Fits the physics of the vehicle on its object to the child "Model": each wheel goes where the model draws
// the one of its name, "FL" to "FL_Wheel", and takes that picture along from then on.
class VehicleModel : public engine::Component {
    DESCRIBED(VehicleModel)

public:
    std::string layer = "OwnCarParts"; // of all that is drawn

    void OnCreated() override;
};

} // namespace Lotmark
