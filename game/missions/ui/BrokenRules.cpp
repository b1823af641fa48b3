/*
 * Gathers the rules that the scoring reports as broken, each with the time of its first breach.
 * Going back in time drops the later ones, and loading a level drops them all. When a mission
 * finishes, its outcome chooses the text, and the names of the rules are filled into it.
 */
#include "game/missions/ui/BrokenRules.h"

#include "framework/ui/localization/Label.h"
#include "framework/ui/localization/LocalizedText.h"
#include "framework/ui/localization/Translation.h"
#include "game/common/GameplayEvents.h"
#include "game/common/Moment.h"
#include "game/common/properties/SharedProperties.h"
#include "game/missions/model/LevelSettings.h"
#include "game/missions/scoring/BasePoints.h"
#include "game/missions/scoring/ComfortPointsObjective.h"
#include "game/missions/scoring/LoadedObjective.h"
#include "game/missions/ui/MissionFacts.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(BrokenRules) {
    c.Base<Component>().FIELD(label);
}

namespace {

bool HaveFaultsCostGold(const LotmarkMission& mission) {
    const auto challenges = MissionFacts::Challenges(mission);
    // The last challenge is the one for gold, and back() needs a list that is not empty.
    if (!mission.IsCompleted() || challenges.empty()) return false;
    const auto limit = challenges.back()->objectivesComponent->GetFirstObjective<ComfortPointsObjective>();
    return limit && limit->IsExceeded();
}

// None where they did no harm.
const char* TextFor(const LotmarkMission& mission) {
    // Asked first, so a lesson lists the faults whether it was won or lost.
    if (LevelSettings::Instance() && LevelSettings::Instance()->teachesRules) return "lesson.faults";
    if (HaveFaultsCostGold(mission)) return "missions.faultsForGold";
    return IsLostBy<ComfortPointsObjective>() ? "missions.faults" : nullptr;
}

} // namespace

void BrokenRules::OnCreated() {
    BasePoints::FaultTold.Add(this, &BrokenRules::Note);
    Moment::WentBack.Add(this, &BrokenRules::ForgetWhatIsAhead);
    GameplayEvents::LevelLoaded.Add(this, [this] { faults.clear(); });
    LotmarkMission::MissionFinished.Add(this, &BrokenRules::ShowList);
}

void BrokenRules::Note(const std::string& rule) {
    // Keeping the first time matters for going back. With breaches at 20 and 50 seconds and a
    // return to 30, the rule stays listed, because 20 is not ahead.
    if (std::ranges::count(faults, rule, &Fault::rule) == 0)
        faults.push_back({rule, SharedProperties::ElapsedTime()->Value()});
}

void BrokenRules::ForgetWhatIsAhead() {
    std::erase_if(faults, [now = SharedProperties::ElapsedTime()->Value()](const Fault& fault) {
        // A fault at the very moment returned to stays. One that is dropped can be noted again
        // with its new time.
        return fault.time > now;
    });
}

void BrokenRules::ShowList(const LotmarkMission& mission) {
    std::vector<std::string> names;
    for (const Fault& fault : faults)
        names.push_back(Make<Nembrio::Localization::LocalizedText>(fault.rule)->Value());
    const char* text = TextFor(mission);
    // Both are needed: a reason to tell of faults, and at least one to name.
    label->Object().SetActive(text && !names.empty());
    if (text) label->SetText(text, Nembrio::Localization::Listed(names));
}

} // namespace Lotmark
