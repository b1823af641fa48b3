#pragma once

#include "pluginmanager/partners/PartnerScreen.h"

namespace partners {

// The page of a promoted game in a simulated store, where it is installed, opened and removed.
class StorePage : public PartnerScreen {
public:
    explicit StorePage(const PromotedGame& game) : PartnerScreen("Partners/Screens/Store", game) {
        opensOverOthers = true;
    }

private:
    void OnOpened() override;
    void OnFrame() override;
    void ShowButtons();

    engine::Handle<engine::OutsideButton> install;
    engine::Handle<engine::OutsideButton> open;
    engine::Handle<engine::OutsideButton> remove;
};

// A promoted game as if it ran: its picture, and the way back.
class RunningGame : public PartnerScreen {
public:
    explicit RunningGame(const PromotedGame& game) : PartnerScreen("Partners/Screens/Game", game) {
        opensOverOthers = true;
    }

private:
    void OnOpened() override;
    void OnFrame() override;

    engine::Handle<engine::OutsideButton> back;
};

} // namespace partners
