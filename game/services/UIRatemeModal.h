#pragma once

#include "engine/ui/Image.h"
#include "framework/ui/effects/Effect.h"
#include "framework/ui/windows/ModalWindow.h"

namespace Lotmark::UI::Game {

// Asks for one to five stars. Few lead to a mail to us, many to the store's page; to close it is to decline.
class UIRatemeModal final : public Nembrio::UI::ModalWindow {
    DESCRIBED(UIRatemeModal)

public:
    engine::Handle<engine::SceneObject> rateButton;
    std::vector<engine::Handle<engine::Image>> icons; // each below the button of its star
    engine::Handle<Nembrio::Effects::Effect> effect;  // invites a press

    void SetStar(int rating);
    void Rate();
    void OnButtonNo() { Hide(); }

    void OnFrame() override;

protected:
    void OnWillShow() override;
    void OnWillHide() override;

private:
    void ShowStars(int count, float opacity);

    int stars = 0;
};

} // namespace Lotmark::UI::Game
