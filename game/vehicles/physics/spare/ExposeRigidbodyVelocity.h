#pragma once

#include "engine/scene/Component.h"

namespace Kordyn {

// Shows the velocity of the body on its object as a field, for panels that list fields.
class ExposeRigidbodyVelocity : public engine::Component {
    DESCRIBED(ExposeRigidbodyVelocity)

public:
    engine::Vector3 velo;

    void OnFrame() override;
};

} // namespace Kordyn
