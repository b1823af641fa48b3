#pragma once

#include "framework/ui/localization/Label.h"
#include "framework/ui/windows/StandardWindow.h"

namespace Lotmark::FirstDrive {

// The first screen: it leads to the drive, to the settings and out of the game.
class MainMenu final : public Nembrio::UI::StandardWindow, public Nembrio::UI::IBackRequestHandler {
    DESCRIBED(MainMenu)

public:
    engine::Handle<Nembrio::UI::Label> title;
    engine::Handle<Nembrio::UI::Label> distance;

    void Drive();
    void ShowLanguages();
    void ShowSound();
    void Quit();
    void ProcessBackRequest() override; // asks before it quits

protected:
    void OnWillShow() override;
};

} // namespace Lotmark::FirstDrive
