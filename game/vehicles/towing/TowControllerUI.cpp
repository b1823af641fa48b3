/*
 * Runs the hook button: it mirrors the state of the current vehicle's TowController and passes a
 * press on to HookApply. Each VehicleLoaded event looks up the controller anew and moves the
 * subscription to it. OnHookState then arrives every frame, so colour and text are touched only
 * when the word changes.
 */
#include "game/vehicles/towing/TowControllerUI.h"

#include "engine/scene/NamedValues.h"
#include "engine/ui/Graphic.h"
#include "framework/core/logging/Log.h"
#include "framework/ui/localization/Label.h"
#include "framework/ui/windows/Window.h"
#include "game/common/GameplayEvents.h"
#include "game/vehicles/PlayersCar.h"
#include "game/vehicles/entities/CompoundVehicle.h"

namespace Kordyn {

using namespace engine;
using Lotmark::GameplayEvents;
using Lotmark::PlayersCar;

DESCRIBE(TowControllerUI) {
    c.Base<Component>().FIELD(window).FIELD(button).FIELD(word).METHOD(SetHook);
}

void TowControllerUI::OnCreated() {
    GameplayEvents::VehicleLoaded.Add(this, &TowControllerUI::OnVehicleLoaded);
    OnHookState(TowController::HookState::Empty);
}

void TowControllerUI::OnVehicleLoaded() {
    const SceneObject& vehicle = PlayersCar::Vehicle()->Object();
    Nembrio::Log::Info(vehicle.Name());
    // Hides the button at once, since a vehicle without a tow controller sends no state that would
    // do it.
    OnHookState(TowController::HookState::Empty);
    towController = vehicle.GetBelow<TowController>();
    // The assignment replaces the last vehicle's subscription, with an empty one if this vehicle
    // cannot tow.
    hearingState = towController ? towController->OnHookState.Add({this, &TowControllerUI::OnHookState})
                                 : Subscription();
    if (towController && window && window->IsHidden()) window->Show();
}

void TowControllerUI::OnHookState(TowController::HookState state) {
    if (!button) return;
    button->Object().SetActive(state != TowController::HookState::Empty);
    if (state == TowController::HookState::Empty) return;
    bool isReady = state == TowController::HookState::Ready;
    // Ready comes only from the controller, so there is one to ask here; the direct calls above
    // pass Empty and have already returned.
    std::string_view key = !isReady ? "tow.lineUp" : towController->IsHooked() ? "tow.release" : "tow.hook";
    // Keeping a mere view is enough, because the keys are string literals and last as long as the
    // program.
    if (std::exchange(shownWord, key) == key) return;
    button->SetColor(NamedValues::Get<Color>(isReady ? "green" : "red"));
    if (word) word->SetText(std::string(key));
}

void TowControllerUI::SetHook() {
    if (towController) towController->HookApply();
}

} // namespace Kordyn
