/*
 * Keeps people walking near the player's car. Initialize reads the settings, fills the pool and
 * subscribes to the level events; a loaded level starts SpawnRoutine and an unloaded one stops it.
 * About once a second the routine gathers spawn points around the car, lets DespawnAgents clear
 * people away and fills the gaps up to maxActiveAgents, one person a frame. Touch is separate from
 * this and decides whether a car has hit somebody or he steps aside.
 */
#include "game/world/pedestrians/NavMeshManager.h"

#include "engine/base/Clock.h"
#include "engine/physics/Collider.h"
#include "engine/physics/RigidBody.h"
#include "framework/core/Core.h"
#include "framework/core/config/Config.h"
#include "framework/core/logging/Log.h"
#include "game/common/GameplayEvents.h"
#include "game/flow/states/LoadingCover.h"
#include "game/vehicles/PlayersCar.h"
#include "game/vehicles/cameras/PlayersView.h"
#include "game/vehicles/entities/CompoundVehicle.h"
#include "game/vehicles/entities/Trailer.h"
#include "game/world/pedestrians/NavMeshPointsContainer.h"
#include "game/world/pedestrians/agents/StepAside.h"

namespace Lotmark {

using namespace engine;
using Nembrio::Log;

DESCRIBE(NavMeshManager) {
    c.Base<Described>();
}

void NavMeshManager::Initialize() {
    // The class name is the key, so each derived manager has settings of its own.
    std::string configKey(GetClass().ShortName());
    Log::InfoFormat("<color=cyan>{0} Initialize </color>", configKey);
    config = Core::Config()->GetDeserializedPropertyTree<NavMeshAgentConfig>(configKey);
    // Leaves before the pool is made and the events are subscribed to, so a disabled manager has
    // its config and nothing else.
    if (!config->agentsEnabled) return Log::InfoFormat("<color=cyan> {0} disabled </color>", configKey);
    CreateAgentsPool();
    SetPointsContainerRef();
    // The handler is virtual, so a derived class's override is what the event reaches.
    GameplayEvents::LevelLoaded.Add(this, &NavMeshManager::GameplayState_LevelLoaded);
    GameplayEvents::LevelUnloaded.Add(this, &NavMeshManager::OnLevelUnload);
}

void NavMeshManager::Deinitialize() {
    StopSpawning();
    GameplayEvents::LevelLoaded.Remove(this, &NavMeshManager::GameplayState_LevelLoaded);
    GameplayEvents::LevelUnloaded.Remove(this, &NavMeshManager::OnLevelUnload);
    // The loop walks a list of its own, so a despawning person may change activeAgents. The pool
    // and the parent object go only after everybody is back.
    for (const Handle<INavMeshAgent>& agent : std::exchange(activeAgents, {})) {
        if (agent) agent->Despawn();
    }
    Pool = {};
    if (agentsParent) agentsParent->Destroy();
}

void NavMeshManager::CreateAgentsPool() {
    Pool.Create(*this, agentsParent);
    maxActiveAgents = Pool.Count();
}

void NavMeshManager::SetPointsContainerRef() {
    if (!NavMeshPointsContainer::Instance()) return Log::Error("no NavMeshPointsContainer");
    pointsContainer = NavMeshPointsContainer::Instance();
}

void NavMeshManager::GameplayState_LevelLoaded() {
    if (!spawning.IsRunning()) spawning = Start(SpawnRoutine());
}

void NavMeshManager::OnLevelUnload() {
    StopSpawning();
    // Lets the next level report the same error again.
    reported.clear();
}

// Metres per second at which a car has come at him. Who walks into its side was not run down, however fast it
// passes.
static float SpeedTowards(const Collider& car, const StepAside& person) {
    constexpr float chest = 0.9f; // metres
    const Vector3 velocity = car.Body()->Velocity();
    // How he stood to the car before its last step, in which a fast one drives far into him.
    const Vector3 place =
        person.Transform().Position() + Vector3::Up() * chest + velocity * Clock::StepTime();
    const Vector3 way = (place - car.ClosestPoint(place)).WithY(0);
    Vector3 push = velocity;
    if (const auto trailer = car.GetAbove<Trailer>()) { // before it is only the gap behind its truck
        const Vector3 ahead = trailer->Transform().Forward();
        push -= ahead * std::max(0.0f, Dot(velocity, ahead));
    }
    // No direction is left when he is inside the collider, so the whole speed counts. Otherwise
    // only the part towards him does: a car passing at 10 with him square to its side gives 0.
    return way == Vector3() ? push.Length() : std::max(0.0f, Dot(push, way.Normalized()));
}

bool NavMeshManager::Touch(const Collider& car, const Handle<StepAside>& person) const {
    // Somebody already stepping aside is neither hit nor started again.
    if (person && person->IsTouched()) return false;
    const float speed = !car.Body() ? 0
                        : person    ? SpeedTowards(car, *person)
                                    : car.Body()->Velocity().Length();
    const float squaredSpeed = speed * speed;
    Log::InfoFormat("<color=red>Collision velocity sqrMagnitude: {0} ,</color>", squaredSpeed);
    // Both sides are squares: with a threshold of 1, a speed of 0.5 gives 0.25 and he steps aside,
    // while 2 gives 4 and is a hit.
    const bool isHit = squaredSpeed >= config->sqrCollisionTreshold;
    if (!isHit && person) person->Begin();
    return isHit;
}

void NavMeshManager::ReportOnce(const std::string& error) {
    if (reported.insert(error).second) Log::Error(error);
}

Routine NavMeshManager::SpawnRoutine() {
    Log::Info("<color=lime>NavMeshManager Started spawning</color>");
    while (true) {
        GetSpawnPoints(spawnpoints);
        if (!spawnpoints.empty()) {
            DespawnAgents();
            for (int missing = maxActiveAgents - int(activeAgents.size()); missing > 0; --missing) {
                SpawnOne();
                // One person a frame spreads the cost. Things may change in between, which is why
                // SpawnOne checks the limits and the points anew.
                co_await NextFrame();
            }
        }
        co_await Seconds(1);
    }
}

void NavMeshManager::SpawnOne() {
    if (Pool.Count() == 0 || std::ssize(activeAgents) >= maxActiveAgents) return;
    auto free = std::ranges::find_if(
        spawnpoints, [](const Handle<NavMeshPoint>& point) { return point && point->CanSpawn(); });
    // The point is found before anybody is taken, since a person taken from the pool without a
    // place would be lost to it.
    if (free == spawnpoints.end()) return;
    Handle<INavMeshAgent> agent = Pool.TakeRandom();
    agent->Spawn(*free);
    agent->SetNewTarget(config->idleTime, nullptr);
}

void NavMeshManager::GetSpawnPoints(Points& candidates) {
    candidates.clear();
    Handle<CompoundVehicle> vehicle = PlayersCar::Vehicle();
    if (!vehicle || !pointsContainer) return;
    float range = config->spawnRangeFromPlayer;
    Vector3 car = vehicle->Transform().Position(),
            ahead = car + vehicle->Transform().Forward() * (0.3f * range);
    pointsContainer->QueryRange({car, Vector3::One() * range}, candidates);
    const bool isCurtainUp = LoadingCover::IsGone();
    // The tree answers with whole leaves, which may reach far.
    std::erase_if(candidates, [&](const Handle<NavMeshPoint>& point) {
        // The circle is shifted forward by 0.3 of the range: at 10 metres its centre lies 3 ahead,
        // so a point 8 behind the car is 11 away and drops out.
        if (!point || !point->isSpawnPoint || Distance(point->Position(), ahead) > range) return true;
        const float distance = Distance(point->Position(), car);
        // Behind the loading cover nobody can see a person appear, so only the minimum distance
        // holds then.
        return distance < config->minSpawnDistnace ||
               (isCurtainUp && distance < config->spawnInViewDistance &&
                PlayersView::Shows(point->Position()));
    });
    // People are wanted where he will be by the time they have spread.
    constexpr float spreading = 10; // seconds
    const Vector3 soon = car + vehicle->Body()->Velocity() * spreading;
    // SpawnOne takes the first free point, so this order is the preference. At 15 metres per
    // second the aim lies 150 ahead and the foremost points win; for a standing car the nearest
    // do.
    std::ranges::sort(candidates, {},
                      [&](const Handle<NavMeshPoint>& point) { return Distance(point->Position(), soon); });
}

} // namespace Lotmark
