/*
 * Shows a button only while the derived class finds that the player's car has the sound for it.
 * FollowCar puts the question after each vehicle load and each time the button is enabled, which
 * makes up for loads that it skipped while inactive.
 */
#include "game/controls/hud/CarSoundButton.h"

#include "engine/ui/Selectable.h"
#include "framework/core/logging/Log.h"
#include "game/common/GameplayEvents.h"
#include "game/controls/hud/DraggableElement.h"
#include "game/vehicles/PlayersCar.h"
#include "game/vehicles/effects/ProfiledSoundController.h"
#include "game/vehicles/entities/CompoundVehicle.h"

namespace Steering::UI {

using namespace engine;
using Lotmark::GameplayEvents;
using Lotmark::PlayersCar;

DESCRIBE(CarSoundButton) {
    c.Base<UiComponent>();
}

void CarSoundButton::OnCreated() {
    UiComponent::OnCreated();
    GameplayEvents::VehicleLoaded.Add(this, &CarSoundButton::FollowCar);
}

void CarSoundButton::OnEnabled() {
    FollowCar();
}

void CarSoundButton::FollowCar() {
    if (IsActive()) EnableButton(IsAvailable());
}

// The object itself stays active. If it were switched off, FollowCar would skip the next car and
// the button could not come back.
void CarSoundButton::EnableButton(bool state) {
    Get<Image>()->SetEnabled(state);
    Get<Selectable>()->SetEnabled(state);
    for (const Ref<SceneObject>& child : Object().Children()) child->SetActive(state);
    if (Handle<DraggableElement> control = GetAbove<DraggableElement>()) control->SetUsed(state);
}

Ref<Kordyn::VehicleAudioProfile> CarSoundButton::CurrentAudioProfile() {
    if (!PlayersCar::Vehicle()) return nullptr;
    auto sounds = As<Kordyn::ProfiledSoundController>(PlayersCar::Vehicle()->soundController);
    if (!sounds) {
        Nembrio::Log::Error("Car have no profiled sound controller!");
        return nullptr;
    }
    // The missing profile is logged but still returned as null, so callers have to check.
    if (!sounds->AudioProfile())
        Nembrio::Log::Error("No vehicle audio profile for car: " + PlayersCar::Vehicle()->VehicleID());
    return sounds->AudioProfile();
}

} // namespace Steering::UI
