#pragma once

#include "framework/missions/ChallengeBase.h"
#include "framework/missions/requirements/RequirementsComponent.h"
#include "game/missions/model/LotmarkMission.h"
#include "game/missions/objectives/LotmarkTargetTimeObjective.h"

namespace Nembrio::UI {
class Label;
}
namespace Lotmark::Missions::Police {
class MultiplayerHitObjective;
}

// What the screens around a mission read from it. A mission may lack any of its components.
namespace Lotmark::MissionFacts {

// Each has a layout of its own.
enum class Kind { Career, Generated, Multiplayer, MultiVehicle };
Kind KindOf(const LotmarkMission& mission);
bool OpensNext(const LotmarkMission& mission); // another waits for its win, and for nothing else

using Rewards = LotmarkMission::List<Nembrio::Missions::RewardBase>;
Rewards OwnRewards(const LotmarkMission& mission); // without those of its challenges
LotmarkMission::List<Nembrio::Missions::ChallengeBase> Challenges(const LotmarkMission& mission);
// Of all runs: 0 for none, 1 for its first win, then its challenges.
int BestMedal(const LotmarkMission& mission);
bool RacesGhosts(const LotmarkMission& mission); // which stand for its medals
engine::Ref<LotmarkTargetTimeObjective> TimeLimit(const LotmarkMission& mission); // these may be none
engine::Ref<Missions::Police::MultiplayerHitObjective> Chase(const LotmarkMission& mission);

// Those of its last requirement on the vehicle; empty when it has none.
std::vector<std::string> RequiredVehicles(const LotmarkMission& mission);
std::string LentVehicle(const LotmarkMission& mission); // empty when the player brings his own

// Says how many starts a time trial has left today. Any other mission hides the label.
void ShowAttemptsLeft(Nembrio::UI::Label& label, const LotmarkMission& mission);

// The value in the objective's own words, in the player's language. Words without a place for it go before
// it.
std::string ScoreLine(const IObjective& objective, const std::string& value);

template <class T>
engine::Ref<T> Requirement(const LotmarkMission& mission) {
    auto needs = mission.GetFirstComponent<Nembrio::Missions::RequirementsComponent>();
    return needs ? needs->GetFirstRequirement<T>() : nullptr;
}

} // namespace Lotmark::MissionFacts
