/*
 * Answers what screens ask about a mission by looking through its components, objectives and
 * requirements. The functions keep no state, so each call reads the mission and the level list
 * afresh. A missing component gives an empty list, null, zero or false, which callers can show as
 * it is. BestMedal builds on Challenges, while OpensNext and ShowAttemptsLeft find their
 * requirement through the Requirement template.
 */
#include "game/missions/ui/MissionFacts.h"

#include "engine/base/Text.h"
#include "framework/missions/ChallengesComponent.h"
#include "framework/missions/requirements/MissionsCompletionRequirement.h"
#include "framework/ui/localization/Label.h"
#include "framework/ui/localization/LocalizedText.h"
#include "framework/ui/localization/Translation.h"
#include "game/common/catalogues/VehiclesInfo.h"
#include "game/missions/model/LevelsConfigHelper.h"
#include "game/missions/objectives/GhostRaceObjective.h"
#include "game/missions/objectives/MultiplayerHitObjective.h"
#include "game/missions/requirements/AttemptsRequirement.h"
#include "game/missions/requirements/VehicleRequirements.h"

namespace Lotmark::MissionFacts {

using namespace engine;
using namespace Nembrio::Missions;
using Nembrio::Localization::Labelled;

// The order decides where several hold: a mission for several vehicles is MultiVehicle even if it
// is multiplayer, and a generated multiplayer one is Multiplayer.
Kind KindOf(const LotmarkMission& mission) {
    if (mission.IsMultiVehicle()) return Kind::MultiVehicle;
    if (mission.IsMultiplayer()) return Kind::Multiplayer;
    return mission.IsGenerated() ? Kind::Generated : Kind::Career;
}

bool OpensNext(const LotmarkMission& mission) {
    const std::string id = mission.Identifier();
    // The mission itself counts as won, so the answer is the same before and after its win. An id
    // that finds no mission counts as not won.
    auto isWon = [&](const std::string& before) {
        Ref<LotmarkMission> earlier = LevelsConfigHelper::GetMission(before);
        return before == id || (earlier && earlier->WasCompleted());
    };
    auto waitsForItAlone = [&](const Ref<LotmarkMission>& next) {
        // If the next one requires A and B and this is B, it passes only once A was completed. The
        // count keeps out missions that do not name this one, among them those with an empty list.
        auto needs = Requirement<Presets::MissionsCompletionRequirement>(*next);
        return needs && std::ranges::count(needs->requiredMissions, id) > 0 &&
               std::ranges::all_of(needs->requiredMissions, isWon);
    };
    return KindOf(mission) == Kind::Career &&
           std::ranges::any_of(LevelsConfigHelper::GetAllMissions(), waitsForItAlone);
}

Rewards OwnRewards(const LotmarkMission& mission) {
    return mission.GetFirstComponent<RewardsComponent>() ? mission.Rewards() : Rewards();
}

LotmarkMission::List<ChallengeBase> Challenges(const LotmarkMission& mission) {
    if (!mission.GetFirstComponent<ChallengesComponent>()) return {};
    return mission.Challenges();
}

int BestMedal(const LotmarkMission& mission) {
    int best = mission.WasCompleted() ? 1 : 0, medal = 1;
    for (const Ref<ChallengeBase>& challenge : Challenges(mission)) {
        // The number goes up for lost challenges too, so the highest one won decides and gaps do
        // not matter. With the first challenge lost and the second won the result is 3.
        ++medal;
        if (challenge->WasCompleted()) best = medal;
    }
    return best;
}

bool RacesGhosts(const LotmarkMission& mission) {
    auto objectives = mission.GetFirstComponent<ObjectivesComponent>();
    auto race = objectives ? objectives->GetFirstObjective<GhostRaceObjective>() : nullptr;
    // A race that can fail the mission is an ordinary objective and does not count here.
    return race && !race->canFailMission;
}

Ref<LotmarkTargetTimeObjective> TimeLimit(const LotmarkMission& mission) {
    auto objectives = mission.GetFirstComponent<ObjectivesComponent>();
    return objectives ? objectives->GetFirstObjective<LotmarkTargetTimeObjective>() : nullptr;
}

Ref<Missions::Police::MultiplayerHitObjective> Chase(const LotmarkMission& mission) {
    auto objectives = mission.GetFirstComponent<ObjectivesComponent>();
    return objectives ? objectives->GetFirstObjective<Missions::Police::MultiplayerHitObjective>() : nullptr;
}

std::vector<std::string> RequiredVehicles(const LotmarkMission& mission) {
    std::vector<std::string> vehicles;
    if (!mission.GetFirstComponent<RequirementsComponent>()) return vehicles;
    for (const Ref<RequirementBase>& requirement : mission.Requirements()) {
        // Requirements that do not concern the vehicle are passed over and leave the list as it
        // was.
        if (auto* onVehicle = dynamic_cast<IVehicleRequirement*>(requirement.Get()))
            vehicles = onVehicle->GetAllowedVehiclesID();
    }
    return vehicles;
}

std::string LentVehicle(const LotmarkMission& mission) {
    // The catalogue is asked for the item only after it is known to contain it. A vehicle with a
    // garage entry is not lent, so it gives an empty string as well.
    if (!VehiclesInfo::ContainsItem(mission.defaultVehicle)) return "";
    return VehiclesInfo::GetItem(mission.defaultVehicle)->garage.empty() ? mission.defaultVehicle : "";
}

void ShowAttemptsLeft(Nembrio::UI::Label& label, const LotmarkMission& mission) {
    auto attempts = Requirement<AttemptsRequirement>(mission);
    // The label is switched both ways, since the same one may have been hidden for the mission
    // before.
    label.Object().SetActive(bool(attempts));
    if (!attempts) return;
    const int left = attempts->AttemptsLeft();
    // Two or more, exactly one, and zero or less each have their own key. The number is passed
    // along with all three.
    label.SetText(left > 1    ? "missions.startsLeft"
                  : left == 1 ? "missions.lastStart"
                              : "missions.noAttempts",
                  std::to_string(left));
}

std::string ScoreLine(const IObjective& objective, const std::string& value) {
    if (objective.GetScoreText().empty()) return value;
    auto line = Make<Nembrio::Localization::LocalizedText>(objective.GetScoreText());
    line->SetRawStringParameter(0, value);
    // If the value cannot be found in the finished line, the text had no place for it, and
    // Labelled puts the two together.
    return Contains(line->Value(), value) ? line->Value() : Labelled(line->Value(), value);
}

} // namespace Lotmark::MissionFacts
