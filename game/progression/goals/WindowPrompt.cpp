/*
 * Holds a window back until the player is free to see it: Request starts a check on every update,
 * and WaitForTurn shows the window after half a second of unbroken calm, or gives up if it is
 * already on show.
 */
#include "game/progression/goals/WindowPrompt.h"

#include "framework/core/Core.h"
#include "framework/core/services/IActivityService.h"
#include "framework/core/services/IStateService.h"
#include "framework/core/services/ITarselHostService.h"
#include "framework/core/services/IUIService.h"
#include "game/common/Moment.h"
#include "game/flow/states/GameplayState.h"
#include "game/flow/states/LoadingCover.h"
#include "game/garage/ui/LotmarkGarageWindow.h"

namespace Lotmark {

using namespace engine;

namespace {

bool IsScreenFree() {
    if (Core::States()->IsSwitchingState() || LoadingCover::IsUp() || Core::Activity()->IsEntered() ||
        Core::UI()->IsFocusInTransition() || Moment::IsLesson())
        return false;
    // During gameplay, only driving in the open world counts as free.
    if (GameplayState::Instance()) return Moment::isOpenWorld && Moment::PlayerDrives();
    // That one is the hall itself.
    return bool(As<Garage::LotmarkGarageWindow>(Core::UI()->GetCurrentFocusedWindow()));
}

} // namespace

void WindowPrompt::Request() {
    freeSeconds = 0;
    waiting = Core::TarselHost()->Update.Add([this] { WaitForTurn(); });
}

void WindowPrompt::WaitForTurn() {
    constexpr float calmSeconds = 0.5f; // longer than the gap between one window and the next
    Handle<Nembrio::UI::IWindow> window = Core::UI()->GetWindow(windowKey);
    // The wait goes on for as long as the window cannot be found.
    if (!window) return;
    if (window->IsVisible() || window->IsShowing()) return Cancel();
    // One busy frame sets the sum back to 0, so 0.4 s of calm before a transition count for
    // nothing after it.
    freeSeconds = IsScreenFree() ? freeSeconds + Clock::UnscaledFrameTime() : 0;
    if (freeSeconds < calmSeconds) return;
    Cancel();
    window->Show();
}

} // namespace Lotmark
