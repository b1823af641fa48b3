#pragma once

#include "engine/ui/EventHandler.h"
#include "framework/core/events/EventParameterComponent.h"

namespace Nembrio::Effects {
class Effect;
}
namespace Shop {
class DisplayStoreItemCurrencyCost;
}

namespace Lotmark::Garage {

// An arrow to a neighbouring car. It is there while the hall has another car and none is being upgraded.
class NextPreviousCarButton final : public engine::Component {
    DESCRIBED(NextPreviousCarButton)

public:
    void RefreshButton();

    void OnCreated() override;
};

// Brings a car into focus.
class FocusAssignedCar final : public engine::Component {
    DESCRIBED(FocusAssignedCar)

public:
    std::string assignedCar; // empty: that of the floating panel above it

    void Focus();
};

// Names a vehicle to the method that an event calls.
class GarageObjectParam final : public Nembrio::Events::EventParameterComponent {
    DESCRIBED(GarageObjectParam)

public:
    std::string garageObject;
};

// Offers the car on show: to buy while it is for sale, and else to select.
class GarageObjectSelectionButton final : public engine::Component {
    DESCRIBED(GarageObjectSelectionButton)

public:
    engine::Handle<engine::SceneObject> buyButton;
    engine::Handle<engine::SceneObject> selectButton;
    engine::Handle<GarageObjectParam> selectButtonVehicleParam; // these two may be none
    engine::Handle<Shop::DisplayStoreItemCurrencyCost> displayIAPCurrencyCost;

    void SetState(const std::string& type);
    void BuyCurrentGarageObject();

    void OnStarted() override;
};

// Plays an effect when its object is clicked, unless a button there is off.
class PlayEffectOnClick final : public engine::Component, public engine::EventHandler {
    DESCRIBED(PlayEffectOnClick)

public:
    engine::Handle<Nembrio::Effects::Effect> effect;

    void OnPointerClick(engine::PointerEvent& e) override;
};

// The same with a sound.
class PlaySoundOnClick final : public engine::Component, public engine::EventHandler {
    DESCRIBED(PlaySoundOnClick)

public:
    std::string soundKey;

    void OnPointerClick(engine::PointerEvent& e) override;
};

// Turns its object while it is dragged.
class RotateCarObject final : public engine::Component, public engine::EventHandler {
    DESCRIBED(RotateCarObject)

public:
    float rotSpeed = 20;

    void OnDrag(engine::PointerEvent& e) override;
};

} // namespace Lotmark::Garage
