#include "game/world/traffic/BaseTrafficManager.h"

#include "engine/base/Number.h"
#include "engine/physics/Queries.h"
#include "engine/scene/Template.h"
#include "framework/core/Core.h"
#include "framework/core/config/Config.h"
#include "framework/core/services/IStateService.h"
#include "framework/core/services/ITarselHostService.h"
#include "game/common/performance/DisabledFunctionalityParams.h"
#include "game/flow/states/GameplaySettings.h"
#include "game/vehicles/PlayersCar.h"
#include "game/vehicles/entities/CompoundVehicle.h"
#include "game/vehicles/entities/Trailer.h"
#include "game/world/roads/TrafficGroupTrigger.h"
#include "game/world/roads/TrafficRouteContainer.h"
#include "game/world/roads/TrafficUtils.h"
#include "game/world/traffic/ITrafficEntityStateRecorder.h"
#include "game/world/traffic/RouteWrapperTraffic_v2.h"

namespace TrafficSystem {

using namespace engine;

using Nembrio::Log;

DESCRIBE(ITrafficEntityStateRecorder) {}

DESCRIBE(BaseTrafficManager) {
    c.Base<Described>();
}

namespace {

Performance::DisabledFunctionalityParams SizesByClass(const TrafficSystemConfig& config) {
    Performance::DisabledFunctionalityParams table;
    for (const TrafficBehaviourPoolData& data : config.trafficBehaviourData) {
        for (const BehaviourPool& pool : data.behaviourPool) {
            auto row = std::ranges::find(table.classParams, pool.devicePerformance,
                                         &Performance::DisabledClassParam::performanceClass);
            if (row == table.classParams.end())
                row = table.classParams.insert(row, {pool.devicePerformance, {}});
            row->parameters[std::to_string(data.variant)] = std::to_string(pool.behaviourPoolSize);
        }
    }
    return table;
}

// How many of each variant this machine keeps.
std::map<int, int> GetEntityPoolSizes(const TrafficSystemConfig& config) {
    using namespace Performance;
    const DisabledFunctionalityParams* remote =
        DevicePerformance::GetRemoteSettings(PerformanceFunctionality::TRAFFIC);
    DisabledFunctionalityParams rule =
        remote && !remote->classParams.empty() ? *remote : SizesByClass(config);
    const Parameters* texts = rule.GetValueForCurrentClass();
    std::map<int, int> sizes;
    for (const TrafficBehaviourPoolData& data : config.trafficBehaviourData) {
        std::string key = std::to_string(data.variant);
        std::optional<int> size = texts && texts->contains(key) ? ParseInt(texts->at(key)) : std::nullopt;
        sizes.emplace(data.variant, size.value_or(data.defaultBehaviourPool));
    }
    return sizes;
}

// Somebody may appear on each point of the lane but its first and last.
Ref<TrafficRoute> OptionalRouteOn(const Handle<TrafficLineGroup>& lane, int routeId) {
    auto route = Make<TrafficRoute>();
    route->groupsGUIDS = {lane->GUID};
    route->groups = {lane};
    route->pointType = lane->pointType;
    route->isResolved = route->isGenerated = true;
    for (int i = 1; i + 1 < std::ssize(lane->points); ++i) {
        SpawnPoint& point = *route->spawnPoints.emplace_back(Make<SpawnPoint>());
        point.pointId = i;
        point.spawnType = SpawnType::Optional;
        point.data = lane->points[i];
        point.routeId = routeId;
    }
    lane->CachedForOptional = true;
    return route;
}

// On the way into a garage too the car goes, but the state with it.
bool OnlyCarChanges() {
    return !Lotmark::Moment::isLevelNew && !Core::States()->IsSwitchingState();
}

void AddOnce(BaseTrafficManager::Entities& list, const BaseTrafficManager::Entity& entity) {
    if (std::ranges::count(list, entity) == 0) list.push_back(entity);
}

} // namespace

BaseTrafficManager::BaseTrafficManager(std::string configKey, SharedPool sharedPool)
    : configKey(std::move(configKey)), sharedPool(sharedPool) {}

bool BaseTrafficManager::IsInServerRoom() {
    return Lotmark::GameplaySettings::IsInServerRoom();
}

bool BaseTrafficManager::Initialize() {
    config = Core::Config()->GetDeserializedPropertyTree<TrafficSystemConfig>(configKey);
    if (!config->thisTrafficEnabled) {
        Log::InfoFormat("<color=green> {0} is disabled</color>", GetClass().ShortName());
        return false;
    }
    LoadConfiguration();
    if (config->useParentPool) {
        poolParent = scenes.Active()->Create(configKey + "Pool");
        poolParent->KeepForGood();
    }
    CollectLevel();
    CreateEntitiesPool();
    subscriptions.push_back(
        TrafficGroupTrigger::Fired.Add({this, [this](int route) { GroupTriggered.Raise(route); }}));
    InitializeGamestateHandlers();
    initialized = true;
    Log::InfoFormat("<color=green> {0} is initialized </color>", GetClass().ShortName());
    return true;
}

void BaseTrafficManager::Deinitialize() {
    if (!initialized) return;
    subscriptions.clear();
    Deactivate();
    initialized = false;
    trafficEntityBehavioursPool.clear();
    if (poolParent) poolParent->Destroy();
}

void BaseTrafficManager::LoadConfiguration() {
    maxActiveBehaviours = config->maxActiveBehaviours;
    UseDisabledRoutes = config->useDisabledRoutes;
}

void BaseTrafficManager::Activate() {
    if (!initialized) return;
    Deactivate();
    LoadConfiguration();
    CollectLevel();
    SpawnTrafficBehaviours();
}

void BaseTrafficManager::Deactivate() {
    StopRunningRoutines();
    DisableAllBehaviours();
}

void BaseTrafficManager::BeginAnew() {
    if (PlayersVehicle()) Activate();
}

void BaseTrafficManager::HandleVehicleLoaded() {
    OnlyCarChanges() && !activeTrafficBehaviours.empty() ? GoOnAroundNewCar() : BeginAnew();
}

void BaseTrafficManager::HandleVehicleDestroyed() {
    if (!OnlyCarChanges()) Deactivate();
}

// A longer one would stand in its neighbours.
void BaseTrafficManager::GoOnAroundNewCar() {
    const Lotmark::CompoundVehicle& vehicle = *PlayersVehicle();
    const QueryFilter neighbours{.layers = LayerMask::Of({"TrafficCar", "People"}), .triggers = false};
    std::array<Handle<Collider>, 16> touched;
    const int count =
        OverlapBox(vehicle.Transform().ToWorld(vehicle.totalBounds.centre), vehicle.totalBounds.Extents(),
                   vehicle.Transform().Rotation(), neighbours, touched);
    for (const Handle<Collider>& collider : std::span(touched).first(std::size_t(count))) {
        Entity entity = collider->GetAbove<BaseTrafficBehaviour>();
        if (entity && std::ranges::count(activeTrafficBehaviours, entity) > 0) DisableEntity(*entity);
    }
    ActivateRecording(); // that of the last car has ended
}

const std::vector<Handle<TrafficLineGroup>>& BaseTrafficManager::TrafficLineGroups() const {
    return TrafficLineGroup::TrafficLineGroups(config->trafficPointType);
}

void BaseTrafficManager::CollectLevel() {
    spawnPoints.clear();
    routeContainer = nullptr;
    if (!TrafficLineGroups().empty()) FindTrafficRouteContainer();
    if (routeContainer) CollectSpawnPoints();
    Points optional;
    std::ranges::copy_if(spawnPoints, std::back_inserter(optional), [](const Ref<SpawnPoint>& point) {
        return point->spawnType == SpawnType::Optional;
    });
    optionalPoints = QuadTreeOf(optional);
}

void BaseTrafficManager::FindTrafficRouteContainer() {
    routeContainer = scenes.Find<TrafficRouteContainer>();
    if (routeContainer) return;
    // Beside the lanes, so that it goes with them.
    if (Ref<Template> fallback = resources.Load<Template>("TrafficSystem/TrafficRoute"))
        routeContainer =
            fallback->Create(TrafficLineGroups().front()->Object().Parent())->Get<TrafficRouteContainer>();
    if (!routeContainer) Log::Error("null route countainer!");
}

void BaseTrafficManager::CollectSpawnPoints() {
    routeContainer->CacheRoutes();
    if (config->makeAllPointsOptional) MakeOptionalRoutes();
    for (const Ref<TrafficRoute>& route : routeContainer->routes) {
        if (route->pointType != config->trafficPointType ||
            (route->isGenerated && !config->makeAllPointsOptional))
            continue;
        std::ranges::copy_if(route->spawnPoints, std::back_inserter(spawnPoints),
                             [](const Ref<SpawnPoint>& point) { return bool(point->data); });
    }
}

// One for each lane. They take the places of earlier ones, because other managers know routes by their
// places.
void BaseTrafficManager::MakeOptionalRoutes() {
    std::vector<Ref<TrafficRoute>>& routes = routeContainer->routes;
    auto isOurs = [&](const Ref<TrafficRoute>& route) {
        return route->isGenerated && route->pointType == config->trafficPointType;
    };
    auto place = routes.begin();
    for (const Handle<TrafficLineGroup>& lane : TrafficLineGroups()) {
        place = std::find_if(place, routes.end(), isOurs);
        if (place == routes.end()) place = routes.insert(place, nullptr);
        if (!*place || (*place)->groups[0] != lane || !lane->CachedForOptional)
            *place = OptionalRouteOn(lane, int(place - routes.begin()));
        ++place;
    }
    for (; place != routes.end(); ++place) {
        if (isOurs(*place)) (*place)->spawnPoints.clear();
    }
}

void BaseTrafficManager::LevelDataReloaded() {
    for (const Handle<TrafficLineGroup>& lane : TrafficLineGroups()) lane->CachedForOptional = false;
}

void BaseTrafficManager::CreateEntitiesPool() {
    for (const TrafficBehaviourPoolData& data : config->trafficBehaviourData) {
        if (data.scriptedOnly) scriptedVariants.insert(data.variant);
    }
    activeTrafficBehaviours.reserve(std::size_t(std::max(config->maxActiveBehaviours, 0)));
    if (config->useObjectPool && AdoptSharedEntities()) return;
    std::map<int, int> sizes = GetEntityPoolSizes(*config);
    for (std::size_t i = 0; i < config->trafficBehaviourData.size(); ++i) {
        const TrafficBehaviourPoolData& data = config->trafficBehaviourData[i];
        for (int k = 0; k < sizes[data.variant]; ++k) {
            Handle<SceneObject> object = CreateTrafficBehaviourInstance(data.pathToBehaviourTemplate);
            if (!object) {
                Log::Info("Entity is null");
                break;
            }
            Entity entity =
                InitializeTrafficBehaviourInstance(*object, data.variant, Format(" {0}{1}", i, k));
            if (config->useObjectPool) sharedPool.add(data.variant, entity);
        }
    }
}

// False when there are none.
bool BaseTrafficManager::AdoptSharedEntities() {
    for (const auto& [variant, elements] : sharedPool.elements()) {
        for (const Entity& element : elements) {
            if (element) InitializeTrafficBehaviourInstance(element->Object(), variant, "");
        }
    }
    return !trafficEntityBehavioursPool.empty();
}

Handle<SceneObject> BaseTrafficManager::CreateTrafficBehaviourInstance(const std::string& path) {
    Ref<Template> source = resources.Load<Template>(path);
    return source && source->Root().GetBelow<BaseTrafficBehaviour>(true) ? source->Create(poolParent)
                                                                         : nullptr;
}

BaseTrafficManager::Entity BaseTrafficManager::InitializeTrafficBehaviourInstance(SceneObject& entity,
                                                                                  int type,
                                                                                  const std::string& prefix) {
    Entity behaviour = entity.GetBelow<BaseTrafficBehaviour>(true);
    behaviour->variant = type;
    behaviour->routeWrapper = Make<RouteWrapperTraffic_v2>(*behaviour, config->trafficPointType, *this);
    behaviour->onPathEnd.Add(this, &BaseTrafficManager::HandlePathFinished);
    trafficEntityBehavioursPool[type].push_back(behaviour);
    if (config->deactivateBehaviour) behaviour->Object().SetActive(false);
    entity.SetName(entity.Name() + prefix);
    return behaviour;
}

BaseTrafficManager::Entity BaseTrafficManager::SpawnTrafficBehaviour(int type, const Ref<SpawnPoint>& point,
                                                                     Entity behaviour) {
    bool isOut = behaviour && std::ranges::count(activeTrafficBehaviours, behaviour) > 0;
    if (!isOut && std::ssize(activeTrafficBehaviours) >= maxActiveBehaviours) return nullptr;
    auto idle = trafficEntityBehavioursPool.find(type);
    if (type < 0 || idle == trafficEntityBehavioursPool.end()) return nullptr;
    std::erase(idle->second, nullptr);
    if (!behaviour && !idle->second.empty()) behaviour = idle->second.front();
    Ref<TrafficRoute> route = behaviour && point ? RouteOf(*point) : nullptr;
    if (!route) return nullptr;

    UpdateVehicleStatus(*behaviour, true);
    behaviour->routeWrapper->InitRoute(point, route);
    behaviour->Init(route->triggered);
    if (config->deactivateBehaviour) behaviour->Object().SetActive(true);
    return behaviour;
}

Ref<TrafficRoute> BaseTrafficManager::RouteOf(const SpawnPoint& point) const {
    if (!routeContainer || std::size_t(point.routeId) >= routeContainer->routes.size()) return nullptr;
    const Ref<TrafficRoute>& route = routeContainer->routes[std::size_t(point.routeId)];
    Handle<TrafficLineGroup> lane = route && !route->groups.empty() ? route->groups[0] : nullptr;
    bool isOpen =
        lane && std::size_t(point.pointId) < lane->points.size() && (UseDisabledRoutes || !lane->Disabled);
    return isOpen ? route : nullptr;
}

int BaseTrafficManager::GetRandomAvailableBehaviourVariant() const {
    int best = -1;
    std::size_t most = 0;
    for (const auto& [variant, idle] : trafficEntityBehavioursPool) {
        if (idle.empty() || idle.size() < most || scriptedVariants.contains(variant)) continue;
        if (idle.size() == most && Random::Shared().Range(0, 2) != 0) continue;
        best = variant;
        most = idle.size();
    }
    return best;
}

void BaseTrafficManager::HandlePathFinished(BaseTrafficBehaviour& behaviour,
                                            const Ref<TrafficRoute>& trafficRoute,
                                            const Ref<SpawnPoint>& spawnPoint) {
    bool isPredefined = trafficRoute && trafficRoute->routeType == RouteType::Predefined;
    RoadEndAction action = isPredefined ? trafficRoute->roadEndAction : RoadEndAction::Despawn;
    if (action == RoadEndAction::Loop) SpawnTrafficBehaviour(behaviour.variant, spawnPoint, &behaviour);
    if (action == RoadEndAction::Despawn) DisableEntity(behaviour);
}

void BaseTrafficManager::DisableEntity(BaseTrafficBehaviour& behaviour) {
    UpdateVehicleStatus(behaviour, false);
    behaviour.routeWrapper->OnDisableBehaviour();
    behaviour.DisableBehaviour();
}

void BaseTrafficManager::RemoveEntity(BaseTrafficBehaviour& behaviour) {
    if (behaviour.routeWrapper) behaviour.routeWrapper->SetCurrentGroup(nullptr);
    std::erase(activeTrafficBehaviours, Entity(&behaviour));
    std::erase(trafficEntityBehavioursPool[behaviour.variant], Entity(&behaviour));
}

void BaseTrafficManager::UpdateVehicleStatus(BaseTrafficBehaviour& behaviour, bool active) {
    Entities& idle = trafficEntityBehavioursPool[behaviour.variant];
    AddOnce(active ? activeTrafficBehaviours : idle, &behaviour);
    std::erase(active ? idle : activeTrafficBehaviours, Entity(&behaviour));
}

void BaseTrafficManager::DisableAllBehaviours() {
    if (!initialized) return;
    std::erase(activeTrafficBehaviours, nullptr);
    while (!activeTrafficBehaviours.empty()) DisableEntity(*activeTrafficBehaviours.front());
    if (!poolParent) return;
    for (const auto& recorder : poolParent->GetAllBelow<ITrafficEntityStateRecorder>())
        recorder->RestartClear();
}

void BaseTrafficManager::ActivateRecording() {
    if (!poolParent || !isRecordingEnabled || !isRecordingEnabled()) return;
    for (const auto& recorder : poolParent->GetAllBelow<ITrafficEntityStateRecorder>()) {
        recorder->RestartClear();
        recorder->InitVariables();
    }
}

void BaseTrafficManager::RunAndRegisterRoutine(Routine routine) {
    runningRoutines.push_back(Core::TarselHost()->StartRoutine(std::move(routine)));
}

void BaseTrafficManager::StopRunningRoutines() {
    for (RunningRoutine& routine : std::exchange(runningRoutines, {})) routine.Stop();
}

void BaseTrafficManager::SpawnBehavioursContinue() {
    if (!initialized) return;
    if (spawnPoints.empty()) CollectLevel();
    if (!spawnPoints.empty()) RunAndRegisterRoutine(SpawnOnOptionalPoints());
}

Routine BaseTrafficManager::SpawnOnOptionalPoints() {
    co_return;
}

Handle<Lotmark::CompoundVehicle> BaseTrafficManager::PlayersVehicle() {
    return Lotmark::PlayersCar::Vehicle();
}

std::span<const Handle<RigidBody>> BaseTrafficManager::Players() {
    player = PlayersVehicle() ? PlayersVehicle()->Body() : nullptr;
    return {&player, player ? 1u : 0u};
}

void BaseTrafficManager::FindOptionalPoints(const Vector3& centre, float from, float to,
                                            Points& shuffled) const {
    shuffled.clear();
    optionalPoints.VisitRange({centre, Vector3::One() * (2 * to)},
                              [&](const Ref<SpawnPoint>& point, const Vector3& position) {
                                  float squared = (position - centre).LengthSquared();
                                  if (squared >= from * from && squared <= to * to) shuffled.push_back(point);
                              });
    TrafficUtils::ShuffleList(shuffled);
}

bool BaseTrafficManager::IsBeside(const Transform& vehicle, const Vector3& position,
                                  const Vector3& middle) const {
    Vector3 local = vehicle.DirectionToLocal(position - vehicle.Position()) - middle;
    return std::abs(local.x) <= config->minXSpawnDistance && std::abs(local.z) <= config->minZSpawnDistance;
}

bool BaseTrafficManager::IsBesideTrailer(const Vector3& position) const {
    Handle<Lotmark::CompoundVehicle> vehicle = PlayersVehicle();
    for (std::size_t i = 0; vehicle && i < vehicle->Trailers().size(); ++i) {
        const Handle<Lotmark::Trailer>& trailer = vehicle->Trailers()[i];
        if (!trailer || !trailer->IsActive()) continue;
        const Vector3 middle = trailer->vehicleBounds.centre - vehicle->TrailerPlaces()[i];
        if (IsBeside(trailer->Transform(), position, middle)) return true;
    }
    return false;
}

bool BaseTrafficManager::IsNearOthers(const Vector3& position, float distance) const {
    return std::ranges::any_of(activeTrafficBehaviours, [&](const Entity& other) {
        return other && (other->Position() - position).LengthSquared() < distance * distance;
    });
}

bool BaseTrafficManager::IsFramesLastCheck(std::size_t index) const {
    return index % std::size_t(std::max(config->checkPointsPerFrame, 1)) == 0;
}

} // namespace TrafficSystem
