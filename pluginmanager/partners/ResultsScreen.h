#pragma once

#include "engine/device/DialogScreen.h"

namespace partners {

// A panel of the game services, which the player leaves or in which he signs out.
class ResultsScreen : public engine::DialogScreen {
protected:
    using DialogScreen::DialogScreen;

    void OnOpened() override;
    void OnFrame() override;

private:
    engine::Handle<engine::OutsideButton> back;
};

} // namespace partners
