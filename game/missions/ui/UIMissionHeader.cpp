#include "game/missions/ui/UIMissionHeader.h"

#include "engine/input/Input.h"
#include "engine/ui/EventDispatcher.h"
#include "engine/ui/Image.h"
#include "framework/core/logging/Log.h"
#include "framework/ui/localization/Label.h"
#include "game/missions/model/ParkingMissionPresentation.h"
#include "game/missions/objectives/MultiplayerHitObjective.h"
#include "game/missions/ui/MissionFacts.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(UIMissionHeader::Rule) {
    c.FIELD(icon).FIELD(panelOn).FIELD(panelOff);
}

DESCRIBE(UIMissionHeader) {
    c.Base<Component>().FIELD(missionName).FIELD(missionNumber).FIELD(missionIcon);
    c.FIELD(time).FIELD(crashes).FIELD(confortPoints);
    c.METHOD(ToggleTimeTooltip).METHOD(ToggleCrashTooltip).METHOD(ToggleConfortPointsTooltip);
}

void UIMissionHeader::SetHeader(const LotmarkMission& mission) {
    auto has = [](const auto& element, const char* name) {
        if (!element) Nembrio::Log::ErrorFormat("{0} isn't setted in mission header", name);
        return bool(element);
    };
    ClearTooltipPanels();
    std::string number = std::to_string(mission.missionID);
    constexpr const char* numberKey = "missionNumberFormatLabel";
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
        if (Ref<Sprite> symbol = mission.Symbol()) missionIcon->SetSprite(symbol);
        missionIcon->SetColor(mission.MissionColor());
    }
    time.counts = bool(MissionFacts::TimeLimit(mission));
    if (has(time.icon, "Time icon image")) time.icon->SetActive(time.counts);
    crashes.counts = !MissionFacts::Chase(mission);
    has(crashes.icon, "Crashes icon image");
    has(confortPoints.icon, "Confort points icon image");
}

void UIMissionHeader::ClearTooltipPanels() {
    for (const Rule* rule : {&time, &crashes, &confortPoints}) {
        for (const Handle<SceneObject>& tip : {rule->panelOn, rule->panelOff}) {
            if (tip) tip->SetActive(false);
        }
    }
}

void UIMissionHeader::Toggle(const Rule& rule) {
    Handle<SceneObject> tip = rule.counts ? rule.panelOn : rule.panelOff;
    bool opens = tip && !tip->IsActiveSelf();
    ClearTooltipPanels();
    if (opens) tip->SetActive(true);
}

// A pointer selects before it clicks, and would close what it has just opened.
void UIMissionHeader::OnFrame() {
    Handle<SceneObject> now = EventDispatcher::Current() ? EventDispatcher::Current()->Selected() : nullptr;
    bool byKeys = input.LastDevice() == InputDevice::Keyboard || input.LastDevice() == InputDevice::Gamepad;
    if (std::exchange(selected, now) == now || !byKeys) return;
    ClearTooltipPanels();
    for (const Rule* rule : {&time, &crashes, &confortPoints}) {
        if (now && rule->icon == now) Toggle(*rule);
    }
}

} // namespace Lotmark
