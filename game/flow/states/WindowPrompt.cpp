/*
 * Waits on the host's updates until the screen has been free for a while without a break, then
 * opens the window with the given key. Request starts the wait, and WaitForTurn ends it when it
 * opens the window or finds it open already.
 */
#include "game/flow/states/WindowPrompt.h"

#include "engine/input/Input.h"
#include "framework/core/Core.h"
#include "framework/core/services/IActivityService.h"
#include "framework/core/services/IStateService.h"
#include "framework/core/services/ITarselHostService.h"
#include "framework/core/services/IUIService.h"
#include "game/common/Moment.h"
#include "game/flow/states/LoadingCover.h"
#include "game/garage/ui/LotmarkGarageWindow.h"
#include "game/vehicles/PlayersCar.h"
#include "game/vehicles/entities/CompoundVehicle.h"

namespace Lotmark {

using namespace engine;

bool WindowPrompt::IsWelcome() {
    constexpr float standing = 0.5f; // m/s
    if (Core::States()->IsSwitchingState() || LoadingCover::IsUp() || Core::Activity()->IsEntered() ||
        Core::UI()->IsFocusInTransition())
        return false;
    // In gameplay the car must all but stand still: 0.4 m/s will do, 0.5 will not.
    if (Moment::isGameplay)
        return Moment::isOpenWorld && Moment::PlayerDrives() && PlayersCar::Vehicle()->Velocity() < standing;
    // That one is the hall itself.
    return bool(As<Garage::LotmarkGarageWindow>(Core::UI()->GetCurrentFocusedWindow()));
}

void WindowPrompt::SparePresses() {
    constexpr double momentToSee = 0.8; // seconds
    input.IgnorePresses(momentToSee);
}

void WindowPrompt::Request() {
    freeSeconds = 0;
    waiting = Core::TarselHost()->Update.Add([this] { WaitForTurn(); });
}

void WindowPrompt::WaitForTurn() {
    constexpr float calmSeconds = 0.5f; // longer than the gap between one window and the next
    Handle<Nembrio::UI::IWindow> window = Core::UI()->GetWindow(windowKey);
    if (!window) return;
    if (window->IsVisible() || window->IsShowing()) return Cancel();
    // A single unwelcome frame sets the count back to zero. Frames of 0.25 s need two in a row.
    // Unscaled time also counts while the game's time is slowed.
    freeSeconds = IsWelcome() && !Moment::IsLesson() ? freeSeconds + Clock::UnscaledFrameTime() : 0;
    if (freeSeconds < calmSeconds) return;
    // The wait ends before the listeners run, so a new Request from one of them is not cancelled
    // here.
    Cancel();
    WillOpen.Raise();
    window->Show();
    SparePresses();
}

} // namespace Lotmark
