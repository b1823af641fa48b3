#pragma once

#include "game/common/config/AppScenario.h"
#include "tools/debug/window/DebugPanel.h"

namespace Lotmark::Performance {

// Shows what each game mode holds, and saves or applies one.
class GameModeDebugPanel final : public DebugPanel {
    DESCRIBED(GameModeDebugPanel)

public:
    void DisplayScenario(const std::string& scenarioId);
    void SaveAppScenario();
    void SetAppScenario();
    bool VehiclesTest(); // whether all five counts of the catalogue are those of the shown mode

private:
    void Build(const Form& form) override;
    void ShowSavedMode();

    engine::Ref<AppScenario> currentScenario; // may be none
    engine::Handle<UI::Label> propertyValueLabel, shownLabel, testLabel;
    Form contents;
};

} // namespace Lotmark::Performance
