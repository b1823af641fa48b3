#pragma once

#include "engine/scene/Component.h"
#include "framework/core/properties/SmartProperty.h"

namespace Nembrio::UI {
class Label;
}

namespace Lotmark::Gameplay {

// The clock of a rented car, which runs only while the player drives one. When the time is over, it asks him
// to pay for more or to go back to his own car, and asks again until he has done one of the two. A mission is
// never interrupted for that.
class RentCarDisplay : public engine::Component {
    DESCRIBED(RentCarDisplay)

public:
    engine::Handle<Nembrio::UI::Label> timer;
    std::string defaultVehicle; // to go back to for a player who had none; empty: the game's default
    float updateInterval = 1;   // seconds

    void ShowRentalEndedPopup();
    void RevertVehicle();

    void OnStarted() override;

private:
    void Follow();
    void Show(bool shown);
    void UpdateTimer();
    void ShowTimeLeft();
    void RememberOwnCar();
    void ReloadVehicle();

    engine::Ref<Nembrio::SmartProperty<std::string>> lastSelectedCar; // before the rental
    float currentTime = 0;                                            // seconds since the last update
    bool isShown = false;
};

} // namespace Lotmark::Gameplay
