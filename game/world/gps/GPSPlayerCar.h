#pragma once

#include "engine/scene/Component.h"
#include "framework/core/properties/SmartProperty.h"
#include "game/world/gps/CrossroadRules.h"

namespace Lotmark {
class Car;
class CompoundVehicle;
class Vehicle;
} // namespace Lotmark

namespace TrafficSystem {
class TrafficCrossing;
}

namespace TrafficSystem::GPS {

// Rides on the player's vehicle: judges his lights and blinkers at crossroads, cancels the blinkers after a
// turn, and shortens a red light at which he waits.
class GPSPlayerCar final : public engine::Component {
    DESCRIBED(GPSPlayerCar)

public:
    // At most once each for a passage; true is a step up, false a step down.
    inline static engine::Event<bool, bool> CrossingJudged; // with whether he drove in at red
    inline static engine::Event<bool> BlinkersJudged;

    // After the car was moved by hand or in time: neither the passage that it was in is judged, nor that in
    // which it stands now.
    void OnStopRewind();

    void OnCreated() override;
    void OnFrame() override;

private:
    // A passage that has begun.
    struct CrossroadEnterData {
        engine::Handle<engine::SceneObject> trigger;
        engine::Handle<TrafficCrossing> crossing; // none at a driveway
        CrossroadSide enterSide = CrossroadSide::Bottom;
        std::optional<bool> enteredOnRed; // none without lights
        CrossroadRules::Blinkers blinkers;
        engine::Vector3 enterForward;
        bool isDriven =
            true; // or the game has set him down there, and only the blinkers go out after the turn
    };

    void HandlePartEntered(engine::Handle<Lotmark::Vehicle> part,
                           engine::Handle<engine::SceneObject> trigger);
    void HandlePartLeft(engine::Handle<Lotmark::Vehicle> part, engine::Handle<engine::SceneObject> trigger);
    bool Ignores(const engine::Handle<TrafficCrossing>& crossing) const;
    void EnterCrossroadTrigger(const engine::Handle<engine::SceneObject>& trigger);
    void ExitCrossroadTrigger(engine::Handle<engine::SceneObject> trigger, bool autoRemove);
    void Judge(const CrossroadEnterData& data, bool autoRemove);
    CrossroadRules::Blinkers Blinkers() const;
    void CancelBlinkers();

    void CheckTurning(float now);
    void CheckForCrossing(float now);
    void CheckForCrossingNoRaycast(float now);

    engine::Handle<Lotmark::CompoundVehicle> vehicle;
    engine::Handle<Lotmark::Car> car;
    engine::Ref<Nembrio::SmartProperty<float>> ElapsedTime;
    int crossroadLayerIndex = -1;

    // A trigger once for each collider that is in it.
    std::vector<engine::Handle<engine::SceneObject>> touched;
    std::vector<CrossroadEnterData> crossings; // the oldest first

    bool turning = false; // with a blinker on, outside of crossroads
    float startTurningTime = 0;
    engine::Vector3 startTurningForward;
    float lastCheckTime = 0;
};

} // namespace TrafficSystem::GPS
