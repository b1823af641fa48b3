#pragma once

#include "engine/scene/Component.h"

namespace engine {
class Image;
}

namespace Nembrio::UI {
class Label;
}

namespace Lotmark {

class LotmarkMission;

// A mission's number, title and symbol, and a sign for each rule that counts in it. Its tip opens by a press,
// and while keys or gamepad have it selected.
class UIMissionHeader final : public engine::Component {
    DESCRIBED(UIMissionHeader)

public:
    struct Rule {
        engine::Handle<engine::SceneObject> icon;
        engine::Handle<engine::SceneObject> tip;
        bool counts = true;
    };

    engine::Handle<Nembrio::UI::Label> missionName;
    engine::Handle<Nembrio::UI::Label> missionNumber; // hidden for a mission without one
    engine::Handle<engine::Image> missionIcon;
    Rule time, crashes, confortPoints;
    Rule noRules; // traffic, and still only the clock counts

    void SetHeader(const LotmarkMission& mission);
    void ClearTooltipPanels();
    void ToggleTimeTooltip() { Toggle(time); }
    void ToggleCrashTooltip() { Toggle(crashes); }
    void ToggleConfortPointsTooltip() { Toggle(confortPoints); }
    void ToggleNoRulesTooltip() { Toggle(noRules); }

    void OnFrame() override;

private:
    std::array<Rule*, 4> Rules() { return {&time, &crashes, &confortPoints, &noRules}; }
    void Toggle(const Rule& rule);

    engine::Handle<engine::SceneObject> selected; // in the last frame
};

} // namespace Lotmark
