#pragma once

#include "engine/device/DialogScreen.h"
#include "pluginmanager/partners/PromotedGame.h"

namespace partners {

// What the partners' full-screen pages about a promoted game share: its icon, name and sentence, and a
// picture that fits its place whatever the shape of the window.
class PartnerScreen : public engine::DialogScreen {
protected:
    PartnerScreen(std::string templatePath, const PromotedGame& game, bool pausesGame = true)
        : DialogScreen(std::move(templatePath), pausesGame), game(game) {}

    void OnOpened() override;
    void OnFrame() override;

    bool IsUpright() const; // the window
    const PromotedGame& game;
    float zoom = 1; // of the picture; its edges are cut off

private:
    void FitPicture();
};

} // namespace partners
