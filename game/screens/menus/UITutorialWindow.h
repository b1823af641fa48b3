#pragma once

#include "framework/ui/windows/ModalWindow.h"

namespace Lotmark {

// Explains a step of the lessons on a panel of its own, which goes with the window. No effect is heard
// meanwhile.
class UITutorialWindow final : public Nembrio::UI::ModalWindow {
    DESCRIBED(UITutorialWindow)

public:
    std::vector<engine::Handle<engine::SceneObject>> tutorials;
    engine::Handle<engine::SceneObject> skipButton; // goes with the first panel

    // By a panel's place in the list.
    void Populate(int tutorialID) { SetStepActive(tutorialID, true); }
    void HideTutorialStep(int id) { SetStepActive(id, false); }
    void AskToSkip();

protected:
    void Initialize() override;
    void OnShown() override;
    void OnHidden() override;

private:
    void SetStepActive(int id, bool isActive);
};

} // namespace Lotmark
