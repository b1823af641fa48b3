#include "game/progression/goals/WindowPrompt.h"

#include "framework/core/Core.h"
#include "framework/core/services/IActivityService.h"
#include "framework/core/services/IStateService.h"
#include "framework/core/services/ITarselHostService.h"
#include "framework/core/services/IUIService.h"
#include "game/flow/levels/LevelLoader.h"
#include "game/flow/states/GameplayState.h"
#include "game/flow/states/LoadingCover.h"
#include "game/garage/ui/LotmarkGarageWindow.h"
#include "game/missions/model/LevelsConfigHelper.h"
#include "game/progression/tutorials/TutorialsHandler.h"
#include "game/rewind/recorders/BaseGameRecorder.h"

namespace Lotmark {

using namespace engine;

namespace {

bool IsScreenFree() {
    if (Core::States()->IsSwitchingState() || LoadingCover::IsUp() || Core::Activity()->IsEntered() ||
        Core::UI()->IsFocusInTransition() || TutorialsHandler::IsTutorialInProgress())
        return false;
    Handle<Nembrio::UI::IWindow> focused = Core::UI()->GetCurrentFocusedWindow();
    Handle<GameplayState> driving = GameplayState::Instance();
    if (!driving) return bool(As<Garage::LotmarkGarageWindow>(focused)); // that one is the hall itself
    return !focused && LevelsConfigHelper::IsLobby() && !driving->levelLoader->IsLoading() &&
           !BaseGameRecorder::IsRewinding();
}

} // namespace

void WindowPrompt::Request() {
    freeSeconds = 0;
    waiting = Core::TarselHost()->Update.Add([this] { WaitForTurn(); });
}

void WindowPrompt::WaitForTurn() {
    constexpr float calmSeconds = 0.5f; // longer than the gap between one window and the next
    Handle<Nembrio::UI::IWindow> window = Core::UI()->GetWindow(windowKey);
    if (!window) return;
    if (window->IsVisible() || window->IsShowing()) return Cancel();
    freeSeconds = IsScreenFree() ? freeSeconds + Clock::UnscaledFrameTime() : 0;
    if (freeSeconds < calmSeconds) return;
    Cancel();
    window->Show();
}

} // namespace Lotmark
