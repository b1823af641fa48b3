#pragma once

#include "framework/ui/windows/HudWindow.h"

namespace Nembrio::UI {
class Button;
class Label;
} // namespace Nembrio::UI

namespace Lotmark {
class BlockRequestBack;
}

namespace Lotmark::Garage {

// The band above a garage or dealer. Where its back button leads depends on what the player is doing.
class UITopPanel final : public Nembrio::UI::HudWindow {
    DESCRIBED(UITopPanel)

public:
    engine::Handle<Nembrio::UI::Button> backButton;
    engine::Handle<Nembrio::UI::Button> quitButton; // in its place in the overview, where the key quits
    engine::Handle<Nembrio::UI::Label> title;
    engine::Handle<BlockRequestBack> backKey; // enabled while the key is to press the button

    static bool CanReturnFromCarDealer();
    static bool CanReturnFromGarage();
    void PerformBackAction();

    void OnLateFrame() override;

protected:
    void Initialize() override;

private:
    void ShowName();
};

} // namespace Lotmark::Garage
