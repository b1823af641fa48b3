#pragma once

#include "game/missions/finish/FinishConditionElement.h"

namespace Lotmark {

// The bay in which a mission ends. Its origin is the bay's front end, and the VehicleVisualPlacement beside
// it fits it to the player's vehicle.
class PrecisionParkingElement final : public GameFinishMonitor::FinishConditionElement {
    DESCRIBED(PrecisionParkingElement)

public:
    void Init() override;

    void OnCreated() override;

private:
    void HandleTriggerEnter(engine::Collider& collider) override;
    void HandleTriggerExit() override;
    void HandleVehicleLoaded();
    void HandleConditionStarted();
    void StartMeasuring();

    engine::Subscription awaitingVehicle;
};

} // namespace Lotmark
