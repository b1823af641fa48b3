#pragma once

#include "framework/ui/effects/Effect.h"

namespace Lotmark {

// Plays a logo and a back button against each other whenever any window begins to show or hide.
class BackButtonAndLogoSwitch final : public engine::Component {
    DESCRIBED(BackButtonAndLogoSwitch)

public:
    engine::Handle<Nembrio::Effects::Effect> logo; // either may be none
    engine::Handle<Nembrio::Effects::Effect> backButton;

    void OnStarted() override;

private:
    void OnWindowWillShow();
    void OnWindowWillHide();
};

} // namespace Lotmark
