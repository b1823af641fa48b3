/*
 * Keeps the list of people inside a trigger and turns raw collider events into one enter and one
 * exit hook per stay. A person leaves the list through OnTriggerExit or through his Despawned
 * event, and both end in Release.
 */
#include "game/world/pedestrians/AgentTrigger.h"

#include "engine/physics/Collider.h"
#include "engine/scene/SceneObject.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(AgentTrigger) {
    c.Base<Component>();
}

bool AgentTrigger::Holds(INavMeshAgent& agent) const {
    return std::ranges::count(pedestriansInTrigger, Handle<INavMeshAgent>(&agent)) > 0;
}

void AgentTrigger::OnTriggerEnter(Handle<Collider> other) {
    if (!other || !other->IsActive()) return; // an earlier trigger of this step has taken him away
    Handle<INavMeshAgent> agent = other->GetAbove<INavMeshAgent>();
    if (!agent) {
        // Other objects have no Despawned event to take them off the list, so those gone or
        // inactive are swept out here.
        std::erase_if(otherObjectsInTrigger,
                      [](const Handle<SceneObject>& old) { return !old || !old->IsActive(); });
        otherObjectsInTrigger.push_back(&other->Object());
        return OnOtherEnter(*other);
    }
    // A second collider of the same person must not count as another entry.
    if (Holds(*agent)) return;
    pedestriansInTrigger.push_back(agent);
    agent->Despawned.Add(this, &AgentTrigger::Release);
    OnAgentEnter(*agent);
}

void AgentTrigger::OnTriggerExit(Handle<Collider> other) {
    if (!other) return;
    if (Handle<INavMeshAgent> agent = other->Object().GetAbove<INavMeshAgent>(true)) return Release(*agent);
    std::erase(otherObjectsInTrigger, Handle<SceneObject>(&other->Object()));
    OnOtherExit(*other);
}

void AgentTrigger::Release(INavMeshAgent& agent) {
    // Whichever of exit and despawn comes second finds nothing to erase and stops here, so
    // OnAgentExit runs once.
    if (std::erase(pedestriansInTrigger, Handle<INavMeshAgent>(&agent)) == 0) return;
    agent.Despawned.Remove(this, &AgentTrigger::Release);
    OnAgentExit(agent);
}

} // namespace Lotmark
