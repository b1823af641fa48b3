#pragma once

#include "game/common/properties/SharedProperties.h"
#include "game/missions/waypoints/Waypoint.h"

namespace Lotmark {
class VehicleVisualPlacement;
}

namespace Lotmark::Waypoints {

// A waypoint with the shape of a bay, which the VehicleVisualPlacement beside it fits to the vehicle.
class Checkpoint : public Waypoint {
    DESCRIBED(Checkpoint)

public:
    bool IsGate() const override { return false; }
    bool IsStop() const override { return true; }
    void Init() override;
    void SetActive(float visibility) override;
    void VisitWaypoint() override;

    void OnCreated() override;

protected:
    void SetupVisual() override;
    const char* NavigationStateAt(float visibility) const override;
    bool KeepsTriggerWhileHidden() const override { return false; }
    void HandleTriggerEnter(engine::Collider&) override { Measure(IsDue()); }
    void HandleTriggerExit() override { Measure(false); }

private:
    void Measure(bool isShown); // from nothing on; with the bar only where precision counts

    engine::Handle<VehicleVisualPlacement> placement;
    engine::Ref<Nembrio::SmartProperty<float>> precision;
};

// A checkpoint at which the player stops while a counter runs down.
class StayInsideCheckpoint final : public Checkpoint {
    DESCRIBED(StayInsideCheckpoint)

public:
    std::string waitingTimePropertyName = SharedProperties::waitingTimeKey;
    float timeToStay = 5; // seconds

    void VisitWaypoint() override;
    void OnBecameActive() override;

    void OnDestroyed() override;

private:
    void HandleTriggerEnter(engine::Collider& collider) override;
    void HandleTriggerExit() override;
    void AskToStop();
};

} // namespace Lotmark::Waypoints
