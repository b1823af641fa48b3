/*
 * Fills the head of a mission panel with title, number and symbol, and shows an icon for each rule
 * that counts. SetHeader works out from the mission which rules those are and closes the tips left
 * open by the mission before. Toggle keeps at most one tip open by closing all of them before it
 * opens one. OnFrame does the same for keyboard and gamepad, by watching which object the event
 * dispatcher has selected.
 */
#include "game/missions/ui/UIMissionHeader.h"

#include "engine/input/Input.h"
#include "engine/ui/EventDispatcher.h"
#include "engine/ui/Image.h"
#include "framework/core/logging/Log.h"
#include "framework/ui/localization/Label.h"
#include "game/missions/model/ParkingMissionPresentation.h"
#include "game/missions/scoring/ComfortPointsObjective.h"
#include "game/missions/ui/MissionFacts.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(UIMissionHeader::Rule) {
    c.FIELD(icon).FIELD(tip);
}

DESCRIBE(UIMissionHeader) {
    c.Base<Component>().FIELD(missionName).FIELD(missionNumber).FIELD(missionIcon);
    c.FIELD(time).FIELD(crashes).FIELD(confortPoints).FIELD(noRules);
    c.METHOD(ToggleTimeTooltip).METHOD(ToggleCrashTooltip).METHOD(ToggleConfortPointsTooltip);
    c.METHOD(ToggleNoRulesTooltip);
}

namespace {

// For its win or for a medal.
bool CountsFaults(const LotmarkMission& mission) {
    using Nembrio::Missions::ObjectivesComponent;
    // A mission or challenge without an objectives component simply counts no faults.
    auto counts = [](const Ref<ObjectivesComponent>& objectives) {
        return objectives && objectives->GetFirstObjective<ComfortPointsObjective>();
    };
    return counts(mission.GetFirstComponent<ObjectivesComponent>()) ||
           std::ranges::any_of(MissionFacts::Challenges(mission),
                               [&](const auto& challenge) { return counts(challenge->objectivesComponent); });
}

} // namespace

void UIMissionHeader::SetHeader(const LotmarkMission& mission) {
    // Logs an element that is missing and lets the caller skip it, so the rest of the header is
    // still filled. The number label and the icon for no rules are optional and are tested without
    // a log.
    auto has = [](const auto& element, const char* name) {
        if (!element) Nembrio::Log::ErrorFormat("{0} isn't setted in mission header", name);
        return bool(element);
    };
    ClearTooltipPanels();
    std::string number = std::to_string(mission.missionID);
    constexpr const char* numberKey = "missionNumberFormatLabel";
    // Without a ParkingMissionPresentation the number text serves as the title, and the separate
    // number label is hidden below so that the number doesn't appear twice.
    std::string title = mission.GetPresentation<ParkingMissionPresentation>() ? mission.Title() : numberKey;
    if (has(missionName, "Mission name label")) missionName->SetText(title, number);
    if (missionNumber) {
        missionNumber->SetText(mission.IsTimeTrial()      ? "missions.trial"
                               : mission.type == "Beside" ? "missions.beside"
                                                          : numberKey,
                               number);
        missionNumber->Object().SetActive(mission.missionID > 0 && title != numberKey);
    }
    if (has(missionIcon, "Mission icon image")) {
        // A mission without a symbol leaves the sprite as it was; the colour is set either way.
        if (Ref<Sprite> symbol = mission.Symbol()) missionIcon->SetSprite(symbol);
        missionIcon->SetColor(mission.MissionColor());
    }
    time.counts = bool(MissionFacts::TimeLimit(mission));
    crashes.counts = CountsFaults(mission);
    auto shown = mission.GetPresentation<ParkingMissionPresentation>();
    confortPoints.counts = shown && shown->countsTrafficRules;
    // Reads the two flags set just above, so it has to come after them.
    noRules.counts = mission.localTrafficEnabled && !confortPoints.counts && !crashes.counts &&
                     MissionFacts::KindOf(mission) == MissionFacts::Kind::Career;
    if (has(time.icon, "Time icon image")) time.icon->SetActive(time.counts);
    if (has(crashes.icon, "Crashes icon image")) crashes.icon->SetActive(crashes.counts);
    if (has(confortPoints.icon, "Confort points icon image"))
        confortPoints.icon->SetActive(confortPoints.counts);
    if (noRules.icon) noRules.icon->SetActive(noRules.counts);
}

void UIMissionHeader::ClearTooltipPanels() {
    for (const Rule* rule : Rules()) {
        if (rule->tip) rule->tip->SetActive(false);
    }
}

void UIMissionHeader::Toggle(const Rule& rule) {
    // Has to be read before the tips are cleared; afterwards this one would look closed, and a
    // second press would open it again instead of closing it.
    bool opens = rule.tip && !rule.tip->IsActiveSelf();
    ClearTooltipPanels();
    if (opens) rule.tip->SetActive(true);
}

// A pointer selects before it clicks, and would close what it has just opened.
void UIMissionHeader::OnFrame() {
    Handle<SceneObject> now = EventDispatcher::Current() ? EventDispatcher::Current()->Selected() : nullptr;
    bool byKeys = input.LastDevice() == InputDevice::Keyboard || input.LastDevice() == InputDevice::Gamepad;
    // The exchange comes first, so `selected` is kept up to date under a pointer too. Otherwise
    // the next key press would take an old selection for a new one.
    if (std::exchange(selected, now) == now || !byKeys) return;
    ClearTooltipPanels();
    // Moving on to anything but a rule's icon leaves the tips closed.
    for (const Rule* rule : Rules()) {
        if (now && rule->icon == now) Toggle(*rule);
    }
}

} // namespace Lotmark
