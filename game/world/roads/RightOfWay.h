#pragma once

#include "engine/base/Handle.h"
#include "game/world/roads/LaneKinds.h"

#include <array>
#include <vector>

namespace TrafficSystem {

class BaseTrafficBehaviour;

// Who waits at a crossroad and who is on it, and the rules by which one gives way to another.
class RightOfWay {
public:
    using Entity = engine::Handle<BaseTrafficBehaviour>;

    struct Entry {
        Entity car;
        double since = 0; // game time
    };
    struct Lane {
        int number = 0; // 0 at the kerb
        std::vector<Entry> waiting;
        std::vector<Entry> crossing;
    };
    struct Arm {
        std::vector<Lane> lanes; // those that come in
        std::vector<Entity> pedestrians;
    };

    std::array<Arm, 4> arms;
    bool givesWayToTheRight = false; // also to those who only wait there

    Arm& At(CrossroadSide side) { return arms[int(side) & 3]; }
    const Arm& At(CrossroadSide side) const { return arms[int(side) & 3]; }

    // Whatever the lights say. Notes in the car for whom it must wait.
    bool CanDrive(BaseTrafficBehaviour& car, int line, CrossroadSide side) const;
    bool IsPedestrianInTheWay(Direction turn, CrossroadSide side) const;
    bool DoesAnybodyLeaveBy(CrossroadSide side) const;
    bool IsAnybodyCrossing() const;

private:
    // The first on the crossroad from that arm for whom `conflicts(its lane's place, its turn)` holds.
    template <class Test>
    Entity Crossing(CrossroadSide side, const Test& conflicts) const;
    Entity FromTheRight(CrossroadSide side) const;
    Entity AgainstLeft(int line, CrossroadSide side) const;
    Entity AgainstRight(int line, CrossroadSide side) const;
    Entity AgainstStraight(int line, CrossroadSide side) const;
    bool IsTargetTaken(const BaseTrafficBehaviour& car, const Lane& own) const;
};

} // namespace TrafficSystem
