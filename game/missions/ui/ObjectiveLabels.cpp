/*
 * Puts into words what a mission asks, for lists, for the panel of the running level and for the
 * table of medals. Task texts travel as localization keys, while targets are finished strings
 * built by the helpers below, mostly through MissionFacts::ScoreLine. An empty string stands for
 * nothing to say throughout, and each class decides how that looks: a blank, a hidden label or a
 * dash.
 */
#include "game/missions/ui/ObjectiveLabels.h"

#include "engine/base/Text.h"
#include "framework/core/logging/Log.h"
#include "framework/ui/localization/Label.h"
#include "game/missions/model/LevelsConfigHelper.h"
#include "game/missions/model/ParkingMissionPresentation.h"
#include "game/missions/scoring/ComfortPointsObjective.h"
#include "game/missions/ui/MissionFacts.h"

namespace Lotmark {

using namespace engine;

using Nembrio::UI::Label;

DESCRIBE(UIObjectiveListElement) {
    c.Base<Component>().FIELD(label);
}

DESCRIBE(ObjectivePanel) {
    c.Base<Component>().FIELD(objectiveLabel);
}

DESCRIBE(UIObjectivesTargets) {
    c.Base<Component>().FIELD(bronzeObjectiveTarget).FIELD(silverObjectiveTarget).FIELD(goldObjectiveTarget);
    c.FIELD(missionObjectiveTarget).FIELD(wonMarks);
}

DESCRIBE(UIRequirementListElement) {
    c.Base<Component>().FIELD(label);
}

namespace {

// Empty when the mission has no presentation of this type; the callers rely on that instead of
// testing for the presentation themselves.
std::string TaskKeyOf(const LotmarkMission& mission) {
    auto shown = mission.GetPresentation<ParkingMissionPresentation>();
    return shown ? shown->description : "";
}

// A time needs no name: figures with a colon say enough, below each of three medals.
std::string TargetOf(const IObjective& objective) {
    if (dynamic_cast<const LotmarkTargetTimeObjective*>(&objective)) return objective.GetCompletionValue();
    return MissionFacts::ScoreLine(objective, objective.GetCompletionValue());
}

// Whoever breaks one of these has lost.
std::string LimitsOf(const LotmarkMission& mission, const LotmarkTargetTimeObjective& time) {
    // The objectives component is used without a check, so the time passed in must be one of this
    // mission's own objectives, as the result of TimeLimit is.
    auto faults = mission.GetFirstComponent<Nembrio::Missions::ObjectivesComponent>()
                      ->GetFirstObjective<ComfortPointsObjective>();
    return faults ? TargetOf(time) + "\n" + TargetOf(*faults) : TargetOf(time);
}

// A challenge may ask several things, each of which gets a line.
std::string TargetOf(const LotmarkMission& mission, std::size_t index) {
    auto challenges = MissionFacts::Challenges(mission);
    // A mission with fewer challenges than medals gives an empty target, which SetObjective shows
    // as a dash.
    if (index >= challenges.size()) return "";
    const auto& objectives = challenges[index]->objectivesComponent->Objectives();
    std::vector<std::string> lines;
    for (const auto& objective : objectives) {
        // Objectives are handed over one at a time so that each can give a line of its own. Those
        // that yield no IObjective are left out.
        if (auto scoring = LotmarkMission::GetIObjectiveFromObjectives({objective}))
            lines.push_back(TargetOf(*scoring));
    }
    // Reported only if the challenge has objectives and none of them gave a line. A challenge
    // without objectives passes silently.
    if (lines.empty() && !objectives.empty())
        Nembrio::Log::ErrorFormat("There in no IObjective on {0}. challenge on {1}", index,
                                  mission.Identifier());
    return Join(lines, "\n");
}

} // namespace

std::string UIObjectiveListElement::Text() const {
    return label->Text();
}

void UIObjectiveListElement::SetText(const std::string& key) {
    // An empty key blanks the label directly instead of being looked up as a key.
    key.empty() ? label->SetTextDirectly("") : label->SetText(key);
    Nembrio::Log::Info("<color=purple>Objective local key: </color>" + key);
}

void UIObjectiveListElement::SetObjective(const LotmarkMission& mission) {
    SetText(TaskKeyOf(mission));
}

void ObjectivePanel::OnEnabled() {
    const Ref<LotmarkMission>& mission = LevelsConfigHelper::LoadedMission();
    std::string key = mission ? TaskKeyOf(*mission) : "";
    // Set on every showing, so a label hidden for one level comes back with the next that has a
    // task.
    objectiveLabel->Object().SetActive(!key.empty());
    if (!key.empty()) objectiveLabel->SetText(key);
}

void UIObjectivesTargets::SetObjective(const LotmarkMission& mission) {
    auto show = [](const Handle<Label>& label, const std::string& target) {
        if (label) label->SetTextDirectly(target.empty() ? "–" : target);
    };
    Ref<LotmarkTargetTimeObjective> limit = MissionFacts::TimeLimit(mission);
    // A time limit on the mission itself comes first, even for a generated one. Failing that, a
    // generated mission takes its first challenge, and any other needs only to be finished. That
    // last text is a key, so it goes through SetText and needs its own check for a missing label.
    if (limit)
        show(bronzeObjectiveTarget, LimitsOf(mission, *limit));
    else if (mission.IsGenerated())
        show(bronzeObjectiveTarget, TargetOf(mission, 0));
    else if (bronzeObjectiveTarget)
        bronzeObjectiveTarget->SetText("missions.justFinish");
    // In a generated mission challenges 0, 1 and 2 are bronze, silver and gold. Elsewhere bronze
    // has no challenge, so silver is 0 and gold is 1.
    std::size_t silver = mission.IsGenerated() ? 1 : 0;
    show(silverObjectiveTarget, TargetOf(mission, silver));
    show(goldObjectiveTarget, TargetOf(mission, silver + 1));

    // Must come before the return below, or a table without the mission label would keep its old
    // marks.
    ShowWonMedals(mission);
    if (!missionObjectiveTarget) return;
    missionObjectiveTarget->Object().SetActive(!mission.missionTargetToDisplay.empty());
    if (!mission.missionTargetToDisplay.empty())
        missionObjectiveTarget->SetText(mission.missionTargetToDisplay,
                                        limit ? limit->GetCompletionValue() : "");
}

void UIObjectivesTargets::ShowWonMedals(const LotmarkMission& mission) {
    const auto challenges = MissionFacts::Challenges(mission);
    for (std::size_t medal = 0; medal < wonMarks.size(); ++medal) {
        // Mark 0 follows the mission, and mark n follows challenge n - 1. With two challenges a
        // fourth mark stays off, since the bound is tested before the list is read.
        const bool isWon = medal == 0 ? mission.WasCompleted()
                                      : medal <= challenges.size() && challenges[medal - 1]->WasCompleted();
        // Generated missions switch all marks off, whatever was won.
        wonMarks[medal]->SetActive(isWon && !mission.IsGenerated());
    }
}

std::string UIRequirementListElement::Text() const {
    return label->Text();
}

// Takes finished text, not a key, unlike SetText of the objective element.
void UIRequirementListElement::SetText(std::string_view rawText) {
    label->SetTextDirectly(rawText);
}

Color UIRequirementListElement::Color() const {
    return label->Color();
}

// The type needs its namespace here: inside the parameter list the plain name would find the
// member function Color.
void UIRequirementListElement::SetColor(const engine::Color& color) {
    label->SetColor(color);
}

} // namespace Lotmark
