#include "game/multiplayer/missions/MissionLeaderboard.h"

#include "engine/physics/Collider.h"
#include "engine/physics/RigidBody.h"
#include "engine/scene/SceneObject.h"
#include "game/common/properties/SharedProperties.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(MissionLeaderboard) {
    c.Base<Component>();
}

Ref<Contestant> MissionLeaderboard::ContestantOf(const Collider& collider) {
    Handle<RigidBody> body = collider.Body();
    for (const Ref<Contestant>& each : contestants) {
        const engine::Transform* own = each->playerTransform.Get();
        if (own == &collider.Transform() || (body && own == &body->Transform())) return each;
    }
    return nullptr;
}

void MissionLeaderboard::FinishGhost(Contestant& ghost) {
    if (std::exchange(ghost.state, Contestant::State::FINISHED) == Contestant::State::FINISHED) return;
    ghost.timeOnLastPoint = SharedProperties::ElapsedTime()->Value();
    GhostFinished.Raise(ghost);
}

} // namespace Lotmark
