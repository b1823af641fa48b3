#pragma once

#include "game/garage/customizing/CarAssembler.h"

namespace engine::online {
class Value;
}

namespace Nembrio::Networking {
class IPlayer;
class NetworkingView;
} // namespace Nembrio::Networking

namespace Lotmark::Customization {

// Dresses a car as the player has chosen, or as its owner tells the room if it is another player's.
class CarCustomizer : public CarAssembler {
    DESCRIBED(CarCustomizer)

public:
    engine::Ref<CarSettings> customCarSettings; // the asset, and from OnCreated on this car's copy of it

    void OnCreated() override;
    void OnEnabled() override;
    void OnStarted() override;
    void OnLateFrame() override;

protected:
    CarSettings& Settings() override { return *customCarSettings; }
    bool CanBeDressed(); // without a catalogue the car stays as it was modelled

private:
    engine::Ref<Nembrio::Networking::IPlayer> OtherOwner() const; // none for the own car
    void NoteChange(const engine::Ref<Nembrio::Networking::IPlayer>& player, const std::string& key,
                    const engine::online::Value& value);
    bool WearOwnersLook(); // false when he tells none

    engine::Handle<Nembrio::Networking::NetworkingView> networkingView;
    bool hasOwnerChangedLook = false;
};

// The driving school's car, which looks the same for everybody.
class TutorialCarCustomizer final : public CarCustomizer {
    DESCRIBED(TutorialCarCustomizer)

public:
    CarLook look = {0, 0, 0, 0, 0, 0, 0};

    void OnEnabled() override;
    void OnStarted() override {}
};

// Lets a designer try looks on the car of its object, or on one below it.
class CustomizerEditor final : public engine::Component {
    DESCRIBED(CustomizerEditor)

public:
    engine::Handle<CarCustomizer> customizer;
    CarLook look;

    void Validate(); // after an edit: brings the look within the car's lists, and shows it
    void UpdateCar();
};

} // namespace Lotmark::Customization
