#include "game/missions/ui/ShowElementWhenCarIsBlocked.h"

#include "framework/core/Core.h"
#include "framework/core/services/ITarselHostService.h"
#include "framework/ui/windows/Window.h"
#include "game/common/properties/SharedProperties.h"
#include "game/flow/states/GameplayState.h"
#include "game/vehicles/entities/CompoundVehicle.h"
#include "game/vehicles/entities/ResetCarPosition.h"
#include "game/vehicles/physics/drivetrain/Drivetrain.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(ShowElementWhenCarIsBlocked) {
    c.Base<UIShowElementWithConditionFullfiled>();
    c.FIELD(timeToFlagCarIsStuck).FIELD(framesPerUpdate).FIELD(buttonShowTime);
    c.METHOD(Reset).METHOD(Hide).METHOD(BackOntoRoad);
}

void ShowElementWhenCarIsBlocked::OnCreated() {
    UIShowElementWithConditionFullfiled::OnCreated();
    GameplayState::VehicleLoaded.Add(this, &ShowElementWhenCarIsBlocked::Hide);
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
    return startTimeOfImmobility &&
           SharedProperties::ElapsedTime()->Value() - *startTimeOfImmobility > timeToFlagCarIsStuck;
}

void ShowElementWhenCarIsBlocked::Watch() {
    if (!myWindow || !myWindow->IsVisible() || ++framesCount < framesPerUpdate) return;
    framesCount = 0;
    Measure();
    if (Object().IsActiveSelf() && Clock::RealTime() < buttonTimeToHide) return;
    SetState();
    buttonTimeToHide = Clock::RealTime() + buttonShowTime;
}

void ShowElementWhenCarIsBlocked::Measure() {
    constexpr float crawling = 1; // m/s
    Handle<CompoundVehicle> vehicle = GameplayState::PlayersVehicle();
    Handle<Kordyn::Drivetrain> motor = vehicle ? vehicle->Get<Kordyn::Drivetrain>() : nullptr;
    bool pulls = motor && motor->rpm > motor->minRPM && motor->throttle > std::max(motor->idlethrottle, 0.f);
    if (Object().IsActiveSelf() || !pulls || vehicle->Velocity() > crawling)
        Reset();
    else if (!startTimeOfImmobility)
        startTimeOfImmobility = SharedProperties::ElapsedTime()->Value();
}

} // namespace Lotmark
