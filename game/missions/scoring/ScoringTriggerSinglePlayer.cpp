#include "game/missions/scoring/ScoringTriggerSinglePlayer.h"

#include "engine/physics/Collider.h"
#include "game/flow/states/GameplayState.h"
#include "game/missions/model/LevelsConfigHelper.h"

#include <algorithm>

namespace Lotmark {

using namespace engine;

DESCRIBE(ScoringTriggerSinglePlayer) {
    c.Base<Component>().FIELD(trackedTags).FIELD(pointsOnCollision).FIELD(possibleInteractionsWithCollider);
    c.FIELD(possibleInteractionsWithObject).FIELD(onScored);
}

void ScoringTriggerSinglePlayer::OnCreated() {
    GameplayState::LevelLoaded.Add(this, &ScoringTriggerSinglePlayer::BeginLevel);
}

void ScoringTriggerSinglePlayer::BeginLevel() {
    const Ref<LotmarkMission>& mission = LevelsConfigHelper::lastLoadedMission;
    if (!mission) return;
    missionData = &mission->GetData();
    missionData->SetScore(0);
    occupants.Clear();
    interactionsWithCollider = 0;
    objectsInteractions.clear();
}

void ScoringTriggerSinglePlayer::OnTriggerEnter(Handle<Collider> other) {
    if (std::ranges::count(trackedTags, other->Object().Tag()) == 0) return;
    if (!occupants.Enter(*this, other) || !missionData) return;
    if (possibleInteractionsWithCollider != 0 && interactionsWithCollider >= possibleInteractionsWithCollider)
        return;
    ++interactionsWithCollider;
    if (!CountInteraction(&other->Object())) return;
    onScored.Run();
    missionData->SetScore(missionData->Score() + pointsOnCollision);
}

bool ScoringTriggerSinglePlayer::CountInteraction(Handle<SceneObject> object) {
    if (possibleInteractionsWithObject == 0) return true;
    auto known = std::ranges::find(objectsInteractions, object, &ObjectInteractions::interactedObject);
    if (known == objectsInteractions.end()) known = objectsInteractions.insert(known, {object});
    if (known->interactions >= possibleInteractionsWithObject) return false;
    ++known->interactions;
    return true;
}

} // namespace Lotmark
