/*
 * Keeps a room's traffic cars circulating. Cars without a place wait in a queue, and one endless
 * routine takes them from its front: it either places a car on a lane here or offers it to the
 * player who owns the fewest. A placement gathers points near a player's car, drops those too
 * close to other cars or on crowded lanes, sets up the route and only then activates the car. A
 * car that finds no place goes to the back of the queue. Room events put idle cars back into it,
 * and a car's activity doubles as its on-road state throughout.
 */
#include "game/multiplayer/world/MultiplayerTrafficManager.h"

#include "engine/online/RoomClient.h"
#include "engine/physics/RigidBody.h"
#include "engine/scene/Scene.h"
#include "game/common/util/MultiplayerMessageType.h"
#include "game/multiplayer/cars/MultiplayerCarController.h"
#include "game/multiplayer/cars/RoomCars.h"
#include "game/multiplayer/session/MultiplayerModule.h"
#include "game/multiplayer/session/RoomMessages.h"
#include "game/multiplayer/world/MultiplayerTrafficCarController.h"
#include "game/world/roads/TrafficRouteContainer.h"
#include "game/world/roads/TrafficUtils.h"
#include "game/world/traffic/RouteWrapperTraffic_v2.h"
#include "game/world/traffic/TrafficCarBehaviour.h"

namespace TrafficSystem::Multiplayer {

using namespace engine;
using Lotmark::Multiplayer::MultiplayerModule;
using Nembrio::Log;
namespace Networking = Nembrio::Networking;

DESCRIBE(MultiplayerTrafficManager) {
    c.Base<CarTrafficManager>();
}

namespace {

// The rest after a round that placed nothing, about six rounds a second. Twelve cars that all fail
// to find a place are thus each tried about once in two seconds.
constexpr float queuePause = 0.166f; // seconds

bool IsOnRoad(const Lotmark::Multiplayer::RoomCars::TrafficCar& car) {
    return car && car->Object().IsActive();
}

bool IsMasterMode() {
    return MultiplayerModule::Config().onlyMasterControlTraffic;
}

} // namespace

bool MultiplayerTrafficManager::Initialize() {
    instance = this; // the cars that it makes look for it
    // The base class runs with the instance already set, so a failure has to clear it again, or
    // cars would find a manager that never started.
    if (!CarTrafficManager::Initialize()) {
        instance = nullptr;
        return false;
    }
    SetRoomManager(this);
    SpawnTrafficBehaviours();
    return true;
}

void MultiplayerTrafficManager::Deinitialize() {
    // Without this guard a second call, or one after a failed start, would clear the room manager
    // and run the base teardown again.
    if (!Initialized()) return;
    instance = nullptr;
    CarTrafficManager::Deinitialize();
    SetRoomManager(nullptr);
}

void MultiplayerTrafficManager::InitializeGamestateHandlers() {
    // The pool comes before the queue: a new master may have to make the cars first, and those
    // that are then idle and controlled here can be queued in the same step.
    subscriptions.push_back(Networking::masterClientChanged.Add({this, [this](const auto&) {
                                                                     CreateEntitiesPool();
                                                                     QueueIdleCars();
                                                                 }}));
    // A car that was on its way to him has stayed here.
    subscriptions.push_back(Networking::PlayerActivityChanged.Add({this, [this](int) { QueueIdleCars(); }}));
    subscriptions.push_back(
        Networking::PlayerDisconnectedEvent.Add({this, [this](const auto&) { QueueIdleCars(); }}));
}

void MultiplayerTrafficManager::SpawnTrafficBehaviours() {
    // Cars can be in the room before this manager is, so each is asked to check its control again.
    // The idle ones are queued before the routine starts, so its first round already has work.
    for (const Lotmark::Multiplayer::RoomCars::TrafficCar& car :
         Lotmark::Multiplayer::RoomCars::TrafficCars()) {
        if (car) car->OnOwnershipChanged();
    }
    QueueIdleCars();
    RunAndRegisterRoutine(WorkQueue());
}

// Who becomes master before he has the room's objects has ended them, and makes new ones.
void MultiplayerTrafficManager::CreateEntitiesPool() {
    auto isInRoom = [](const Lotmark::Multiplayer::RoomCars::TrafficCar& car) {
        return car && car->view->IsInRoom();
    };
    // An empty list also passes none_of, so the first master of a room makes the cars, while a
    // later one who still has a single car in the room makes none.
    if (Networking::isMasterClient() &&
        std::ranges::none_of(Lotmark::Multiplayer::RoomCars::TrafficCars(), isInRoom))
        CarTrafficManager::CreateEntitiesPool();
}

// The lanes.

void MultiplayerTrafficManager::FindTrafficRouteContainer() {
    // If several containers lie in the configured scene, the last one found is kept. The base
    // search runs only when there is none.
    for (const Handle<TrafficRouteContainer>& container : scenes.FindAll<TrafficRouteContainer>()) {
        if (container->Scene().Name() == Config()->customInstantiateScene) routeContainer = container;
    }
    if (!routeContainer) CarTrafficManager::FindTrafficRouteContainer();
}

// Cars come and go, so no point is only for the start, and the lanes that a mission brings are this player's
// alone.
void MultiplayerTrafficManager::CollectSpawnPoints() {
    CarTrafficManager::CollectSpawnPoints();
    // The ends are added before the filter below, so they have to pass the same tests as the
    // collected points, including that of the scene.
    for (const Handle<TrafficLineGroup>& lane : TrafficLineGroups()) AddEnds(*lane);
    // The lane is tested before its scene is read, because a point's group may not be found.
    std::erase_if(spawnPoints, [&](const Ref<SpawnPoint>& point) {
        Handle<TrafficLineGroup> lane = LaneOf(*point);
        return point->spawnType != SpawnType::Optional || !lane || &lane->Scene() != &routeContainer->Scene();
    });
}

void MultiplayerTrafficManager::AddEnds(const TrafficLineGroup& lane) {
    if (lane.points.empty()) return;
    int routeId = RouteIdOf(lane);
    if (routeId < 0) return Log::Warning("## Route '" + lane.GUID + "' not found");
    // The set merges equal indices: a lane of five points yields 0 and 4, a lane of a single point
    // yields 0 once instead of two spawn points on the same spot.
    for (int index : std::set{0, int(lane.points.size()) - 1}) {
        SpawnPoint& point = *spawnPoints.emplace_back(Make<SpawnPoint>());
        point.data = lane.points[index];
        point.pointId = index;
        point.spawnType = SpawnType::Optional;
        point.routeId = routeId;
    }
}

// The result is an index into the container's routes, and the spawn points store it for later
// lookup, so the order of the routes must not change while points exist. If several routes name
// the lane, the first with the same point type wins.
int MultiplayerTrafficManager::RouteIdOf(const TrafficLineGroup& lane) const {
    if (!routeContainer) return -1;
    const std::vector<Ref<TrafficRoute>>& routes = routeContainer->routes;
    auto found = std::ranges::find_if(routes, [&](const Ref<TrafficRoute>& route) {
        return route->pointType == lane.pointType && std::ranges::count(route->groupsGUIDS, lane.GUID) > 0;
    });
    return found == routes.end() ? -1 : int(found - routes.begin());
}

Ref<TrafficRoute> MultiplayerTrafficManager::FindRoute(const TrafficLineGroup& lane) const {
    int routeId = RouteIdOf(lane);
    return routeId < 0 ? nullptr : routeContainer->routes[routeId];
}

Handle<TrafficLineGroup> MultiplayerTrafficManager::LaneOf(const SpawnPoint& point) const {
    return TrafficLineGroup::FindGroup(Config()->trafficPointType, point.data->groupId);
}

// The box doubles its side until something is found. In a town 1000 by 600 metres the limit is
// 4000, so the sides run 20, 40 and on to 2560, eight tries at most. The floor of 5 gives a limit
// of 20, so even a town without extent gets one try. Height hardly matters for the search but does
// count in the sorting. The result may be empty.
BaseTrafficManager::Points MultiplayerTrafficManager::SearchAround(const Vector3& position) const {
    constexpr float anyHeight = 100'000; // metres
    const Vector3& town = optionalPoints.GetBounds().size;
    Points found;
    for (float side = 20; found.empty() && side <= 4 * std::max({town.x, town.z, 5.0f}); side *= 2)
        optionalPoints.QueryRange({position, {side, anyHeight, side}}, found);
    std::ranges::stable_sort(
        found, {}, [&](const Ref<SpawnPoint>& point) { return Distance(point->Position(), position); });
    return found;
}

// The cars.

Handle<SceneObject> MultiplayerTrafficManager::CreateTrafficBehaviourInstance(const std::string& path) {
    Handle<SceneObject> car = Networking::NetworkInstantiate(path, poolPlace, Quaternion::Identity(), true);
    // The car is made first and moved afterwards, and only if the configured scene is there and
    // the car is not in it yet.
    if (Handle<Scene> scene = scenes.Find(Config()->customInstantiateScene);
        scene && car && &car->Scene() != scene.Get())
        scene->Adopt(*car);
    return car;
}

BaseTrafficManager::Entity
MultiplayerTrafficManager::InitializeTrafficBehaviourInstance(SceneObject& entity, int, const std::string&) {
    Handle<Car> car = entity.GetBelow<Car>(true);
    // Enlisting comes first, so that DisableEntity gets a behaviour that already has its manager
    // and route follower.
    Enlist(*car);
    DisableEntity(*car->behavior);
    return car->behavior;
}

void MultiplayerTrafficManager::Enlist(Car& car) {
    TrafficCarBehaviour& behaviour = *car.behavior;
    // A car can be enlisted again whenever control of it returns. This test keeps the setup to the
    // first time; otherwise each return would build a new follower and add the path-end listener
    // again. The status below is refreshed on every call.
    if (behaviour.manager.Get() != this) {
        behaviour.manager = Handle<BaseTrafficManager>(this);
        const std::vector<TrafficBehaviourPoolData>& kinds = Config()->trafficBehaviourData;
        auto kind = std::ranges::find(kinds, car.view->TemplatePath(),
                                      &TrafficBehaviourPoolData::pathToBehaviourTemplate);
        // A template that the configuration doesn't list leaves the variant as it was.
        if (kind != kinds.end()) behaviour.variant = kind->variant;
        behaviour.routeWrapper = Make<RouteWrapperTraffic_v2>(behaviour, Config()->trafficPointType, *this);
        behaviour.onPathEnd.Add(
            this, [this](BaseTrafficBehaviour& ended, const auto&, const auto&) { DisableEntity(ended); });
    }
    UpdateVehicleStatus(behaviour, car.Object().IsActive());
}

void MultiplayerTrafficManager::Dismiss(Car& car) {
    if (car.behavior) RemoveEntity(*car.behavior);
    // Handles whose car is gone are swept out along with the dismissed one.
    std::erase_if(spawnQueue, [&](const Handle<Car>& queued) { return !queued || queued.Get() == &car; });
}

// The span points into a member that the next call refills, so a caller must not keep it.
std::span<const Handle<RigidBody>> MultiplayerTrafficManager::Players() {
    players.clear();
    for (const RoomCar& car : Lotmark::Multiplayer::RoomCars::Cars()) {
        if (car && car->isInTown) players.push_back(car->myRigidbody);
    }
    return players;
}

// The queue.

void MultiplayerTrafficManager::Queue(Car& car) {
    if (std::ranges::count(spawnQueue, Handle<Car>(&car)) == 0) spawnQueue.push_back(&car);
}

// Several events may call this in a row without harm, since Queue skips cars that already wait and
// keeps their order.
void MultiplayerTrafficManager::QueueIdleCars() {
    for (const Lotmark::Multiplayer::RoomCars::TrafficCar& car :
         Lotmark::Multiplayer::RoomCars::TrafficCars()) {
        if (car && !IsOnRoad(car) && car->IsControlledHere()) Queue(*car);
    }
}

Routine MultiplayerTrafficManager::WorkQueue() {
    while (true) {
        // Where only the master controls traffic, anyone else drops his queue each round, so a
        // former master doesn't go on placing cars.
        if (IsMasterMode() && !Networking::isMasterClient()) spawnQueue.clear();
        Handle<Car> car;
        if (!spawnQueue.empty()) {
            // The car leaves the queue before it is served. A failed attempt puts it at the back,
            // so one hard case can't hold up the others, and a car whose view has left the room
            // simply drops out.
            car = spawnQueue.front();
            spawnQueue.pop_front();
        }
        if (car && car->view->IsInRoom() && Serve(*car))
            co_await NextFrame();
        else
            co_await Seconds(queuePause);
    }
}

// Whether the next may follow at once.
bool MultiplayerTrafficManager::Serve(Car& car) {
    if (!IsMasterMode()) return HandOver(car);
    if (!car.IsControlledHere()) car.ChangeOwnershipTo(Networking::myID());
    // Without a target the search picks the player's car with the least traffic around it.
    return SpawnBehaviourNearbyTransform(car, nullptr);
}

// After an offer the queue rests, so that the next choice can count this car.
bool MultiplayerTrafficManager::HandOver(Car& car) {
    // At the limit nobody is chosen, so the car waits just as it does when no player qualifies.
    RoomCar target = IsAtLimit(car) ? nullptr : GetTransformForTarget(car.view->ownerID());
    if (!target) return WaitForPlace(car);
    // Both conditions count: if this player is chosen but the view is not his yet, the offer goes
    // through the room like any other.
    if (target->IsMine() && car.view->isMine()) return SpawnBehaviourNearbyTransform(car, target);
    // The event carries the chosen owner first and the view second. The car is no longer queued
    // after it; if the offer comes to nothing, QueueIdleCars can pick the car up again when a
    // player's activity changes or he disconnects.
    Lotmark::Multiplayer::RoomMessages::RaiseEvent(
        std::uint8_t(Lotmark::Multiplayer::MultiplayerMessageType::RequestOwnership),
        Networking::Value::Ints{target->ownerID, car.view->viewID()}, online::Target::All());
    return false;
}

void MultiplayerTrafficManager::Receive(Car& car) {
    if (!car.view->isMine()) car.ChangeOwnershipTo(Networking::myID());
    // Control is tested after the request for it, because only a car that is controlled here by
    // then may be placed, and it needs the player's own car as its target.
    if (RoomCar own = Lotmark::Multiplayer::RoomCars::GetLocalCar(); own && car.IsControlledHere())
        SpawnBehaviourNearbyTransform(car, own);
}

bool MultiplayerTrafficManager::SpawnBehaviourNearbyTransform(Car& car, RoomCar target) {
    TrafficCarBehaviour& behaviour = *car.behavior;
    // Disabling precedes the search, so each way out that finds no point leaves the car disabled
    // and queued.
    DisableEntity(behaviour);
    Ref<SpawnPoint> point = IsAtLimit(car) ? nullptr : GetSpawnPoint(target);
    if (!point) return WaitForPlace(car);
    // A car can be placed from outside the queue's routine, through Receive, while it still waits.
    // Left in the queue, it would be taken off the road and placed a second time.
    std::erase(spawnQueue, Handle<Car>(&car));
    IRouteWrapper& follower = *behaviour.routeWrapper;
    follower.StartingTrafficRoute = routeContainer->routes.at(std::size_t(point->routeId));
    follower.StartingSpawnPoint = point;
    follower.InitRoute(*point->data, LaneOf(*point));
    behaviour.Init(follower.StartingTrafficRoute->triggered);
    UpdateVehicleStatus(behaviour, true);
    // Activation comes last, so that whatever runs on enabling finds the route and the behaviour
    // ready.
    car.Object().SetActive(true);
    return true;
}

bool MultiplayerTrafficManager::WaitForPlace(Car& car) {
    // The insert succeeds once per view, so a car that is retried several times a second is logged
    // a single time. Waiting because of the limit is not logged.
    if (!IsAtLimit(car) && toldFailures.insert(car.view->viewID()).second)
        Log::Info("Spawn behaviour '" + car.view->Object().Name() + "' failed. Waiting for next try.");
    Queue(car);
    return false;
}

// The car in question is left out of the count. With a limit of 20, a car that is itself on the
// road beside 19 others may be placed anew, but not beside 20.
bool MultiplayerTrafficManager::IsAtLimit(const Car& wanting) const {
    auto drivesBeside = [&](const Lotmark::Multiplayer::RoomCars::TrafficCar& car) {
        return IsOnRoad(car) && car.Get() != &wanting;
    };
    return std::ranges::count_if(Lotmark::Multiplayer::RoomCars::TrafficCars(), drivesBeside) >=
           maxActiveBehaviours;
}

// The choice of a place.

Ref<SpawnPoint> MultiplayerTrafficManager::GetSpawnPoint(RoomCar target) {
    GatherCandidates(target ? target : GetTransformForSpawnPoints());
    takenPlaces.clear();
    auto keepClear = [&](const Component& car, float metres) {
        // The reach is stored squared, so the test below needs no root: 5 metres become 25. A
        // point at exactly that distance counts as free.
        takenPlaces.emplace_back(car.Transform().Position(), metres * metres);
    };
    for (const RoomCar& car : Lotmark::Multiplayer::RoomCars::Cars()) {
        if (car) keepClear(*car, Config()->minZSpawnDistance);
    }
    for (const Lotmark::Multiplayer::RoomCars::TrafficCar& car :
         Lotmark::Multiplayer::RoomCars::TrafficCars()) {
        if (IsOnRoad(car)) keepClear(*car, Config()->spawnDistanceToOtherBehaviours);
    }
    // The shuffle spreads the cars, since the first candidate that passes wins. The candidates are
    // pointers into the point lists, so they are used up here before those can change.
    for (const Ref<SpawnPoint>* candidate : TrafficUtils::ShuffleList(searchResults)) {
        const SpawnPoint& point = **candidate;
        auto covers = [&](const auto& taken) {
            return (taken.first - point.Position()).LengthSquared() < taken.second;
        };
        if (std::ranges::none_of(takenPlaces, covers) && HasRoomOnLane(point)) return *candidate;
    }
    return nullptr;
}

void MultiplayerTrafficManager::GatherCandidates(RoomCar target) {
    searchResults.clear();
    // With no player's car to go by, a handful of random points must do. The same point may be
    // drawn more than once, which only costs a repeated test.
    if (!target) {
        for (int left = Random::Shared().Range(10, 20); left > 0 && !spawnPoints.empty(); --left)
            searchResults.push_back(&spawnPoints[Random::Shared().Range(0, int(spawnPoints.size()))]);
        return;
    }
    float reach = Config()->spawnOptionalBehavioursFromDinstance + Config()->spawnOptionalBehavioursRange;
    // The box takes full side lengths: a distance of 100 and a range of 50 give a reach of 150 and
    // a side of 300. Its corners therefore lie further away than the reach.
    const Box range{target->Transform().Position(), Vector3::One() * (2 * reach)};
    optionalPoints.VisitRange(range, [&](const Ref<SpawnPoint>& point, const Vector3& position) {
        // The visit may also pass points outside the range, hence this second test.
        if (range.Contains(position)) searchResults.push_back(&point);
    });
}

bool MultiplayerTrafficManager::HasRoomOnLane(const SpawnPoint& point) const {
    Handle<TrafficLineGroup> lane = LaneOf(point);
    if (!lane) return false;
    // The lanes that follow count too, as cars there will hold up this one. With a maximum of 4,
    // two cars here and one on each of two next lanes make 4, and the point is refused.
    int load = lane->ObjectsOnGroup;
    for (const Ref<GroupConnection>& next : lane->NextGroups())
        load += next->group ? next->group->ObjectsOnGroup : 0;
    return load < Config()->maxBehavioursPerGroup;
}

MultiplayerTrafficManager::RoomCar MultiplayerTrafficManager::GetTransformForSpawnPoints() const {
    RoomCar loneliest;
    std::ptrdiff_t least = 0;
    for (const RoomCar& playersCar : Lotmark::Multiplayer::RoomCars::Cars()) {
        if (!playersCar) continue;
        const Vector3 place = playersCar->Transform().Position();
        auto around =
            std::ranges::count_if(Lotmark::Multiplayer::RoomCars::TrafficCars(), [&](const auto& car) {
                return IsOnRoad(car) &&
                       Distance(car->Transform().Position(), place) < Config()->despawnDistance;
            });
        // A tie keeps the car found first. The first one is taken whatever its count, so the
        // result is none only when there are no cars.
        if (loneliest && around >= least) continue;
        loneliest = playersCar;
        least = around;
    }
    return loneliest;
}

MultiplayerTrafficManager::RoomCar MultiplayerTrafficManager::GetTransformForTarget(int currentOwner) const {
    RoomCar poorest;
    int least = 0;
    for (const Lotmark::RoomPlayer& player : Networking::players()) {
        const int id = player->actorID();
        RoomCar car = Lotmark::Multiplayer::RoomCars::GetCarByOwner(id);
        if (!car || !Networking::Client()->Current()->Player(id)->active) continue;
        // The car being given away is not held against its present owner. If he has three with it
        // and another player has two, both stand at two, and the earlier in the list gets it. A
        // car owned by 0 is discounted for the master, to match how GetTrafficCount counts it.
        bool hasThisOne = id == currentOwner || (currentOwner == 0 && player->isMasterClient());
        int count = GetTrafficCount(id) - hasThisOne;
        if (poorest && count >= least) continue;
        poorest = car;
        least = count;
    }
    return poorest;
}

// Cars off the road count as well, so an owner whose cars still wait for a place isn't taken for
// one who has none.
int MultiplayerTrafficManager::GetTrafficCount(int actorID) {
    Lotmark::RoomPlayer master = Networking::GetMasterClient();
    bool isMaster = master && master->actorID() == actorID;
    return int(std::ranges::count_if(Lotmark::Multiplayer::RoomCars::TrafficCars(), [&](const auto& car) {
        return car && (car->view->ownerID() == actorID || (isMaster && car->view->ownerID() == 0));
    }));
}

} // namespace TrafficSystem::Multiplayer
