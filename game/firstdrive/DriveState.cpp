/*
 * Adds a HUD, an odometer, a bound audio listener and a pause window to the gameplay state.
 * Entering subscribes FitCar, which equips the car once it is loaded; leaving ends the
 * subscription, resets the listener and saves the data.
 */
#include "game/firstdrive/DriveState.h"

#include "framework/core/Core.h"
#include "framework/core/services/IDataService.h"
#include "framework/core/services/IUIService.h"
#include "framework/ui/audio/DynamicAudioListener.h"
#include "game/firstdrive/Odometer.h"
#include "game/firstdrive/PauseWindow.h"
#include "game/flow/states/LoadingCover.h"
#include "game/vehicles/entities/CompoundVehicle.h"

namespace Lotmark::FirstDrive {

using namespace engine;
using Nembrio::Audio::DynamicAudioListener;

DESCRIBE(DriveState) {
    c.Base<GameplayState>();
}

void DriveState::OnEntered(const Ref<State>& previousState) {
    // Subscribed before the base class enters, so that a car loaded during that call is not
    // missed.
    fitting = VehicleLoaded.Add({this, &DriveState::FitCar});
    GameplayState::OnEntered(previousState);
    Core::UI()->ShowWindow("DriveHud");
}

void DriveState::FitCar() {
    // A second odometer on the same car would count its way twice.
    Vehicle()->Object().GetOrAdd<Odometer>();
    Core::GetService<DynamicAudioListener>()->BindToObject(&Vehicle()->CameraTarget()->Object());
}

void DriveState::OnExited(const Ref<State>& nextState) {
    fitting.End();
    Core::GetService<DynamicAudioListener>()->Reset();
    Core::Data()->SaveAll();
    GameplayState::OnExited(nextState);
}

void DriveState::ProcessBackRequest() {
    if (LoadingCover::IsUp()) return;
    Handle<PauseWindow> pause = Core::UI()->GetWindow<PauseWindow>();
    // The pause opens only if no window has the focus and it is neither shown nor queued;
    // otherwise the base class handles the request.
    if (!Core::UI()->GetCurrentFocusedWindow() && pause->IsHidden() && !pause->IsRegisteredInShowQueue())
        pause->Show();
    else
        GameplayState::ProcessBackRequest();
}

} // namespace Lotmark::FirstDrive
