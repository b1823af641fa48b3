/*
 * Offers its element to a player whose car pulls without getting anywhere. Every few updates Watch
 * lets Measure note since when and where the car has stood, and SetState then acts on
 * IsConditionFulfilled. Once the element shows, MustStay holds it for a time. Hide and
 * BackOntoRoad end this early and clear the measurement, so the car has to be stuck anew.
 */
#include "game/missions/ui/ShowElementWhenCarIsBlocked.h"

#include "framework/core/Core.h"
#include "framework/core/services/ITarselHostService.h"
#include "framework/ui/windows/Window.h"
#include "game/common/GameplayEvents.h"
#include "game/common/properties/SharedProperties.h"
#include "game/controls/PlayerInput.h"
#include "game/missions/zones/ResetCarPosition.h"
#include "game/vehicles/PlayersCar.h"
#include "game/vehicles/entities/CompoundVehicle.h"
#include "game/vehicles/physics/drivetrain/Drivetrain.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(ShowElementWhenCarIsBlocked) {
    c.Base<UIShowElementWithConditionFullfiled>();
    c.FIELD(timeToFlagCarIsStuck).FIELD(framesPerUpdate).FIELD(buttonShowTime).FIELD(longestShowTime);
    c.METHOD(Reset).METHOD(Hide).METHOD(BackOntoRoad);
}

void ShowElementWhenCarIsBlocked::OnCreated() {
    UIShowElementWithConditionFullfiled::OnCreated();
    GameplayEvents::VehicleLoaded.Add(this, &ShowElementWhenCarIsBlocked::Hide);
    // Watch must also run while the element is hidden, because that is when it looks for a stuck
    // car. So it hangs on the host's update.
    Core::TarselHost()->Update.Add(this, &ShowElementWhenCarIsBlocked::Watch);
}

void ShowElementWhenCarIsBlocked::Hide() {
    Reset();
    Object().SetActive(false);
}

void ShowElementWhenCarIsBlocked::BackOntoRoad() {
    Hide();
    if (auto resetter = ResetCarPosition::Instance()) resetter->ResetToNearestTrafficPoint();
}

bool ShowElementWhenCarIsBlocked::IsConditionFulfilled() {
    // With a start at 10 and a limit of 1 second this holds once the level's clock is past 11.
    // Without a start it never holds.
    return startTimeOfImmobility &&
           SharedProperties::ElapsedTime()->Value() - *startTimeOfImmobility > timeToFlagCarIsStuck;
}

void ShowElementWhenCarIsBlocked::Watch() {
    // Updates are counted only while the window is visible; at 10 every tenth of them goes on.
    if (!myWindow || !myWindow->IsVisible() || ++framesCount < framesPerUpdate) return;
    framesCount = 0;
    // Measure clears the start time while the element shows, so the condition no longer holds when
    // MustStay lets go.
    Measure();
    if (Object().IsActiveSelf() && MustStay()) return;
    SetState();
    // Also set on passes that leave the element hidden, so on showing it holds the time of that
    // very pass.
    shownSince = Clock::RealTime();
}

// Whoever has come free by himself needs it no more.
bool ShowElementWhenCarIsBlocked::MustStay() const {
    constexpr float free = 5; // metres
    const Handle<CompoundVehicle>& vehicle = PlayersCar::Vehicle();
    // Reset clears only the time, so startPlace is still where the car got stuck.
    const bool isFree = vehicle && Distance(vehicle->Transform().Position(), startPlace) > free;
    // With 3 and 8 seconds a car that came free keeps the element for 3 and one still stuck for 8.
    // A longest time below the shorter one has no effect.
    return Clock::RealTime() - shownSince <
           (isFree ? buttonShowTime : std::max(buttonShowTime, longestShowTime));
}

void ShowElementWhenCarIsBlocked::Measure() {
    constexpr float progress = 1; // metres; a car that is wedged in rocks to and fro
    Handle<CompoundVehicle> vehicle = PlayersCar::Vehicle();
    Handle<Kordyn::Drivetrain> motor = vehicle ? vehicle->Get<Kordyn::Drivetrain>() : nullptr;
    // Against a wall the engine may hold no more than its idle speed.
    bool pulls =
        motor && (Steering::PlayerInput::Instance().Throttle() > 0.5f ||
                  (motor->rpm > motor->minRPM && motor->throttle > std::max(motor->idlethrottle, 0.f)));
    // Past this line there is a vehicle, since pulls needs a motor and the motor comes from the
    // vehicle.
    if (Object().IsActiveSelf() || !pulls) return Reset();
    const Vector3 place = vehicle->Transform().Position();
    // Within a metre the old start stands and the time adds up. Any greater move starts both time
    // and place afresh.
    if (startTimeOfImmobility && Distance(place, startPlace) < progress) return;
    startTimeOfImmobility = SharedProperties::ElapsedTime()->Value();
    startPlace = place;
}

} // namespace Lotmark
