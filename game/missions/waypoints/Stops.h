#pragma once

#include "framework/core/events/Event.h"
#include "game/common/properties/SharedProperties.h"
#include "game/missions/waypoints/Waypoint.h"
#include "game/vehicles/cameras/PassingView.h"

namespace Lotmark::Waypoints {

// Base of the stops at which a bus waits. Its subconditions count the time; nothing counts during a rewind.
class BusStopBase : public Waypoint {
    DESCRIBED(BusStopBase)

public:
    engine::Calls OnEnter;
    engine::Calls OnExit;
    std::string waitingTimePropertyName = SharedProperties::waitingTimeKey;
    float timeToStay = 5; // seconds

    bool customCameraOffset = false;     // the camera looks at the bus from outside meanwhile
    float busOutsideCameraPich = 35;     // degrees
    float busOutsideCameraYaw = -150;    // degrees
    float busOutsideCameraDistance = 25; // metres

    bool IsGate() const override { return false; }
    bool IsStop() const override { return true; }
    void VisitWaypoint() override;

    void OnTriggerStay(engine::Handle<engine::Collider> other) override;
    void OnDestroyed() override;

protected:
    virtual void ShowWait() = 0;
    virtual void ShowWaitOver() = 0;
    void HandleTriggerEnter(engine::Collider& collider) override;
    void HandleTriggerExit() override;

private:
    void Arrive();
    void LookFromOutside();

    Cameras::PassingView outsideView;
    bool hasArrived = false;
};

// A bus stop with a counter that runs down.
class BusStop final : public BusStopBase {
    DESCRIBED(BusStop)

public:
    void OnDestroyed() override;

private:
    void ShowWait() override;
    void ShowWaitOver() override;
    void HandleTriggerExit() override;
};

// A bus stop with a ring that fills.
class BusStopSlider final : public BusStopBase {
    DESCRIBED(BusStopSlider)

public:
    std::string waitingTimeElapsedPropertyName = SharedProperties::waitingTimeElapsedKey;

    void OnDestroyed() override;

private:
    void ShowWait() override;
    void ShowWaitOver() override;
    void HandleTriggerExit() override;
};

// A round place at which the player waits while a ring fills.
class PatrolWaypoint final : public SphereWaypoint {
    DESCRIBED(PatrolWaypoint)

public:
    std::string waitingTimePropertyName = SharedProperties::waitingTimeKey;
    std::string waitingTimeElapsedPropertyName = SharedProperties::waitingTimeElapsedKey;
    float timeToStay = 5; // seconds

    bool IsStop() const override { return true; }
    void VisitWaypoint() override;
    void OnBecameActive() override;

    void OnDestroyed() override;

private:
    void HandleTriggerEnter(engine::Collider& collider) override;
    void HandleTriggerExit() override;
    void AskToStop();
};

// Runs its calls when the waypoint on its object is first visited.
class Waypoint_SerializedPropertyHandler final : public engine::Component {
    DESCRIBED(Waypoint_SerializedPropertyHandler)

public:
    Nembrio::Events::Event<> onVisited;

    void OnStarted() override;

private:
    engine::Subscription awaitingVisit;
};

} // namespace Lotmark::Waypoints
