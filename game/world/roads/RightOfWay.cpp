/*
 * Decides whether a car may enter a crossroad and, if another car holds it up, which one. CanDrive
 * rules out pedestrians and a taken target lane first, then asks the one Against function that
 * fits the car's turn. Those functions go through the arms in a fixed order and return the first
 * car in conflict, which CanDrive notes in WaitingFor. They read the lists of waiting and crossing
 * cars but don't change them; whoever owns the lists must move the car after a yes.
 */
#include "game/world/roads/RightOfWay.h"

#include "game/world/traffic/BaseTrafficBehaviour.h"

#include <algorithm>

namespace TrafficSystem {

using namespace engine;

namespace {

constexpr Direction left = Direction::Left, right = Direction::Right, straight = Direction::Straight;

} // namespace

// `line` is an index into the lanes of that arm. at() throws if it is out of range, and the
// Against functions rely on that check when they index without one.
bool RightOfWay::CanDrive(BaseTrafficBehaviour& car, int line, CrossroadSide side) const {
    if (!At(side).pedestrians.empty()) return false;
    const Lane& own = At(side).lanes.at(line);
    // A car that is already crossing from this lane keeps its permission whatever the other cars
    // do; only a pedestrian on its own arm comes before this.
    if (car.OnCrossroad && std::ranges::count(own.crossing, Entity(&car), &Entry::car) > 0) return true;
    // This refusal and the first one return before WaitingFor is cleared, so a caller who wants to
    // read it afterwards must clear it beforehand.
    if (IsTargetTaken(car, own)) return false;
    car.WaitingFor = nullptr;
    if (IsPedestrianInTheWay(car.dir, side)) return false;
    if (car.dir == left) car.WaitingFor = AgainstLeft(line, side);
    if (car.dir == right) car.WaitingFor = AgainstRight(line, side);
    if (car.dir == straight) car.WaitingFor = AgainstStraight(line, side);
    return !car.WaitingFor;
}

bool RightOfWay::IsPedestrianInTheWay(Direction turn, CrossroadSide side) const {
    // A turn ends in a neighbouring arm, so those who walk there count as well: from side s, a
    // left turn also looks at LeftOf(s).
    CrossroadSide turnedInto = turn == left ? LeftOf(side) : turn == right ? RightOf(side) : side;
    return !At(side).pedestrians.empty() || !At(turnedInto).pedestrians.empty();
}

bool RightOfWay::DoesAnybodyLeaveBy(CrossroadSide side) const {
    auto going = [](Direction wanted) { return [=](int, Direction turn) { return turn == wanted; }; };
    // Three movements end in the same arm: straight on from opposite, a right turn from its left
    // and a left turn from its right.
    return Crossing(Opposite(side), going(straight)) || Crossing(LeftOf(side), going(right)) ||
           Crossing(RightOf(side), going(left));
}

bool RightOfWay::IsAnybodyCrossing() const {
    return std::ranges::any_of(arms, [](const Arm& arm) {
        return std::ranges::any_of(arm.lanes, [](const Lane& lane) { return !lane.crossing.empty(); });
    });
}

template <class Test>
RightOfWay::Entity RightOfWay::Crossing(CrossroadSide side, const Test& conflicts) const {
    const std::vector<Lane>& lanes = At(side).lanes;
    for (int place = 0; place < std::ssize(lanes); ++place) {
        for (const Entry& entry : lanes[place].crossing) {
            // A handle may have gone null since the car was entered, so it is tested before its
            // turn is read.
            if (entry.car && conflicts(place, entry.car->dir)) return entry.car;
        }
    }
    return nullptr;
}

RightOfWay::Entity RightOfWay::FromTheRight(CrossroadSide side) const {
    if (Entity other = Crossing(RightOf(side), [](int, Direction) { return true; })) return other;
    // Cars that only wait on the right matter just where this flag is set; those already on the
    // crossroad have been dealt with above, whatever their turn.
    if (!givesWayToTheRight) return nullptr;
    for (const Lane& lane : At(RightOf(side)).lanes) {
        Entity first = lane.waiting.empty() ? nullptr : lane.waiting.front().car;
        // Only the first of each lane can move. One who means to turn left is not waited for while
        // he stands, but he is once he crosses.
        if (first && first->dir != left) return first;
    }
    return nullptr;
}

RightOfWay::Entity RightOfWay::AgainstLeft(int line, CrossroadSide side) const {
    int own = At(side).lanes[line].number;
    if (Entity other = FromTheRight(side)) return other;
    auto oncoming = [=](int place, Direction turn) {
        return turn == straight || turn == left || (turn == right && place >= line);
    };
    if (Entity other = Crossing(Opposite(side), oncoming)) return other;
    // These are still waiting, yet they come before a left turn. The arm on the left is looked at
    // only after them, so an answer from here says nothing about that arm.
    for (const Lane& lane : At(Opposite(side)).lanes) { // those behind the first can't come
        Entity first = lane.waiting.empty() ? nullptr : lane.waiting.front().car;
        if (first && (first->dir == straight || first->dir == right)) return first;
    }
    if (Entity other =
            Crossing(LeftOf(side), [](int, Direction turn) { return turn == straight || turn == left; }))
        return other;
    return Crossing(side, [=](int place, Direction turn) {
        // Places count from the kerb. For own 1, a left turn from place 0 or a car going straight
        // from place 2 would cut across this path.
        return (place < own && turn == left) || (place > own && (turn == right || turn == straight));
    });
}

// Only cars already crossing hold back a right turn; the arm on the right and those who wait are
// not asked.
RightOfWay::Entity RightOfWay::AgainstRight(int line, CrossroadSide side) const {
    int own = At(side).lanes[line].number;
    if (Entity other =
            Crossing(side, [=](int place, Direction turn) { return place < own && turn == straight; }))
        return other;
    if (Entity other =
            Crossing(Opposite(side), [=](int place, Direction turn) { return place <= own && turn == left; }))
        return other;
    if (Entity other = Crossing(LeftOf(side),
                                [=](int place, Direction turn) { return place <= line && turn == straight; }))
        return other;
    return Crossing(side, [=](int place, Direction turn) {
        return (place < own && turn == left) || (place > own && turn == right);
    });
}

RightOfWay::Entity RightOfWay::AgainstStraight(int line, CrossroadSide side) const {
    int own = At(side).lanes[line].number;
    if (Entity other = FromTheRight(side)) return other;
    // Oncoming cars that go straight or turn right don't cross this path, so only left turns
    // count.
    if (Entity other = Crossing(Opposite(side), [](int, Direction turn) { return turn == left; }))
        return other;
    if (Entity other =
            Crossing(LeftOf(side), [](int, Direction turn) { return turn == straight || turn == left; }))
        return other;
    return Crossing(side, [=](int place, Direction turn) {
        return (place < own && turn == left) || (place > own && turn == right);
    });
}

// Somebody from another lane is on his way into the lane that this car wants.
bool RightOfWay::IsTargetTaken(const BaseTrafficBehaviour& car, const Lane& own) const {
    // Without a route or a next group the target stays null, and the loop below then finds nothing
    // taken.
    Handle<TrafficLineGroup> target = car.routeWrapper ? car.routeWrapper->GetNextGroup() : nullptr;
    auto takesIt = [&](const Entry& entry) {
        return entry.car && entry.car->routeWrapper && entry.car->routeWrapper->GetCurrentGroup() == target;
    };
    for (const Arm& arm : arms) {
        for (const Lane& lane : arm.lanes) {
            // The car's own lane is left out, so that cars of one queue can follow each other into
            // the same target.
            if (target && &lane != &own && std::ranges::any_of(lane.crossing, takesIt)) return true;
        }
    }
    return false;
}

} // namespace TrafficSystem
