/*
 * Populates the roads around the player's car. A spawn pass first fills the Certain points and
 * drops them from the shared list, then fills Optional points at once in the whole range, and then
 * leaves a routine running that adds cars one by one in a ring further out. Both Optional paths
 * weigh a point by Appeal and test it with HasRoom, and the routine also asks whether the player
 * would see the car appear. The spawning itself, the limit and the pool lie in the base class,
 * whose refusal is the signal to stop or pause.
 */
#include "game/world/traffic/CarTrafficManager.h"

#include "engine/audio/AudioClip.h"
#include "engine/base/Random.h"
#include "engine/render/Camera.h"
#include "game/common/performance/PerformanceConfigNode.h"
#include "game/vehicles/PlayersCar.h"
#include "game/vehicles/cameras/LotmarkCamera.h"
#include "game/vehicles/cameras/PlayersView.h"
#include "game/vehicles/entities/CompoundVehicle.h"
#include "game/world/traffic/TrafficCarBehaviour.h"
#include "game/world/traffic/TrafficCarPaint.h"

namespace TrafficSystem {

using namespace engine;

DESCRIBE(CarTrafficManager) {
    c.Base<BaseTrafficManager>();
}

namespace {

// It could not stop before a car that appears there.
bool IsTooFastFor(const BaseTrafficManager::Entity& other, const Vector3& place) {
    // At a speed of 15 a place counts when it is less than 30 ahead and less than 2 off the car's
    // way. Places behind the car fail the Dot test.
    constexpr float stopping = 2; // seconds of its way
    const auto car = As<TrafficCarBehaviour>(other);
    if (!car || !car->Initialized) return false;
    const Vector3 way = place - car->Position();
    return way.Length() < stopping * car->CurrentVelocity() && Dot(way, car->Transform().Forward()) > 0 &&
           car->DistanceFromWay(place) < 2;
}

} // namespace

CarTrafficManager::CarTrafficManager(std::string configKey)
    : BaseTrafficManager(std::move(configKey), SharedPool::Of<TrafficCarBehaviour>()) {}

void CarTrafficManager::SetRoomManager(Handle<BaseTrafficManager> manager) {
    // Stored before the event is raised, so that a listener who reads it finds the new one.
    roomManager = manager;
    RoomManagerChanged.Raise();
}

bool CarTrafficManager::Initialize() {
    if (!BaseTrafficManager::Initialize()) return false;
    if (!Config()->pathToAudioResources.empty())
        carHorn = resources.LoadAll<AudioClip>(Config()->pathToAudioResources);
    return true;
}

// Null when no clips were loaded, so callers must be ready for silence.
Ref<AudioClip> CarTrafficManager::GetRandomCarHornAudio() {
    return carHorn.empty() ? nullptr : carHorn[std::size_t(Random::Shared().Range(0, int(carHorn.size())))];
}

void CarTrafficManager::LoadConfiguration() {
    BaseTrafficManager::LoadConfiguration();
    // The tier can only lower the limit that the base leaves: 20 with a tier of 12 gives 12, with
    // a tier of 30 it stays 20.
    maxActiveBehaviours =
        std::min(maxActiveBehaviours, Performance::PerformanceConfigNode::CurrentTier().maxTrafficCars);
}

Handle<SceneObject> CarTrafficManager::CreateTrafficBehaviourInstance(const std::string& path) {
    return customInstantiate ? customInstantiate(path)
                             : BaseTrafficManager::CreateTrafficBehaviourInstance(path);
}

BaseTrafficManager::Entity CarTrafficManager::InitializeTrafficBehaviourInstance(SceneObject& entity,
                                                                                 int type,
                                                                                 const std::string& prefix) {
    Entity car = BaseTrafficManager::InitializeTrafficBehaviourInstance(entity, type, prefix);
    As<TrafficCarBehaviour>(car)->manager = Handle<BaseTrafficManager>(this);
    std::size_t made = 0;
    // Counts the idle of all variants together. With lists of 3, 2 and 1, Choose gets 6, and true
    // only for the variant whose list holds one.
    for (const auto& [variant, idle] : EntityBehavioursPool()) made += idle.size();
    if (Handle<TrafficCarPaint> paint = car->Get<TrafficCarPaint>())
        paint->Choose(made, EntityBehavioursPool().at(type).size() == 1);
    return car;
}

void CarTrafficManager::SpawnTrafficBehaviours() {
    SpawnOnCertainPoints();
    SpawnOptionalCarsInRange();
    ActivateRecording();
    // The Certain points are erased by now, so this asks whether others are left to serve.
    if (!spawnPoints.empty()) RunAndRegisterRoutine(SpawnOnOptionalPoints());
}

// Those who ask for a variant come first, so that they get it. Each point serves once.
void CarTrafficManager::SpawnOnCertainPoints() {
    auto isCertain = [](const Ref<SpawnPoint>& point) { return point->spawnType == SpawnType::Certain; };
    for (PreferedVehicle wish : {PreferedVehicle::Defined, PreferedVehicle::Random}) {
        for (const Ref<SpawnPoint>& point : spawnPoints) {
            if (isCertain(point) && point->preferedVehicle == wish) SpawnOn(point);
        }
    }
    // Points whose spawn was refused go too and are not tried again from this list.
    std::erase_if(spawnPoints, isCertain);
}

void CarTrafficManager::SpawnOptionalCarsInRange() {
    // Appeal reads the player's vehicle without a check, so this must come first.
    if (!PlayersVehicle()) return;
    const Transform& player = PlayersVehicle()->Transform();
    FindOptionalPoints(player.Position(), 0, OuterRange(), candidates);
    for (const Ref<SpawnPoint>& point : candidates) {
        // The view is not tested here, so cars may appear in sight. HasRoom comes last because it
        // goes through the active cars.
        if (IsBeside(player, point->Position()) || Appeal(*point) == 0 || !HasRoom(*point)) continue;
        if (!SpawnOn(point)) return;
    }
}

Routine CarTrafficManager::SpawnOnOptionalPoints() {
    while (true) {
        // Waiting at the top gives up a frame on every round, even when the line below skips the
        // rest.
        co_await NextFrame();
        if (MustSpawningWait()) continue;
        FindOptionalPoints(PlayersVehicle()->Transform().Position(),
                           Config()->spawnOptionalBehavioursFromDinstance, OuterRange(), candidates);
        // Nearly any place is better than none while the town is empty.
        const bool isEmpty = 3 * std::ssize(ActiveTrafficBehaviours()) < maxActiveBehaviours;
        Ref<SpawnPoint> place;
        for (std::size_t i = 0; i < candidates.size() && !place; ++i) {
            if (IsFramesLastCheck(i)) co_await NextFrame();
            // The wait above may have changed the state, so it is asked again before the player's
            // vehicle is used.
            if (MustSpawningWait()) break;
            const Ref<SpawnPoint>& point = candidates[i];
            const float appeal = Appeal(*point);
            // With a limit of 20 the town counts as empty up to 6 cars, since 18 < 20 but 21 is
            // not.
            bool isWanted = isEmpty ? appeal > 0 : Random::Shared().Value() < appeal;
            if (isWanted && MayAppearOn(*point)) place = point;
        }
        bool isRefused = !place || !SpawnOn(place);
        // After a success the search goes on in the next frame; only a failure costs the half
        // second.
        if (isRefused) co_await Seconds(0.5);
    }
}

BaseTrafficManager::Entity CarTrafficManager::SpawnOn(const Ref<SpawnPoint>& point) {
    bool isDefined = point->preferedVehicle == PreferedVehicle::Defined;
    return SpawnTrafficBehaviour(isDefined ? point->vehicleType : GetRandomAvailableBehaviourVariant(),
                                 point);
}

bool CarTrafficManager::HasRoom(const SpawnPoint& point) const {
    Handle<TrafficLineGroup> lane =
        TrafficLineGroup::FindGroup(Config()->trafficPointType, point.data->groupId);
    if (!lane || (lane->Disabled && !UseDisabledRoutes)) return false;
    // Cars on the following lanes count as well. With 3 here and 2 and 1 on the next, the load is
    // 6, which a maximum of 6 refuses and 7 lets through.
    int load = lane->ObjectsOnGroup;
    for (const Ref<GroupConnection>& next : lane->NextGroups())
        load += next->group ? next->group->ObjectsOnGroup : 0;
    return load < Config()->maxBehavioursPerGroup && !IsBesideTrailer(point.Position()) &&
           !IsNearOthers(point.Position(), Config()->spawnDistanceToOtherBehaviours) &&
           std::ranges::none_of(ActiveTrafficBehaviours(),
                                [&](const Entity& other) { return IsTooFastFor(other, point.Position()); });
}

// The player may have moved since the point was found.
bool CarTrafficManager::MayAppearOn(const SpawnPoint& point) const {
    float distance = Distance(point.Position(), PlayersVehicle()->Transform().Position());
    if (distance < Config()->spawnOptionalBehavioursFromDinstance || distance > OuterRange()) return false;
    return HasRoom(point) && IsUnseen(point, distance);
}

bool CarTrafficManager::IsUnseen(const SpawnPoint& point, float distance) const {
    if (!CheckIfCarIsInCamera(point.Position())) return true;
    // In view, a place needs this permission and must then be far enough away or covered.
    if (!MaySpawnInView()) return false;
    return distance >= Config()->spawnInViewDistance || Lotmark::PlayersView::IsCovered(point.Position());
}

// How likely a point is taken, 0 to 1. Most cars are to be on the player's street, coming towards him, and
// the wide streets of the town fuller than its lanes. Only ahead of him some go his way.
float CarTrafficManager::Appeal(const SpawnPoint& point) const {
    constexpr float halfStreet = 14; // metres
    constexpr float wide = 50;       // km/h that a wide street allows
    const Transform& player = PlayersVehicle()->Transform();
    Vector3 place = player.ToLocal(point.Position());
    Vector3 heading =
        player.DirectionToLocal(Quaternion::Euler(point.data->cachedGlobalRotation) * Vector3::Forward());
    const bool comes = Dot(heading, place) < 0;
    // In the player's frame x is sideways and z ahead. A car 100 ahead heading for him gives a Dot
    // of -100 and appeal 1; driving the same way as him it gets 0.15. One behind that follows him
    // also comes, so it gets 1, while one behind driving away gets 0.
    if (std::abs(place.x) < halfStreet) return comes ? 1 : place.z > 0 ? 0.15f : 0;
    if (!comes) return 0;
    Handle<TrafficLineGroup> lane =
        TrafficLineGroup::FindGroup(Config()->trafficPointType, point.data->groupId);
    return lane && lane->maxAllowedSpeed >= wide ? 0.003f : 0.001f;
}

float CarTrafficManager::OuterRange() const {
    // The range is the width of the ring: from 150 with a range of 50, it ends at 200.
    return Config()->spawnOptionalBehavioursFromDinstance + Config()->spawnOptionalBehavioursRange;
}

bool CarTrafficManager::HasDrivenOff(const BaseTrafficBehaviour& car, float times) const {
    const Ref<SpawnPoint>& start = car.routeWrapper->StartingSpawnPoint;
    // Cars from Certain points, or without a starting point, never count as driven off, however
    // far away they are.
    if (!start || start->spawnType != SpawnType::Optional || !PlayersVehicle()) return false;
    return Distance(car.Position(), PlayersVehicle()->Transform().Position()) >=
           times * Config()->despawnDistance;
}

bool CarTrafficManager::CheckIfCarIsInCamera(const Vector3& position) {
    Handle<Camera> camera = Lotmark::PlayersCar::Camera() ? Lotmark::PlayersCar::Camera()->Camera() : nullptr;
    // Without a camera nothing is in view, so IsUnseen lets every place pass.
    if (!camera) return false;
    Vector3 seen = camera->WorldToViewport(position);
    return seen.x > 0 && seen.x < 1 && seen.y > 0 && seen.y < 1;
}

} // namespace TrafficSystem
