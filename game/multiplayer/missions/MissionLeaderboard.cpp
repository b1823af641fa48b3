#include "game/multiplayer/missions/MissionLeaderboard.h"

#include "engine/physics/Collider.h"
#include "engine/physics/RigidBody.h"
#include "engine/scene/SceneObject.h"
#include "framework/core/logging/Log.h"
#include "framework/networking/Networking.h"
#include "game/common/properties/SharedProperties.h"
#include "game/flow/states/GameplayState.h"
#include "game/missions/model/LevelsConfigHelper.h"
#include "game/missions/objectives/GhostRaceObjective.h"
#include "game/multiplayer/session/NetworkingPlayerExtension.h"
#include "game/rewind/ghosts/Ghost.h"
#include "game/vehicles/entities/CompoundVehicle.h"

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
    if (ghostRaceObjective) ghostRaceObjective->OnWaypointsFinished();
}

void MissionLeaderboard::OnCreated() {
    GameplayState::LevelPreload.Add(this, &MissionLeaderboard::HandleLevelPreload);
    GameplayState::GameStarted.Add(this, &MissionLeaderboard::CollectGhostRace);
}

void MissionLeaderboard::OnDestroyed() {
    ghostRaceObjective = nullptr;
    contestants.clear();
}

void MissionLeaderboard::HandleLevelPreload() {
    ghostRaceObjective = nullptr;
    const Ref<LotmarkMission>& mission = LevelsConfigHelper::lastLoadedMission;
    if (!mission) return Nembrio::Log::Error("Mission is null");
    for (const auto& objective : mission->Objectives()) {
        if (!ghostRaceObjective) ghostRaceObjective = As<GhostRaceObjective>(objective);
    }
}

void MissionLeaderboard::CollectGhostRace() {
    if (!ghostRaceObjective) return;
    contestants.clear();
    auto enter = [](std::string name, Handle<engine::Transform> tracked) -> Contestant& {
        Contestant& contestant = *contestants.emplace_back(Make<Contestant>());
        contestant.name = std::move(name);
        contestant.playerTransform = tracked;
        return contestant;
    };
    for (const Handle<Ghost>& part : Ghost::ghosts) {
        if (part->IsMaster()) enter("Ghost " + std::to_string(contestants.size()), part->body);
    }
    Handle<CompoundVehicle> car = GameplayState::PlayersVehicle();
    Ref<Nembrio::Networking::IPlayer> me = Nembrio::Networking::myPlayer();
    if (car && me)
        enter(Multiplayer::NetworkingPlayerExtension::PlayerName(me), &car->Transform()).player = me;
}

} // namespace Lotmark
