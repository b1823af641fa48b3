#pragma once

#include "game/world/pedestrians/agents/BaseNavMeshAgent.h"

namespace Lotmark {

// A person who walks or stands, and takes no notice of cars.
class OrdinaryPedestrian final : public BaseNavMeshAgent {
    DESCRIBED(OrdinaryPedestrian)

public:
    void Move() override { SetMoving(true); }
    void Stop() override { SetMoving(false); }
    void Wait(float) override {}

private:
    void AnimationUpdate() override {}
    void SetMoving(bool isMoving);
};

} // namespace Lotmark
