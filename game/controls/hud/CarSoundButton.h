#pragma once

#include "engine/ui/UiComponent.h"

namespace Kordyn {
class VehicleAudioProfile;
}

namespace Steering::UI {

// Base of the buttons that only a car with a certain sound has.
class CarSoundButton : public engine::UiComponent {
    DESCRIBED(CarSoundButton)

public:
    void OnCreated() override;
    void OnEnabled() override;

protected:
    virtual bool IsAvailable() const = 0;
    virtual void EnableButton(bool state); // its image, its button and all that lies on it

    // None without a car, or after an error.
    static engine::Ref<Kordyn::VehicleAudioProfile> CurrentAudioProfile();

private:
    void FollowCar();
};

} // namespace Steering::UI
