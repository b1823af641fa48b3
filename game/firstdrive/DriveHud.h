#pragma once

#include "engine/ui/Image.h"
#include "framework/ui/localization/Label.h"
#include "framework/ui/windows/HudWindow.h"

namespace Kordyn {
class Drivetrain;
}

namespace Lotmark::FirstDrive {

// The dial and the clock of the drive, and the key that changes the view.
class DriveHud final : public Nembrio::UI::HudWindow {
    DESCRIBED(DriveHud)

public:
    engine::Handle<Nembrio::UI::Label> speed;
    engine::Handle<Nembrio::UI::Label> gear;
    engine::Handle<Nembrio::UI::Label> engineSpeed;
    engine::Handle<engine::Image> engineArc;
    float fullArc = 0.75f; // of a turn, at the engine's highest speed
    engine::Handle<Nembrio::UI::Label> clock;
    engine::Handle<Nembrio::UI::Label> distance;

    void OnFrame() override;
    void OnDisabled() override;

private:
    // What the labels show, so that they are written only when it changes.
    struct Shown {
        int speed = -1, gear = -1, engineSpeed = -1, seconds = -1;
    };

    void ShowDial();
    void ShowTrip();

    engine::Handle<Kordyn::Drivetrain> drivetrain;
    Shown shown;
};

} // namespace Lotmark::FirstDrive
