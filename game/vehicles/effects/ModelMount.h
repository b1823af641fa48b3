#pragma once

#include "engine/scene/Component.h"

namespace Lotmark {

// Puts its object where the vehicle's model has the object of a name, so that one template serves all
// vehicles. Where the model has none, its object goes inactive.
class ModelMount final : public engine::Component {
    DESCRIBED(ModelMount)

public:
    std::string place;
    bool carries = false; // the model's object goes below this one and shows, and not this one below that

    void OnCreated() override;
};

} // namespace Lotmark
