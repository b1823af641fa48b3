#pragma once

#include "game/world/props/FlockController.h"
#include "tools/debug/window/DebugPanel.h"

namespace Lotmark::Performance {

// Sets how many birds each flock has.
class BirdFlocksDebugPanel final : public DebugPanel {
    DESCRIBED(BirdFlocksDebugPanel)

public:
    void SpawnButtons();
    void SelectFlock(engine::Handle<FlockController> flock);

private:
    void Build(const Form& form) override;
    int DesiredCount() const { return selectedFlockController ? selectedFlockController->desiredCount : 0; }
    void SetDesiredCount(int count); // of the selected flock, if any; never below 0
    void DisplayAmounts();

    std::vector<engine::Handle<FlockController>> flocks;
    engine::Handle<FlockController> selectedFlockController;
    Form flocksButtons;
    engine::Handle<PropertySlider> selectedFlockAmount;
    engine::Handle<UI::Label> allFlocksAmount;
};

} // namespace Lotmark::Performance
