/*
 * Pays points for entries into a goal and takes them back when the game is rewound. A level load
 * starts the record afresh, an entry adds to it, and a rewind cuts its end off. The limits, the
 * map icon and the points to take back all come from that one list of interactions.
 */
#include "game/missions/scoring/ScoringTriggerSinglePlayer.h"

#include "engine/physics/Collider.h"
#include "game/common/GameplayEvents.h"
#include "game/common/Moment.h"
#include "game/common/properties/SharedProperties.h"
#include "game/missions/model/LevelsConfigHelper.h"
#include "game/world/map/NavigationPoint.h"

#include <algorithm>

namespace Lotmark {

using namespace engine;

DESCRIBE(ScoringTriggerSinglePlayer) {
    c.Base<Component>().FIELD(trackedTags).FIELD(pointsOnCollision).FIELD(possibleInteractionsWithCollider);
    c.FIELD(possibleInteractionsWithObject).FIELD(onScored);
}

void ScoringTriggerSinglePlayer::OnCreated() {
    GameplayEvents::LevelLoaded.Add(this, &ScoringTriggerSinglePlayer::BeginLevel);
    Moment::WentBack.Add(this, &ScoringTriggerSinglePlayer::TakeBackUndone);
}

void ScoringTriggerSinglePlayer::BeginLevel() {
    const Ref<LotmarkMission>& mission = LevelsConfigHelper::LoadedMission();
    if (!mission) return;
    missionData = &mission->GetData();
    missionData->SetScore(0);
    occupants.Clear();
    interactions.clear();
    ShowOnMap();
}

bool ScoringTriggerSinglePlayer::IsUsedUp() const {
    return possibleInteractionsWithCollider != 0 &&
           std::ssize(interactions) >= possibleInteractionsWithCollider;
}

void ScoringTriggerSinglePlayer::ShowOnMap() {
    if (Handle<NavigationPoint> point = Get<NavigationPoint>()) point->ShowState(IsUsedUp() ? "visited" : "");
}

void ScoringTriggerSinglePlayer::OnTriggerEnter(Handle<Collider> other) {
    if (std::ranges::count(trackedTags, other->Object().Tag()) == 0) return;
    // Enter comes first, so that occupants learns of this collider even while a rewind runs or no
    // mission is loaded; OnTriggerExit reports its leaving in any case.
    if (!occupants.Enter(*this, other) || !missionData || Moment::isRewinding) return;
    if (IsUsedUp()) return;
    // Has to be asked before the push, which would count itself: with a limit of 1, the first
    // entry finds 0 records and scores, but afterwards would find 1.
    const bool scores = !HasHadItsShare(other->Object());
    // An entry without points is recorded too, and uses up one of
    // possibleInteractionsWithCollider.
    interactions.push_back(
        {&other->Object(), SharedProperties::ElapsedTime()->Value(), scores ? pointsOnCollision : 0});
    ShowOnMap();
    if (!scores) return;
    onScored.Run();
    missionData->SetScore(missionData->Score() + pointsOnCollision);
}

bool ScoringTriggerSinglePlayer::HasHadItsShare(const SceneObject& object) const {
    return possibleInteractionsWithObject != 0 &&
           std::ranges::count(interactions, &object, [](const Interaction& each) {
               return each.object.Get();
           }) >= possibleInteractionsWithObject;
}

void ScoringTriggerSinglePlayer::TakeBackUndone() {
    const float now = SharedProperties::ElapsedTime()->Value();
    // The newest record is at the back, so the loop can stop at the first that is not later than
    // now. Records at 10, 14 and 17, rewound to 12: 17 and 14 go, 10 stays.
    for (; !interactions.empty() && interactions.back().time > now; interactions.pop_back())
        missionData->SetScore(missionData->Score() - interactions.back().points);
    ShowOnMap();
}

} // namespace Lotmark
