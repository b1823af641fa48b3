/*
 * Runs a crossroad: steps its lights, queues the cars that arrive and lets them go by the rules of
 * RightOfWay. A car asks IsCrossroadFree, which enters it in the crossing or the waiting list of
 * its lane. ReleaseFirst later moves the head of a queue across, after a change of lights, when
 * somebody leaves, or to end a deadlock. Shared and local cars have a Way each and don't see one
 * another; pedestrians are kept in the local one. The lists and the car's OnCrossroad and
 * WaitingOnCrossroad flags must change together.
 */
#include "game/world/roads/TrafficCrossing.h"

#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/base/Random.h"
#include "engine/physics/BoxCollider.h"
#include "game/common/GameplayEvents.h"
#include "game/common/Moment.h"
#include "game/common/properties/SharedProperties.h"
#include "game/vehicles/PlayersCar.h"
#include "game/vehicles/entities/CompoundVehicle.h"
#include "game/world/roads/CrossroadSegment.h"
#include "game/world/roads/TrafficLineGroup.h"
#include "game/world/roads/TrafficPoint.h"
#include "game/world/roads/TrafficUtils.h"
#include "game/world/traffic/BaseTrafficBehaviour.h"

namespace TrafficSystem {

using namespace engine;

using Lotmark::GameplayEvents;
using Lotmark::PlayersCar;

DESCRIBE(PavementConnectionType) {
    c.VALUE(None).VALUE(Simple).VALUE(FourSide);
}

DESCRIBE(TrafficCrossing) {
    c.Base<Component>();
    c.FIELD(allwaysGreen).FIELD(connectionRange).FIELD(crossroadSegments);
    c.FIELD(leftSideIncomming).FIELD(rightSideIncomming).FIELD(topSideIncomming).FIELD(bottomSideIncomming);
    c.FIELD(leftSideOutgoing).FIELD(rightSideOutgoing).FIELD(topSideOutgoing).FIELD(bottomSideOutgoing);
    c.FIELD(GreenLightTime).FIELD(YellowLightTime).FIELD(AllRedLightTime).FIELD(_framesDelay);
    c.FIELD(checkForBlinkers).FIELD(skipWithCustom);
    c.FIELD(curvePointMultipler).FIELD(outgoingPoints);
    c.FIELD(pavementConnections).FIELD(pavementConnectionType);
}

namespace {

constexpr double deadlockSeconds = 2; // of an empty crossroad at which cars wait

// A crossing adds itself in OnCreated and takes itself out in OnDestroyed; Reconcile searches this
// list for a car.
std::vector<Handle<TrafficCrossing>> allCrossings;

bool Holds(const std::vector<RightOfWay::Entry>& list, const BaseTrafficBehaviour& car) {
    return std::ranges::any_of(list, [&](const RightOfWay::Entry& entry) { return entry.car.Get() == &car; });
}

bool HasLeft(const RightOfWay::Entity& entity) {
    // A car can still exist and yet be out of the traffic; then Initialized is false, and it
    // counts as gone.
    return !entity || !entity->Initialized;
}

// Who turns left goes before those who wait to come towards him, on yellow and once he has missed a green.
// Otherwise he would hold up his lane for as long as anybody comes.
bool MayTurnFirst(const RightOfWay& way, int line, CrossroadSide side, LightState light) {
    constexpr double patience = 25; // seconds
    const RightOfWay::Lane& lane = way.At(side).lanes[line];
    const RightOfWay::Entity car = lane.waiting.empty() ? nullptr : lane.waiting.front().car;
    // An empty crossing list means that only one car at a time gets this favour in a lane.
    if (!car || car->dir != Direction::Left || !lane.crossing.empty()) return false;
    const bool hasMissedGreen = GameTime() - lane.waiting.front().since > patience;
    // On yellow he may go at once; on green only after more than 25 seconds, so 26 will do and 10
    // won't; on red not at all.
    if (light != LightState::Yellow && (light != LightState::Green || !hasMissedGreen)) return false;
    // CanDrive can refuse without touching this field, and an old value would be misread below.
    car->WaitingFor = nullptr;
    if (way.CanDrive(*car, line, side)) return true;
    // Refused only because of somebody who himself still waits, he may go ahead of him.
    // AgainstLeft returned that car before it looked at the arm on the left, so that arm is tested
    // here.
    return car->WaitingFor && car->WaitingFor->WaitingOnCrossroad &&
           std::ranges::all_of(way.At(LeftOf(side)).lanes,
                               [](const RightOfWay::Lane& other) { return other.crossing.empty(); });
}

// Nobody comes, crosses or waits there, the player included.
bool IsUnused(const TrafficCrossing& crossing, CrossroadSide side) {
    constexpr float near = 60; // metres
    const Handle<Lotmark::CompoundVehicle> vehicle = PlayersCar::Vehicle();
    // Without a player's vehicle this stands in at exactly 60 metres, which passes the distance
    // test below.
    const Vector3 way = vehicle ? vehicle->Transform().Position() - crossing.Transform().Position()
                                : Vector3::Forward() * near;
    return std::ranges::all_of(
               crossing.Arm(side).lanes,
               [](const RightOfWay::Lane& lane) { return lane.waiting.empty() && lane.crossing.empty(); }) &&
           (way.Length() >= near || crossing.GetSide(way) != side);
}

// Those who wait need not wait for an empty street.
void EndUnusedGreen(TrafficCrossing& crossing) {
    constexpr float shortest = 5; // seconds of green
    const LightCycle cycle{crossing.GreenLightTime, crossing.YellowLightTime, crossing.AllRedLightTime};
    const double time = crossing.ElapsedTimeWithOffset();
    // Acts only in the first step of a cycle and after five seconds of it: with 20 seconds of
    // green and 16 left, 4 have passed, which is too few.
    if (cycle.StepAt(time) % LightCycle::phases != 0 || cycle.green - cycle.TimeLeftAt(time) < shortest)
        return;
    bool isWanted = false;
    for (CrossroadSide side : AllSides) {
        const bool isGreen = crossing.GetLightState(side) == LightState::Green;
        // One green arm in use is enough to keep the green for its full time.
        if (isGreen && !IsUnused(crossing, side)) return;
        isWanted |= !isGreen &&
                    std::ranges::any_of(crossing.Arm(side).lanes,
                                        [](const RightOfWay::Lane& lane) { return !lane.waiting.empty(); });
    }
    if (isWanted) crossing.ReduceRedLights();
}

// Whether a car on this lane, with this turn, came or comes from that one.
bool ComesFrom(const TrafficLineGroup& incoming, const TrafficLineGroup* current, Direction turn) {
    // Either the car is still on the incoming lane, or it has moved on to a group that follows it
    // by this turn.
    return &incoming == current ||
           std::ranges::any_of(incoming.nextGroups, [&](const Ref<GroupConnection>& next) {
               return next->group.Get() == current && next->direction == turn;
           });
}

} // namespace

const std::vector<Handle<TrafficCrossing>>& TrafficCrossing::Crossings() {
    return allCrossings;
}

void TrafficCrossing::OnCreated() {
    allCrossings.push_back(this);
    // At least one, because OnPhysicsStep divides by it.
    _framesDelay = std::max(_framesDelay, 1);
    // A random offset sets the crossings out of step with each other; firstOffset keeps it for a
    // new try at a mission.
    _timeOffset = firstOffset = Random::Shared().Range(0, 5);
    _framesCount = Random::Shared().Range(0, _framesDelay);
    if (Handle<BoxCollider> box = Get<BoxCollider>())
        allwaysGreen ? box->SetSize(box->Size() * 0.75f) : box->SetEnabled(false);
    // Must come before the next two calls, because it can set allwaysGreen, which both of them
    // read.
    CheckLights();
    EnableLights(!allwaysGreen);
    BuildLanes();
    GameplayEvents::VehicleLoaded.Add(this, &TrafficCrossing::Clear);
    GameplayEvents::LevelLoaded.Add(this, &TrafficCrossing::BeginAnewWithMission);
}

// Each try at a mission meets the same lights.
void TrafficCrossing::BeginAnewWithMission() {
    // ReduceRedLights has moved the offset during play, so it goes back to its first value.
    if (!Lotmark::Moment::isOpenWorld) _timeOffset = firstOffset;
}

void TrafficCrossing::OnDestroyed() {
    std::erase(allCrossings, Handle<TrafficCrossing>(this));
    GameplayEvents::VehicleLoaded.Remove(this, &TrafficCrossing::Clear);
}

// The stepping of the lights indexes four segments without a check. Anything less, or times that
// make no cycle, turns the crossing into one without lights, for which UpdateCrossing isn't
// called.
void TrafficCrossing::CheckLights() {
    std::erase_if(crossroadSegments, [](const Handle<CrossroadSegment>& segment) { return !segment; });
    bool hasTimes = GreenLightTime > 0 && YellowLightTime >= 0 && AllRedLightTime >= 0;
    if (allwaysGreen || (crossroadSegments.size() == 4 && hasTimes)) return;
    LogWarning(Object().Path() + " needs four segments and a time of green. Its lights stay off.");
    allwaysGreen = true;
}

void TrafficCrossing::BuildLanes() {
    for (Groups* groups :
         {&leftSideIncomming, &rightSideIncomming, &topSideIncomming, &bottomSideIncomming}) {
        std::erase_if(*groups, [](const Handle<TrafficLineGroup>& group) { return !group; });
        // Sorted by groupType, so places rise from the kerb outwards. The lanes below are built in
        // this same order, and a group's index therefore serves as `line` elsewhere; changing the
        // groups later would break that match.
        std::ranges::stable_sort(*groups, {},
                                 [](const Handle<TrafficLineGroup>& group) { return group->groupType; });
    }
    constexpr std::size_t room = 16; // so that nobody's arrival allocates
    for (Way& way : ways) {
        // Where there are no lights, those who wait on the right come first too.
        way.givesWayToTheRight = allwaysGreen;
        for (CrossroadSide side : AllSides) {
            way.At(side).pedestrians.reserve(room);
            for (const Handle<TrafficLineGroup>& group : IncomingGroups(side)) {
                RightOfWay::Lane& lane = way.At(side).lanes.emplace_back();
                lane.number = group->groupType;
                lane.waiting.reserve(room);
                lane.crossing.reserve(room);
            }
        }
    }
}

int TrafficCrossing::KindOf(const BaseTrafficBehaviour& car) {
    return car.isShared ? shared : local;
}

bool TrafficCrossing::CanDrive(BaseTrafficBehaviour& car, int line, CrossroadSide side) const {
    return ways[KindOf(car)].CanDrive(car, line, side);
}

const TrafficCrossing::Groups& TrafficCrossing::IncomingGroups(CrossroadSide side) const {
    // Side 0 is the bottom, 1 the right, 2 the top and 3 the left. OutgoingGroups must keep the
    // same order.
    return *std::array{&bottomSideIncomming, &rightSideIncomming, &topSideIncomming,
                       &leftSideIncomming}[int(side) & 3];
}

const TrafficCrossing::Groups& TrafficCrossing::OutgoingGroups(CrossroadSide side) const {
    return *std::array{&bottomSideOutgoing, &rightSideOutgoing, &topSideOutgoing,
                       &leftSideOutgoing}[int(side) & 3];
}

CrossroadSide TrafficCrossing::GetSide(const Vector3& direction) const {
    return TrafficUtils::GetSide(Transform(), direction);
}

bool TrafficCrossing::IsCrossroadFarFromPlayer() const {
    // About 77 metres. Without a player's vehicle the crossroad doesn't count as far.
    constexpr float far = 6000; // square metres
    if (!PlayersCar::Vehicle()) return false;
    Vector3 gap = PlayersCar::Vehicle()->Transform().Position() - Transform().Position();
    return Dot(gap, gap) > far;
}

LightState TrafficCrossing::GetLightState(CrossroadSide side) const {
    // Without lights each arm is green, and only the right of way decides.
    if (allwaysGreen || std::size_t(side) >= crossroadSegments.size()) return LightState::Green;
    return crossroadSegments[std::size_t(side)]->lightState;
}

double TrafficCrossing::ElapsedTimeWithOffset() const {
    // The room's clock is taken as it is, without the offset, so ReduceRedLights can't shift it.
    if (roomClock) return roomClock();
    if (!elapsedTime) elapsedTime = Lotmark::SharedProperties::ElapsedTime();
    return elapsedTime->Value() + _timeOffset;
}

void TrafficCrossing::ReduceRedLights() {
    // Jumps just past the end of the present step: with 8 seconds left the offset grows by 8.5,
    // and the next update finds the following step.
    if (shownStep) _timeOffset += Cycle().TimeLeftAt(ElapsedTimeWithOffset()) + 0.5;
}

void TrafficCrossing::EnableLights(bool enable) {
    for (const Handle<CrossroadSegment>& segment : crossroadSegments)
        segment->SetTrafficLightsEnabled(enable);
}

void TrafficCrossing::OnFrame() {
    if (!allwaysGreen && (roomClock || Lotmark::Moment::isGameplay)) UpdateCrossing();
}

void TrafficCrossing::UpdateCrossing() {
    std::int64_t step = Cycle().StepAt(ElapsedTimeWithOffset());
    if (step == shownStep) return;
    // The zebras change only at certain steps, so after a jump of the clock they hear of a whole cycle.
    std::int64_t first = shownStep == step - 1 ? step : step - LightCycle::phases;
    // From step 7 to step 8 only 8 is shown; any other change, the first update included, replays
    // the steps from step - phases up to step.
    for (std::int64_t passed = first; passed <= step; ++passed) ShowStep(passed);
    shownStep = step;
    // Comes after the segments have their new state, because the release reads the lights from
    // them.
    ReleaseGreenArms();
}

void TrafficCrossing::ShowStep(std::int64_t step) {
    for (CrossroadSide side : AllSides)
        crossroadSegments[int(side)]->SetLightState(LightCycle::StateAt(step, side),
                                                    LightCycle::StateAt(step, RightOf(side)));
}

// Asking has an effect: the car is entered as crossing or as waiting according to the answer. One
// who is put in the queue hears later through NotifyIsGreenLight.
bool TrafficCrossing::IsCrossroadFree(const TrafficLineGroup& group, BaseTrafficBehaviour& car) {
    CrossroadSide side = group.incomingSide;
    const Groups& incoming = IncomingGroups(side);
    int line = int(std::ranges::find(incoming, &group, &Handle<TrafficLineGroup>::Get) - incoming.begin());
    // A group that doesn't lead into this arm gets a no, and the car joins no queue.
    if (line == std::ssize(incoming)) return false;
    const RightOfWay::Lane& lane = ways[KindOf(car)].At(side).lanes[line];
    if (car.OnCrossroad && Holds(lane.crossing, car)) return true;
    bool isFree =
        GetLightState(side) == LightState::Green && lane.waiting.empty() && CanDrive(car, line, side);
    isFree ? AddCarToCrossRoad(car, line, side) : AddCarToQueue(car, line, side);
    return isFree;
}

void TrafficCrossing::AddCarToQueue(BaseTrafficBehaviour& car, int line, CrossroadSide side) {
    RightOfWay::Lane& lane = ways[KindOf(car)].At(side).lanes.at(line);
    // A car that asks again keeps its place and its first time, which the patience and deadlock
    // tests measure from.
    if (Holds(lane.crossing, car) || Holds(lane.waiting, car)) return;
    lane.waiting.push_back({&car, GameTime()});
    car.WaitingOnCrossroad = isInUse = true;
    car.OnCrossroad = false;
}

void TrafficCrossing::AddCarToCrossRoad(BaseTrafficBehaviour& car, int line, CrossroadSide side) {
    Way& way = ways[KindOf(car)];
    RightOfWay::Lane& lane = way.At(side).lanes.at(line);
    // Puts off the next deadlock test, which counts from the last moment somebody crossed.
    way.lastCrossed = GameTime();
    if (!Holds(lane.crossing, car)) lane.crossing.push_back({&car, way.lastCrossed});
    car.WaitingOnCrossroad = false;
    car.OnCrossroad = isInUse = true;
}

bool TrafficCrossing::IsCarOnThisCrossroad(BaseTrafficBehaviour& car) const {
    auto holdsIt = [&](const RightOfWay::Lane& lane) { return Holds(lane.crossing, car); };
    // The flag alone doesn't tell which crossroad the car is on, so the lists are searched too.
    return car.OnCrossroad && std::ranges::any_of(ways[KindOf(car)].arms, [&](const auto& arm) {
               return std::ranges::any_of(arm.lanes, holdsIt);
           });
}

void TrafficCrossing::RemoveCarFromCrossRoad(BaseTrafficBehaviour& car) {
    if (!car.OnCrossroad || !Remove(car, &RightOfWay::Lane::crossing)) return;
    car.OnCrossroad = false;
    // Whoever waited for this car may be able to go now.
    ReleaseGreenArms();
}

void TrafficCrossing::RemoveCarFromWaiting(BaseTrafficBehaviour& car) {
    if (car.WaitingOnCrossroad && Remove(car, &RightOfWay::Lane::waiting)) car.WaitingOnCrossroad = false;
}

// `list` picks the waiting or the crossing list. The search covers each arm in the car's own Way,
// so the caller needs to know neither side nor line.
bool TrafficCrossing::Remove(BaseTrafficBehaviour& car,
                             std::vector<RightOfWay::Entry> RightOfWay::Lane::*list) {
    std::size_t removed = 0;
    for (RightOfWay::Arm& arm : ways[KindOf(car)].arms) {
        for (RightOfWay::Lane& lane : arm.lanes)
            removed += std::erase_if(lane.*list,
                                     [&](const RightOfWay::Entry& entry) { return entry.car.Get() == &car; });
    }
    return removed > 0;
}

// A released car may change any list, so each round looks anew.
void TrafficCrossing::NotifyWaitingCars(Way& way, CrossroadSide side) {
    for (int line = int(way.At(side).lanes.size()) - 1; line >= 0; --line) {
        const std::vector<RightOfWay::Entry>& waiting = way.At(side).lanes[line].waiting;
        // Ends because each release shortens the queue. The light and the right of way are asked
        // again for the next car, since the one just released may now be in its way.
        while (!waiting.empty() && waiting.front().car && GetLightState(side) == LightState::Green &&
               CanDrive(*waiting.front().car, line, side))
            ReleaseFirst(way, line, side);
    }
}

void TrafficCrossing::NotifyWaitingCarsGoRight(Way& way, CrossroadSide side) {
    for (int line = int(way.At(side).lanes.size()) - 1; line >= 0; --line) {
        const std::vector<RightOfWay::Entry>& waiting = way.At(side).lanes[line].waiting;
        RightOfWay::Entity first = waiting.empty() ? nullptr : waiting.front().car;
        bool turnsOnRed = first && first->dir == Direction::Right && GetLightState(side) == LightState::Red;
        // One car from each lane in a call, unlike on green, where a queue may empty at once.
        if (turnsOnRed && CanDrive(*first, line, side)) ReleaseFirst(way, line, side);
    }
}

// The caller must have checked that the queue has a first car and that it still exists. The car is
// told last, when the lists and its flags already agree, because it may call back into this
// crossing.
void TrafficCrossing::ReleaseFirst(Way& way, int line, CrossroadSide side) {
    std::vector<RightOfWay::Entry>& waiting = way.At(side).lanes[line].waiting;
    RightOfWay::Entity car = waiting.front().car;
    waiting.erase(waiting.begin());
    AddCarToCrossRoad(*car, line, side);
    car->NotifyIsGreenLight();
}

void TrafficCrossing::ReleaseGreenArms() {
    for (Way& way : ways) {
        for (CrossroadSide side : AllSides) {
            // Left turns get their chance before the ordinary release; after it, oncoming cars
            // would be on the crossroad and block them.
            for (int line = 0; !allwaysGreen && line < std::ssize(way.At(side).lanes); ++line) {
                if (MayTurnFirst(way, line, side, GetLightState(side))) ReleaseFirst(way, line, side);
            }
        }
        for (CrossroadSide side : AllSides) NotifyWaitingCars(way, side);
    }
}

void TrafficCrossing::Clear() {
    DropThoseWhoLeft();
    ReleaseGreenArms();
}

// Rebuilds the lists from what the car itself says: its flags, its last crossing and its route.
// The car must have a routeWrapper.
void TrafficCrossing::Reconcile(BaseTrafficBehaviour& car) {
    for (const Handle<TrafficCrossing>& crossing : allCrossings) {
        // A crossing not in use holds nobody: adding sets the flag, and it is cleared only when
        // the lists are found empty.
        if (!crossing->isInUse) continue;
        crossing->Remove(car, &RightOfWay::Lane::waiting);
        crossing->Remove(car, &RightOfWay::Lane::crossing);
    }
    // Both flags are cleared before the search, so a car for which no lane fits ends up neither
    // crossing nor waiting. AddCarToCrossRoad or AddCarToQueue sets the right one again.
    bool crosses = std::exchange(car.OnCrossroad, false),
         waits = std::exchange(car.WaitingOnCrossroad, false);
    Handle<TrafficCrossing> crossing = car.routeWrapper->LastCrossing;
    if (!crossing || (!crosses && !waits)) return;
    for (CrossroadSide side : AllSides) {
        const Groups& incoming = crossing->IncomingGroups(side);
        for (int line = 0; line < std::ssize(incoming); ++line) {
            if (!ComesFrom(*incoming[line], car.routeWrapper->GetCurrentGroup().Get(), car.dir)) continue;
            // The first lane that fits ends the search, and crossing comes before waiting if both
            // flags were set.
            return crosses ? crossing->AddCarToCrossRoad(car, line, side)
                           : crossing->AddCarToQueue(car, line, side);
        }
    }
}

void TrafficCrossing::AddPedestrianToCrossing(BaseTrafficBehaviour& pedestrian, CrossroadSide side) {
    ways[local].At(side).pedestrians.push_back(&pedestrian);
    isInUse = true;
}

void TrafficCrossing::RemovePedestrianFromCrossing(BaseTrafficBehaviour& pedestrian) {
    for (RightOfWay::Arm& arm : ways[local].arms) {
        // Stops at the first arm that held him, and lets the cars go that he kept waiting.
        if (std::erase(arm.pedestrians, RightOfWay::Entity(&pedestrian)) > 0) return ReleaseGreenArms();
    }
}

void TrafficCrossing::OnPhysicsStep() {
    // An idle crossing does no work here until somebody is added.
    if (!isInUse) return;
    if (DropThoseWhoLeft()) ReleaseGreenArms();
    for (Way& way : ways) {
        // Refreshed while somebody crosses, so the difference below measures how long the
        // crossroad has stood empty.
        if (way.IsAnybodyCrossing()) way.lastCrossed = GameTime();
        if (GameTime() - way.lastCrossed >= deadlockSeconds) BreakDeadlock(way);
    }
    // With a delay of 10, each tenth step looks for right turns on red; the random start of the
    // counter spreads this over the crossings.
    if (allowsGoRightOnRed && ++_framesCount % _framesDelay == 0) LetTurnRightOnRed();
    // Green is cut short only on the level's own clock, since the offset has no hold on roomClock,
    // and not during a rewind.
    const bool followsLevel = !roomClock && Lotmark::Moment::isGameplay && !Lotmark::Moment::isRewinding;
    if (!allwaysGreen && followsLevel) EndUnusedGreen(*this);
}

// Answers whether there were any.
bool TrafficCrossing::DropThoseWhoLeft() {
    std::size_t dropped = 0, kept = 0;
    auto drop = [&](std::vector<RightOfWay::Entry>& list) {
        dropped += std::erase_if(list, [](const RightOfWay::Entry& entry) {
            // A car that still exists must not keep flags for a list it is no longer in.
            if (entry.car && HasLeft(entry.car))
                entry.car->OnCrossroad = entry.car->WaitingOnCrossroad = false;
            return HasLeft(entry.car);
        });
        kept += list.size();
    };
    for (Way& way : ways) {
        for (RightOfWay::Arm& arm : way.arms) {
            dropped += std::erase_if(arm.pedestrians, HasLeft);
            kept += arm.pedestrians.size();
            for (RightOfWay::Lane& lane : arm.lanes) drop(lane.waiting), drop(lane.crossing);
        }
    }
    // Counted from what is left in the lists, pedestrians included; false lets the physics step
    // rest.
    isInUse = kept > 0;
    return dropped > 0;
}

// Each gives way to another, so the one who has waited longest goes.
void TrafficCrossing::BreakDeadlock(Way& way) {
    std::optional<std::tuple<double, int, CrossroadSide>> longest;
    for (CrossroadSide side : AllSides) {
        // Cars at a red light are not stuck but waiting their turn.
        if (GetLightState(side) != LightState::Green) continue;
        for (int line = 0; line < std::ssize(way.At(side).lanes); ++line) {
            const std::vector<RightOfWay::Entry>& waiting = way.At(side).lanes[line].waiting;
            if (waiting.empty() || !waiting.front().car ||
                way.IsPedestrianInTheWay(waiting.front().car->dir, side))
                continue;
            // Tuples compare by time first: one who came at 10.0 goes before one from 12.5. On
            // equal times the lower line wins, then the lower side.
            std::tuple candidate{waiting.front().since, line, side};
            if (!longest || candidate < *longest) longest = candidate;
        }
    }
    if (!longest) return;
    // CanDrive isn't asked, as it would refuse again; only pedestrians were respected above. This
    // release also restarts the two seconds, and others may follow if the rules now allow it.
    ReleaseFirst(way, std::get<int>(*longest), std::get<CrossroadSide>(*longest));
    ReleaseGreenArms();
}

void TrafficCrossing::LetTurnRightOnRed() {
    if (!shownStep || Lotmark::SharedProperties::InvertCamera()->Value()) return;
    // Rounds down to the first step of the present cycle.
    std::int64_t greenStep = *shownStep - *shownStep % LightCycle::phases;
    for (CrossroadSide side : AllSides) {
        // Only arms that are red in that first step may turn on red; NotifyWaitingCarsGoRight then
        // tests that they are red now.
        if (LightCycle::StateAt(greenStep, side) != LightState::Red) continue;
        for (Way& way : ways) NotifyWaitingCarsGoRight(way, side);
    }
}

} // namespace TrafficSystem
