#pragma once

#include "engine/scene/Component.h"

namespace Lotmark {

// Keeps its object on the player's car, such as the one that carries the listener.
class FollowCarTransform final : public engine::Component {
    DESCRIBED(FollowCarTransform)

public:
    engine::Event<> onTargetSetted; // it has found the car

    bool HaveTarget() const { return bool(carToFollow); }

    void OnCreated() override;
    void OnFrame() override;

private:
    void OnVehicleLoaded();
    engine::Routine WaitForCarToFollow();
    bool TakeCar();

    engine::Handle<engine::Transform> carToFollow;
};

} // namespace Lotmark
