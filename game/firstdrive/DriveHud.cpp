/*
 * Shows speed, gear, engine speed, time and distance while driving, and passes the camera button
 * on to the view switch. OnFrame fetches the drivetrain through the gameplay state and leaves it
 * in a member for ShowDial, so the two must run in that order. The numbers last written are kept
 * in shown, and labels are rewritten only when these change.
 */
#include "game/firstdrive/DriveHud.h"

#include "engine/input/Input.h"
#include "engine/ui/EventDispatcher.h"
#include "framework/core/Core.h"
#include "framework/core/services/IUIService.h"
#include "game/common/util/Util.h"
#include "game/firstdrive/Odometer.h"
#include "game/flow/states/GameplayState.h"
#include "game/flow/states/GameplayTime.h"
#include "game/vehicles/cameras/ViewHUDStateToggle.h"
#include "game/vehicles/entities/CompoundVehicle.h"
#include "game/vehicles/physics/drivetrain/Drivetrain.h"

namespace Lotmark::FirstDrive {

using namespace engine;

DESCRIBE(DriveHud) {
    c.Base<Nembrio::UI::HudWindow>()
        .FIELD(speed)
        .FIELD(gear)
        .FIELD(engineSpeed)
        .FIELD(engineArc)
        .FIELD(fullArc);
    c.FIELD(clock).FIELD(distance);
}

namespace {

bool Changes(int& shown, int value) {
    // Stores and compares in one step. A caller that gets true has to write the label at once,
    // since the next call with the same value gives false.
    return std::exchange(shown, value) != value;
}

// Expects the gear less the index of neutral: with neutral at 1, gear 0 gives R, 1 gives N and 3
// gives 2.
std::string NameOfGear(int fromNeutral) {
    if (fromNeutral == 0) return "N";
    return fromNeutral < 0 ? "R" : std::to_string(fromNeutral);
}

// Otherwise the keys that drive the car would also press the button that was clicked last.
void LetKeysPressButtons(bool on) {
    if (auto dispatcher = engine::EventDispatcher::Current()) dispatcher->SetSendsNavigation(on);
}

} // namespace

void DriveHud::OnFrame() {
    LetKeysPressButtons(!IsEnabled());
    Handle<GameplayState> state = GameplayState::Instance();
    // Fetched anew each frame, as the car may arrive late or be replaced. Without one the labels
    // keep their last texts.
    drivetrain = state && state->Vehicle() ? state->Vehicle()->Get<Kordyn::Drivetrain>() : nullptr;
    if (!drivetrain) return;
    ShowDial();
    ShowTrip();
    if (IsEnabled() && engine::input.ButtonWentDown("Camera"))
        Core::UI()->GetWindow<OrbitingFollowCamera::ViewHUDStateToggle>()->SwitchCameraState();
}

void DriveHud::OnDisabled() {
    HudWindow::OnDisabled();
    LetKeysPressButtons(true);
}

void DriveHud::ShowDial() {
    // Metres per second become kilometres per hour: 13.9 times 3.6 is 50.04, shown as 50.
    if (Changes(shown.speed, int(std::lround(drivetrain->velo * 3.6f)))) speed->SetContent(shown.speed);
    if (Changes(shown.gear, drivetrain->gear))
        gear->SetTextDirectly(NameOfGear(drivetrain->gear - drivetrain->neutral));
    // Rounded to hundreds, so that small swings do not rewrite the label: 3449 is shown as 3400.
    if (Changes(shown.engineSpeed, int(std::lround(drivetrain->rpm / 100)) * 100))
        engineSpeed->SetContent(shown.engineSpeed);
    engineArc->SetFillAmount(fullArc * Clamp01(drivetrain->rpm / drivetrain->maxRPM));
}

void DriveHud::ShowTrip() {
    // The distance has no check of its own; it is rewritten together with the clock, when the
    // whole second changes.
    if (!Changes(shown.seconds, int(GameplayState::Instance()->gameplayTiming->ElapsedTime->Value()))) return;
    clock->SetTextDirectly(Util::FormatTime(float(shown.seconds), shown.seconds >= 3600, false));
    Odometer::Show(*distance);
}

} // namespace Lotmark::FirstDrive
