#pragma once

#include "game/world/triggers/TriggerVisitors.h"

namespace Lotmark {

bool IsOnVehicleLayer(const engine::Collider& collider);

// Base of a zone that acts when the first collider on the layer "Vehicle" enters and when the last one
// leaves.
class VehicleActionTrigger : public engine::Component {
    DESCRIBED(VehicleActionTrigger)

public:
    void OnCreated() override;
    void OnDisabled() override { Empty(); }
    void OnTriggerEnter(engine::Handle<engine::Collider> other) override;
    void OnTriggerExit(engine::Handle<engine::Collider> other) override;

protected:
    virtual void VehicleEnteredTrigger() = 0;
    virtual void VehicleExitedTrigger() {} // also when the zone or the car goes
    virtual void ResetTriggerState() {}    // in place of the exit, when the level restarts

private:
    void Empty();
    void Restart();

    TriggerVisitors inside;
    bool isOccupied = false;
};

} // namespace Lotmark
