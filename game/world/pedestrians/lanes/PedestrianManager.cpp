/*
 * Keeps the pavements around the player's vehicle peopled. SpawnTrafficBehaviours first fills the
 * whole surroundings at once, then starts two routines that run side by side: one adds people in a
 * ring further out, the other removes those who are far or have fallen and have long been unseen.
 * Both spread their work over frames and break off their pass while the game rewinds or the player
 * has no vehicle.
 */
#include "game/world/pedestrians/lanes/PedestrianManager.h"

#include "game/common/GameplayEvents.h"
#include "game/common/performance/PerformanceConfigNode.h"
#include "game/vehicles/entities/CompoundVehicle.h"
#include "game/world/pedestrians/lanes/PedestrianBehaviour.h"

namespace TrafficSystem {

using namespace engine;
using Lotmark::GameplayEvents;

DESCRIBE(PedestrianManager) {
    c.Base<BaseTrafficManager>();
}

Ref<PedestrianManager> PedestrianManager::instance;

PedestrianManager::PedestrianManager()
    : BaseTrafficManager("PedestrianTraffic", SharedPool::Of<PedestrianBehaviour>()) {}

PedestrianManager& PedestrianManager::Instance() {
    // The instance is stored before Initialize runs, so a call to Instance from in there gets this
    // same object instead of making a second.
    if (!instance) {
        instance = Make<PedestrianManager>();
        instance->Initialize();
    }
    return *instance;
}

void PedestrianManager::DropInstance() {
    // The static is already empty while Deinitialize runs; the temporary reference keeps the
    // object alive until that returns.
    if (instance) std::exchange(instance, nullptr)->Deinitialize();
}

void PedestrianManager::InitializeGamestateHandlers() {
    auto on = [this](Event<>& event, void (PedestrianManager::*handler)()) {
        subscriptions.push_back(event.Add({this, handler}));
    };
    on(GameplayEvents::VehicleLoaded, &PedestrianManager::HandleVehicleLoaded);
    on(GameplayEvents::GameRestart, &PedestrianManager::BeginAnew);
    on(GameplayEvents::VehicleDestroyed, &PedestrianManager::HandleVehicleDestroyed);
    on(GameplayEvents::GameFinished, &PedestrianManager::Deactivate);
    on(GameplayEvents::LevelUnloaded, &PedestrianManager::Deactivate);
    on(GameplayEvents::LevelDataReloaded, &PedestrianManager::HandleLevelDataReloaded);
}

// The cap is applied after the base call and can only lower the number: with a tier limit of 25,
// 40 becomes 25 and 20 stays.
void PedestrianManager::LoadConfiguration() {
    BaseTrafficManager::LoadConfiguration();
    maxActiveBehaviours =
        std::min(maxActiveBehaviours, Performance::PerformanceConfigNode::CurrentTier().maxPedestrians);
}

void PedestrianManager::HandleLevelDataReloaded() {
    Deactivate();
    LevelDataReloaded();
}

Handle<SceneObject> PedestrianManager::CreateTrafficBehaviourInstance(const std::string& path) {
    return customInstantiate ? customInstantiate(path)
                             : BaseTrafficManager::CreateTrafficBehaviourInstance(path);
}

BaseTrafficManager::Entity PedestrianManager::InitializeTrafficBehaviourInstance(SceneObject& entity,
                                                                                 int type,
                                                                                 const std::string& prefix) {
    Entity made = BaseTrafficManager::InitializeTrafficBehaviourInstance(entity, type, prefix);
    // Each person uses his manager without a check, so it is set as soon as he is made.
    As<PedestrianBehaviour>(made)->manager = this;
    return made;
}

void PedestrianManager::SpawnTrafficBehaviours() {
    ActivateRecording();
    Points around;
    // From zero, so people also stand close by at the start. KeepSpawning later begins at
    // spawnFromDistance, by default a ring from 100 to 150 m.
    FindPoints(0, around);
    for (const Ref<SpawnPoint>& point : around) {
        if (HasRoom(*point) && !SpawnTrafficBehaviour(GetRandomAvailableBehaviourVariant(), point)) break;
    }
    if (!spawnPoints.empty()) RunAndRegisterRoutine(KeepSpawning());
    if (!IsInServerRoom()) RunAndRegisterRoutine(KeepDespawning());
}

// Without a vehicle the list ends up empty, never left over from the last search.
void PedestrianManager::FindPoints(float from, Points& shuffled) const {
    shuffled.clear();
    if (auto vehicle = PlayersVehicle())
        FindOptionalPoints(vehicle->Transform().Position(), from, spawnFromDistance + spawnRange, shuffled);
}

bool PedestrianManager::HasRoom(const SpawnPoint& point) const {
    Handle<TrafficLineGroup> lane =
        TrafficLineGroup::FindGroup(Config()->trafficPointType, point.data->groupId);
    return lane && lane->ObjectsOnGroup < Config()->maxBehavioursPerGroup &&
           !IsBesideTrailer(point.Position()) &&
           !IsNearOthers(point.Position(), spawnDistanceToOtherPedestrians);
}

Routine PedestrianManager::KeepSpawning() {
    Points ring;
    while (true) {
        co_await NextFrame(2);
        FindPoints(spawnFromDistance, ring);
        // Frames pass between points, so the conditions are tested anew for each one. At most one
        // person is made per frame, and points without room are passed over.
        for (std::size_t i = 0; i < ring.size() && !MustWait(); ++i) {
            if (HasRoom(*ring[i]) && !SpawnTrafficBehaviour(0, ring[i])) {
                co_await Seconds(0.5);
                break; // the player has driven on
            }
            co_await NextFrame();
        }
    }
}

Routine PedestrianManager::KeepDespawning() {
    const Entities& people = ActiveTrafficBehaviours();
    while (true) {
        co_await NextFrame();
        // The list is live and may shrink during a pause, hence the second test of i. If it falls
        // from ten to four after i was 7, then 6 is out of range and the pass starts again.
        // MustWait also makes sure that there is a vehicle to measure from.
        for (std::size_t i = people.size(); i-- > 0 && i < people.size() && !MustWait();) {
            Handle<PedestrianBehaviour> person = As<PedestrianBehaviour>(people[i]);
            if (!person) break;
            bool isFar = Distance(person->Position(), PlayersVehicle()->Transform().Position()) >=
                         Config()->despawnDistance;
            // The fallen go at any distance, but like the others only when long unseen.
            if ((isFar || person->Crashed) && person->IsLongUnseen()) {
                DisableEntity(*person);
                co_await NextFrame();
                break;
            }
            if (IsFramesLastCheck(i)) co_await NextFrame();
        }
    }
}

} // namespace TrafficSystem
