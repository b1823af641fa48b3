/*
 * Turns window focus, the map and the car's readiness into one paused state, and moves the car in
 * and out of it. Follow() works out whether the car is covered and calls Begin() or End() when
 * that differs from Moment::isCarPaused. Begin() records the momentum, then locks; End() unlocks,
 * then gives it back. If the car is replaced meanwhile, its forward speed goes by way of
 * speedOfLastCar to the next one in HandOnSpeed().
 */
#include "game/flow/states/CarPause.h"

#include "engine/scene/Scene.h"
#include "framework/core/Core.h"
#include "framework/core/services/ITarselHostService.h"
#include "framework/core/services/IUIService.h"
#include "framework/ui/dialogs/ILoadingWindow.h"
#include "game/common/Moment.h"
#include "game/common/properties/SharedProperties.h"
#include "game/flow/states/CarLock.h"
#include "game/flow/states/GameplayCommands.h"
#include "game/flow/states/GameplayState.h"
#include "game/rewind/recorders/RigidbodyStateRecorder.h"
#include "game/ui/messages/MessagesWindow.h"
#include "game/vehicles/PlayersCar.h"
#include "game/vehicles/entities/CompoundVehicle.h"
#include "game/vehicles/physics/DrivingProperties.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(CarPause) {
    c.Base<Described>();
}

void CarPause::Initialize() {
    auto follow = [this](const auto&) { Follow(); };
    subscriptions.push_back(Core::UI()->WindowFocused.Add({this, follow}));
    subscriptions.push_back(Core::UI()->WindowUnfocused.Add({this, follow}));
    subscriptions.push_back(Moment::isMapOpen.Changed.Add({this, follow}));
    subscriptions.push_back(Moment::isRewinding.Changed.Add({this, [this](bool begins) {
                                                                 if (begins) ClearView();
                                                             }}));
    // The speed comes before Follow(): if a window is still open, the new car is set going first
    // and Begin() then records that motion. So a car paused at 12 m/s and swapped leaves its
    // successor with 12 m/s once the window closes, unless a halt was asked for.
    subscriptions.push_back(Moment::isCarReady.Changed.Add({this, [this](bool isReady) {
                                                                if (isReady) HandOnSpeed();
                                                                Follow();
                                                            }}));
}

void CarPause::Deinitialize() {
    // Ended first, so nothing that End() changes comes back through these handlers.
    subscriptions.clear();
    if (Moment::isCarPaused) End();
}

// Behind the loading window a car settles on its wheels.
void CarPause::Follow() {
    Handle<Nembrio::UI::IWindow> focused = Core::UI()->GetCurrentFocusedWindow();
    bool hasWindow = focused && !As<Nembrio::UI::ILoadingWindow>(focused);
    bool isCovered = Moment::isCarReady && (Moment::isMapOpen || hasWindow);
    if (Moment::isCarPaused != isCovered) isCovered ? Begin() : End();
}

void CarPause::Begin() {
    // Set before the rest, so a Follow() set off by the steps below sees no change and does not
    // begin twice.
    Moment::isCarPaused = true;
    Handle<GameplayState> state = GameplayState::Instance();
    // Another holder has already stopped the car, so there would be no true motion to record.
    if (!state->carLock->IsHeld()) momentum.emplace(state->Vehicle());
    if (std::exchange(haltsForNext, false)) {
        momentum.reset();
        Kordyn::DrivingProperties::Tempomat()->SetValue(false);
    }
    GameplayCommands::LockPhysicsInMyCar(this);
    GameplayCommands::SetVisibilityAndCollision(false);
    watching = Core::TarselHost()->Update.Add({this, &CarPause::Follow}); // a window may be destroyed
    if (Moment::PlaysAlone() && !Moment::isRewinding) HoldProps();
    ClearView();
}

// What was last told about the driving would lie over the window, and come too late behind it.
void CarPause::ClearView() {
    auto messages = Core::UI()->GetWindow<MessagesWindow>();
    if (!messages) return;
    for (const char* style : {"PositivePoints", "NegativePoints", "UITextPopup", "WindowPopupOrange"}) {
        messages->ClearMessagesInQueue(style);
        messages->HideMessage(style);
    }
}

// As a rewind does that goes nowhere.
void CarPause::HoldProps() {
    props = scenes.FindAll<RigidbodyStateRecorder>();
    for (const auto& prop : props) prop->StartRewind(SharedProperties::ElapsedTime()->Value());
}

void CarPause::LetPropsGo() {
    for (const auto& prop : std::exchange(props, {})) {
        if (prop) prop->StopRewind(SharedProperties::ElapsedTime()->Value());
    }
}

void CarPause::End() {
    watching.End();
    Moment::isCarPaused = false;
    LetPropsGo();
    GameplayCommands::UnlockPhysicsInMyCar(this);
    GameplayCommands::SetVisibilityAndCollision(true);
    Handle<GameplayState> state = GameplayState::Instance();
    // Somebody else may still hold the car; then the recorded motion is dropped.
    if (momentum && Moment::isCarReady && !state->carLock->IsHeld()) momentum->GiveBack();
    if (momentum && !Moment::isCarReady) speedOfLastCar = momentum->Speed();
    momentum.reset();
}

void CarPause::HaltForNext() {
    haltsForNext = Moment::PlayerDrives();
}

void CarPause::HandOnSpeed() {
    // Emptied even if unused, so an old speed cannot reach a later car. A car that was backing has
    // a negative speed, and the next one is not set going.
    const float speed = std::exchange(speedOfLastCar, 0);
    if (speed > 0 && !Moment::isLevelNew) CarMomentum::SetGoing(*PlayersCar::Vehicle(), speed);
}

} // namespace Lotmark
