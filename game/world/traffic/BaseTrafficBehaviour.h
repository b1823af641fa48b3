#pragma once

#include "engine/scene/Transform.h"
#include "game/world/traffic/IRouteWrapper.h"

namespace TrafficSystem {

// A car or person on the lanes, as managers and crossroads know it.
class BaseTrafficBehaviour : public engine::Component {
    DESCRIBED(BaseTrafficBehaviour)

public:
    float frontStopOffset = 7; // metres that it keeps from an obstacle or the road's end
    int variant = 0;           // the pool to which it belongs
    bool isShared = false;     // it belongs to a room, and so to no level

    engine::Ref<IRouteWrapper> routeWrapper; // its manager gives it one
    bool Initialized = false;    // it takes part in the traffic; crossroads forget one that does not
    bool TriggeredStart = false; // it stands until it is Triggered
    bool Triggered = false;
    bool Braking = false;            // for the last point that it knows
    Direction dir = Direction::Left; // its turn at the next crossroad
    Direction OverrideTurnDirection = Direction::None;

    // Written by the crossroad.
    bool WaitingOnCrossroad = false;
    bool OnCrossroad = false;
    engine::Handle<BaseTrafficBehaviour> WaitingFor;

    engine::Event<BaseTrafficBehaviour&, const engine::Ref<TrafficRoute>&, const engine::Ref<SpawnPoint>&>
        onPathEnd;

    virtual void Init(bool triggered); // after its follower's InitRoute
    virtual void DisableBehaviour();
    // Chooses the way on, and sets `dir`.
    virtual void GetCrossRoadDirection(const IRouteWrapper::Connections&) {}
    virtual void NotifyIsGreenLight() {} // the crossroad lets it go

    int EntityType() const { return variant; }
    engine::Vector3 Position() const { return Transform().Position(); }
    void NoticeRoadEnd();
    // Its casts fall on a frame of their own among so many.
    void SetRaycastInterval(int frequency);

    void OnDestroyed() override;

protected:
    int framesCount = 0;
    int framesPerRaycast = 10;
};

} // namespace TrafficSystem
