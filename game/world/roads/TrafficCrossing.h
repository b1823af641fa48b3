#pragma once

#include "engine/base/Vector2.h"
#include "engine/scene/Component.h"
#include "framework/core/properties/SmartProperty.h"
#include "game/world/roads/LightCycle.h"
#include "game/world/roads/RightOfWay.h"

namespace TrafficSystem {

class CrossroadSegment;
class TrafficLineGroup;
class TrafficPoint;

enum class PavementConnectionType { None, Simple, FourSide };

// A crossroad: the lanes that meet there, its lights, and the admission of those who want to cross it. A car
// that must wait is released later through its NotifyIsGreenLight, which may come inside any call here.
class TrafficCrossing : public engine::Component {
    DESCRIBED(TrafficCrossing)

public:
    using Groups = std::vector<engine::Handle<TrafficLineGroup>>;

    static const std::vector<engine::Handle<TrafficCrossing>>& Crossings(); // the oldest first
    // Seconds. While there is one, all lights follow it alone.
    inline static engine::Delegate<double()> roomClock;
    inline static bool allowsGoRightOnRed = false; // the manager of the road traffic says

    bool allwaysGreen = false;               // it has no lights
    engine::Vector2 connectionRange{10, 10}; // its footprint along its x and z, metres
    Groups leftSideIncomming, rightSideIncomming, topSideIncomming, bottomSideIncomming;
    Groups leftSideOutgoing, rightSideOutgoing, topSideOutgoing, bottomSideOutgoing;

    std::vector<engine::Handle<CrossroadSegment>> crossroadSegments; // in the order of CrossroadSide
    float GreenLightTime = 10;                                       // seconds
    float YellowLightTime = 2;
    float AllRedLightTime = 2;
    int _framesDelay = 3; // physics steps between two looks at who may turn right on red

    // For the rules by which the player is judged.
    bool checkForBlinkers = true;
    bool skipWithCustom = false;

    // For tools that make crossroads.
    float curvePointMultipler = 1;
    std::vector<engine::Handle<TrafficPoint>> outgoingPoints;
    std::array<engine::Handle<TrafficLineGroup>, 4> pavementConnections;
    PavementConnectionType pavementConnectionType = PavementConnectionType::None;

    const Groups& IncomingGroups(CrossroadSide side) const; // from the kerb inwards
    const Groups& OutgoingGroups(CrossroadSide side) const;
    CrossroadSide GetSide(const engine::Vector3& direction) const; // the arm at which it points
    bool IsCrossroadFarFromPlayer() const;

    // Lights
    LightState GetLightState(CrossroadSide side) const;
    double ElapsedTimeWithOffset() const; // the clock of its lights, seconds
    void ReduceRedLights();               // ends the phase; not in a room
    void EnableLights(bool enable);
    void UpdateCrossing();

    // Cars
    bool IsCrossroadFree(const TrafficLineGroup& group, BaseTrafficBehaviour& car); // admits or queues it
    bool CanDrive(BaseTrafficBehaviour& car, int line, CrossroadSide side) const;
    void AddCarToQueue(BaseTrafficBehaviour& car, int line, CrossroadSide side);
    void AddCarToCrossRoad(BaseTrafficBehaviour& car, int line, CrossroadSide side);
    bool IsCarOnThisCrossroad(BaseTrafficBehaviour& car) const;
    void RemoveCarFromCrossRoad(BaseTrafficBehaviour& car);
    void RemoveCarFromWaiting(BaseTrafficBehaviour& car);
    void Clear(); // forgets those who have left the traffic
    // Who waits there and who crosses from there.
    const RightOfWay::Arm& Arm(CrossroadSide side) const { return ways[local].At(side); }
    // After a car's flags and follower were set from outside: the lists of all crossroads agree with them
    // again.
    static void Reconcile(BaseTrafficBehaviour& car);

    // People
    bool IsCrossroadFreeForPedestrian(CrossroadSide side) const {
        return !ways[local].DoesAnybodyLeaveBy(side);
    }
    bool IsPedestrianOnCrossingSide(CrossroadSide side) const { return !Arm(side).pedestrians.empty(); }
    void AddPedestrianToCrossing(BaseTrafficBehaviour& pedestrian, CrossroadSide side);
    void RemovePedestrianFromCrossing(BaseTrafficBehaviour& pedestrian);

    void OnCreated() override;
    void OnFrame() override;
    void OnPhysicsStep() override;
    void OnDestroyed() override;

private:
    // A room's cars and those of this player's mission pass through each other, so neither waits for the
    // other.
    enum { local, shared };
    struct Way : RightOfWay {
        double lastCrossed = 0; // game time at which somebody was last on it
    };

    static int KindOf(const BaseTrafficBehaviour& car);
    LightCycle Cycle() const { return {GreenLightTime, YellowLightTime, AllRedLightTime}; }
    void CheckLights();
    void BeginAnewWithMission();
    void BuildLanes();
    void ShowStep(std::int64_t step);
    bool Remove(BaseTrafficBehaviour& car, std::vector<RightOfWay::Entry> RightOfWay::Lane::*list);
    void NotifyWaitingCars(Way& way, CrossroadSide side);
    void NotifyWaitingCarsGoRight(Way& way, CrossroadSide side);
    void ReleaseFirst(Way& way, int line, CrossroadSide side);
    void ReleaseGreenArms();
    bool DropThoseWhoLeft();
    void BreakDeadlock(Way& way);
    void LetTurnRightOnRed();

    std::array<Way, 2> ways;
    bool isInUse = false;   // somebody may be in its lists
    double _timeOffset = 0; // seconds by which its lights are ahead, outside of rooms
    double firstOffset = 0; // the same, as it was drawn
    int _framesCount = 0;
    std::optional<std::int64_t> shownStep;
    mutable engine::Ref<Nembrio::SmartProperty<float>> elapsedTime;
};

} // namespace TrafficSystem
