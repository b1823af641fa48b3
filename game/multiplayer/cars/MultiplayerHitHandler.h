#pragma once

#include "engine/scene/Component.h"

namespace Lotmark {

// On the body of a player's car: tells what it runs into, and says whether others hunt it.
class MultiplayerHitHandler : public engine::Component {
    DESCRIBED(MultiplayerHitHandler)

public:
    bool isTarget = false;
    engine::Event<engine::Handle<engine::SceneObject>> VehicleCollision; // the other body's object

    void OnContactEnter(const engine::Contact& contact) override;
};

} // namespace Lotmark
