#pragma once

#include "engine/base/Color.h"
#include "engine/scene/Component.h"

namespace Nembrio::UI {
class Label;
}

namespace Lotmark {

class LotmarkMission;

// Says in a sentence what a mission asks.
class UIObjectiveListElement final : public engine::Component {
    DESCRIBED(UIObjectiveListElement)

public:
    engine::Handle<Nembrio::UI::Label> label;

    std::string Text() const;
    void SetText(const std::string& key);
    void SetObjective(const LotmarkMission& mission);
};

// The same for the level that is loaded, whenever it is shown. A level that asks nothing hides the label.
class ObjectivePanel final : public engine::Component {
    DESCRIBED(ObjectivePanel)

public:
    engine::Handle<Nembrio::UI::Label> objectiveLabel;

    void OnEnabled() override;
};

// What each medal asks, and whether the player has it. In the career finishing is bronze; a generated mission
// has a challenge for each.
class UIObjectivesTargets final : public engine::Component {
    DESCRIBED(UIObjectivesTargets)

public:
    // Each may be none.
    engine::Handle<Nembrio::UI::Label> bronzeObjectiveTarget, silverObjectiveTarget, goldObjectiveTarget;
    engine::Handle<Nembrio::UI::Label> missionObjectiveTarget;
    std::vector<engine::Handle<engine::SceneObject>> wonMarks; // from bronze on

    void SetObjective(const LotmarkMission& mission);

private:
    void ShowWonMedals(const LotmarkMission& mission);
};

// One line of a list of requirements.
class UIRequirementListElement final : public engine::Component {
    DESCRIBED(UIRequirementListElement)

public:
    engine::Handle<Nembrio::UI::Label> label;

    std::string Text() const;
    void SetText(std::string_view rawText);
    engine::Color Color() const;
    void SetColor(const engine::Color& color);
};

} // namespace Lotmark
