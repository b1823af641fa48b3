#pragma once

#include "engine/scene/Component.h"

namespace Nembrio::UI {
class Button;
class Label;
} // namespace Nembrio::UI

namespace Lotmark::Garage {

// Shows its button while a car of the player's is in focus. That lies below its own object, which the bottom
// panel switches: so it is seen when both agree.
class DriveButton final : public engine::Component {
    DESCRIBED(DriveButton)

public:
    inline static engine::Event<> OnDriveButtonPressed;

    engine::Handle<Nembrio::UI::Button> button;
    engine::Handle<Nembrio::UI::Label> label;
    std::string driveLocalKey; // its text once the player is in a room

    void UpdateButton();
    void ValidateGarageObject(); // selects the car on show, or shows the selected one if he does not own it

    void OnCreated() override;
    void OnEnabled() override { UpdateButton(); }

private:
    void EnableButton();
};

} // namespace Lotmark::Garage
