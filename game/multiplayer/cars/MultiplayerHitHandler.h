#pragma once

#include "engine/scene/Component.h"

namespace Lotmark {

// On a player's car: tells what it runs into, and says whether others hunt it.
class MultiplayerHitHandler : public engine::Component {
    DESCRIBED(MultiplayerHitHandler)

public:
    bool isTarget = false;
    engine::Event<engine::Handle<engine::SceneObject>> VehicleCollision;
};

} // namespace Lotmark
