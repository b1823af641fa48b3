#pragma once

#include "engine/scene/Component.h"
#include "game/world/pedestrians/INavMeshAgent.h"

namespace Lotmark {

// A trigger that knows the people inside it.
class AgentTrigger : public engine::Component {
    DESCRIBED(AgentTrigger)

public:
    std::vector<engine::Handle<INavMeshAgent>> pedestriansInTrigger;
    std::vector<engine::Handle<engine::SceneObject>> otherObjectsInTrigger;

    bool Holds(INavMeshAgent& agent) const;

    void OnTriggerEnter(engine::Handle<engine::Collider> other) override;
    void OnTriggerExit(engine::Handle<engine::Collider> other) override;

protected:
    virtual void OnAgentEnter(INavMeshAgent&) {}
    virtual void OnAgentExit(INavMeshAgent&) {} // also when he is taken away
    virtual void OnOtherEnter(engine::Collider&) {}
    virtual void OnOtherExit(engine::Collider&) {}

private:
    void Release(INavMeshAgent& agent);
};

} // namespace Lotmark
