/*
 * Records the reported faults with their times, and lists their names when a mission finishes.
 * Going back in time removes what lies ahead, and loading a level starts afresh. Repeats are kept
 * while driving and merged only for the list.
 */
#include "game/missions/ui/LessonFaults.h"

#include "framework/ui/localization/Label.h"
#include "framework/ui/localization/LocalizedText.h"
#include "framework/ui/localization/Translation.h"
#include "game/common/GameplayEvents.h"
#include "game/common/Moment.h"
#include "game/common/properties/SharedProperties.h"
#include "game/missions/model/LotmarkMission.h"
#include "game/missions/scoring/BasePoints.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(LessonFaults) {
    c.Base<Component>().FIELD(label);
}

void LessonFaults::OnCreated() {
    BasePoints::FaultTold.Add(this, [this](const std::string& rule) {
        // Each breach gets its own entry. If one at 20 and one at 50 seconds are followed by a
        // return to 30, the first still counts.
        faults.push_back({rule, SharedProperties::ElapsedTime()->Value()});
    });
    Moment::WentBack.Add(this, &LessonFaults::ForgetWhatIsAhead);
    GameplayEvents::LevelLoaded.Add(this, [this] { faults.clear(); });
    LotmarkMission::MissionFinished.Add(this, [this](LotmarkMission&) { ShowList(); });
}

void LessonFaults::ForgetWhatIsAhead() {
    std::erase_if(faults, [now = SharedProperties::ElapsedTime()->Value()](const Fault& fault) {
        return fault.time > now;
    });
}

void LessonFaults::ShowList() {
    std::vector<std::string> names;
    for (const Fault& fault : faults) {
        std::string name = Make<Nembrio::Localization::LocalizedText>(fault.rule)->Value();
        // Compares the translated names and not the keys, so two rules that read alike take one
        // place. The order is that of the first breach.
        if (std::ranges::count(names, name) == 0) names.push_back(name);
    }
    label->Object().SetActive(!names.empty());
    if (!names.empty()) label->SetText("lesson.faults", Nembrio::Localization::Listed(names));
}

} // namespace Lotmark
