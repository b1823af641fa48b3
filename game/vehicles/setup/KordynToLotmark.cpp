/*
 * Steers the setup of a vehicle and its links to game events over its lifetime. On creation it
 * finds the drivetrain, the sound and the cabin wheel, then adds a Setup that applies the default
 * profile at once in gameplay and otherwise waits. Handing the car to the player loads the profile
 * again with the given parts, or uses the Setup that waits. Subscriptions are rebuilt at the start
 * and after a vehicle is loaded, and a state already reached by then, such as a started game, is
 * applied directly.
 */
#include "game/vehicles/setup/KordynToLotmark.h"

#include "game/common/GameplayEvents.h"
#include "game/common/Moment.h"
#include "game/common/performance/DevicePerformance.h"
#include "game/vehicles/PlayersCar.h"
#include "game/vehicles/cameras/EndGameAnimation.h"
#include "game/vehicles/cameras/LotmarkCamera.h"
#include "game/vehicles/effects/CabinWheelController.h"
#include "game/vehicles/effects/SoundController.h"
#include "game/vehicles/entities/CompoundVehicle.h"
#include "game/vehicles/entities/PoweredVehicle.h"
#include "game/vehicles/physics/HookOrder.h"
#include "game/vehicles/setup/InstalledParts.h"
#include "game/vehicles/setup/Setup.h"
#include "game/vehicles/setup/VehicleSettingsProfiles.h"

namespace Kordyn {

using namespace engine;
using Lotmark::GameplayEvents;
using Lotmark::PlayersCar;
using Performance::DevicePerformance;

DESCRIBE(KordynToLotmark) {
    c.Base<Component>().Order(Hook::Created, StartOrder::profile).FIELD(defaultSettingsProfile);
}

void KordynToLotmark::OnCreated() {
    drivetrain = GetBelow<Drivetrain>();
    soundController = GetBelow<SoundController>();
    cabinWheelController = GetBelow<CabinWheelController>();
    if (soundController) HandlePerformanceChanged();
    // Neither this handler nor the next is kept in subscriptions, so clearing that list leaves
    // them in place and a later load can still rebuild the rest.
    GameplayEvents::VehicleLoaded.Add(this, &KordynToLotmark::HandleVehicleLoaded);
    if (Handle<Lotmark::PoweredVehicle> car = Get<Lotmark::PoweredVehicle>())
        car->HandedToPlayer.Add(this, &KordynToLotmark::InstallPlayersParts);
    LoadVehicleSettingsProfile(nullptr);
    isInitialized = true;
}

void KordynToLotmark::LoadVehicleSettingsProfile(const Ref<InstalledParts>& parts) {
    if (defaultSettingsProfile.empty()) return;
    // A Setup left waiting by an earlier call is used again instead of adding a second.
    if (!setup) {
        setup = Object().Add<Setup>();
        setup->settingsProfile = VehicleSettingsProfiles::GetSettingsProfile(defaultSettingsProfile);
    }
    if (!Lotmark::Moment::isGameplay) return;
    if (parts)
        setup->LoadSetup(*parts);
    else
        setup->LoadSetup();
    // With the Setup gone, a later call with parts adds a new one, which starts again from the
    // profile and not from blocks that parts have already replaced.
    setup->DestroyNow();
}

void KordynToLotmark::InstallPlayersParts(const Ref<InstalledParts>& parts) {
    // Without parts there is work only for a Setup that still waits; otherwise the bare profile
    // has been applied already, or none is named.
    if (parts || setup) LoadVehicleSettingsProfile(parts);
}

void KordynToLotmark::AddMethodsToEvents() {
    if (!Lotmark::Moment::isGameplay) return;
    // This runs at the start and again after a load; clearing first keeps a handler from being
    // called twice for one event.
    RemoveMethodsFromEvents();
    subscriptions.push_back(GameplayEvents::GameStarted.Add({this, &KordynToLotmark::HandleGameStart}));
    // The start of a running game has passed, so its handler is called here by hand.
    if (Lotmark::Moment::hasGameStarted) HandleGameStart();
    if (soundController) AddSoundToEvents();
    if (cabinWheelController) AddCabinWheelToEvents();
}

void KordynToLotmark::AddCabinWheelToEvents() {
    subscriptions.push_back(Lotmark::Cameras::LotmarkCamera::CabinViewIsSet.Add(
        {cabinWheelController.Get(), &CabinWheelController::ToggleCabinWheel}));
    const Ref<Lotmark::Cameras::LotmarkCamera>& camera = PlayersCar::Camera();
    // Brings the wheel in line with the present view, as the event tells only of later ones. No
    // camera counts as not being in the cabin.
    cabinWheelController->ToggleCabinWheel(camera && camera->IsCabinView());
}

// A car that has ended a mission may serve in the next level.
void KordynToLotmark::HandleVehicleLoaded() {
    AddMethodsToEvents();
    if (soundController) soundController->Resume();
}

void KordynToLotmark::AddSoundToEvents() {
    subscriptions.push_back(
        DevicePerformance::PerformanceClassChanged.Add({this, &KordynToLotmark::HandlePerformanceChanged}));
    subscriptions.push_back(DevicePerformance::PerformanceClassChanged.Add(
        {soundController.Get(), &SoundController::HandlePerformanceClassChanged}));

    const Ref<Lotmark::Cameras::LotmarkCamera>& camera = PlayersCar::Camera();
    Handle<OrbitingFollowCamera::EndGameAnimation> ending = camera ? camera->EndGameAnimation() : nullptr;
    if (!ending) return;
    subscriptions.push_back(ending->AnimationStarted.Add({this, &KordynToLotmark::HandleEndGameAnimation}));
    subscriptions.push_back(ending->AnimationFinished.Add(
        {soundController.Get(), &SoundController::HandleEndGameAnimationStarted}));
}

void KordynToLotmark::HandleGameStart() {
    if (drivetrain) drivetrain->UnlockWheels();
    if (soundController) soundController->allowReverseSound = true;
}

// The sound needs no test here: only AddSoundToEvents subscribes this method, and that runs only
// when there is a sound controller.
void KordynToLotmark::HandleEndGameAnimation() {
    soundController->allowReverseSound = false;
}

void KordynToLotmark::HandlePerformanceChanged() {
    soundController->limitedSound =
        DevicePerformance::PerformanceClass() != Performance::DevicePerformanceClass::Fast;
}

} // namespace Kordyn
