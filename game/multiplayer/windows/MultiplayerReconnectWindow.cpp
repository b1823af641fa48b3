/*
 * Covers the road with a last picture and a line of growing dots while the connection is sought
 * again. Showing locks the car and subscribes Refresh to the host's updates; each Refresh stops
 * the mission clock if needed and renews the text. OnHidden undoes all of this, so whatever
 * OnWillShow begins needs its counterpart there.
 */
#include "game/multiplayer/windows/MultiplayerReconnectWindow.h"

#include "framework/core/Core.h"
#include "framework/core/services/ILocalizationService.h"
#include "framework/core/services/ITarselHostService.h"
#include "game/common/GameplayEvents.h"
#include "game/common/Moment.h"
#include "game/common/util/MultiplayerUtils.h"
#include "game/flow/states/GameplayCommands.h"
#include "game/flow/states/GameplayState.h"
#include "game/flow/states/GameplayTime.h"
#include "game/missions/model/LevelsConfigHelper.h"
#include "game/multiplayer/windows/BackgroundScreenshotWindow.h"

namespace Lotmark::Multiplayer {

using namespace engine;

DESCRIBE(MultiplayerReconnectWindow) {
    c.Base<Nembrio::UI::HudWindow>().FIELD(image).FIELD(label).FIELD(refreshTime);
}

void MultiplayerReconnectWindow::OnWillShow() {
    HudWindow::OnWillShow();
    BackgroundScreenshotWindow::ShowLastPicture(*image);
    HoldCar();
    // A car loaded while the window is up would otherwise be free to drive.
    followingCar = GameplayEvents::VehicleLoaded.Add({this, &MultiplayerReconnectWindow::HoldCar});
    label->SetAlignment(TextAlignment::MiddleLeft); // the words stay in place while the dots grow
    // Zero makes UpdateText write at once, however recently the window was last up.
    dotCount = 0;
    Refresh();
    updating = Core::TarselHost()->Update.Add({this, &MultiplayerReconnectWindow::Refresh});
}

void MultiplayerReconnectWindow::OnHidden() {
    HudWindow::OnHidden();
    image->SetTexture(nullptr);
    updating.End();
    followingCar.End();
    GameplayCommands::UnlockPhysicsInMyCar(this);
    Handle<GameplayState> state = GameplayState::Instance();
    // Starts the clock only if this window stopped it, and clears the flag, so a later showing
    // does not release a clock that somebody else has paused.
    if (std::exchange(hasStoppedClock, false) && state) state->gameplayTiming->PauseGameTime(false);
    MultiplayerUtils::ChangeReconnectText(MultiplayerUtils::UsualReconnectText);
}

void MultiplayerReconnectWindow::HoldCar() {
    GameplayCommands::LockPhysicsInMyCar(this);
}

void MultiplayerReconnectWindow::Refresh() {
    StopClock(); // also one that a countdown starts meanwhile
    UpdateText();
}

// One that stands already, as behind the pause menu, is left to whoever has stopped it.
void MultiplayerReconnectWindow::StopClock() {
    Handle<GameplayState> state = GameplayState::Instance();
    Ref<LotmarkMission> mission = LevelsConfigHelper::LoadedMission();
    // Only the clock of a mission played alone is stopped; the open world and joint missions run
    // on.
    if (!state || !mission || Moment::isOpenWorld || mission->IsMultiplayer()) return;
    if (!state->gameplayTiming->IsRunning()) return;
    state->gameplayTiming->PauseGameTime(true);
    hasStoppedClock = true;
}

void MultiplayerReconnectWindow::UpdateText() {
    if (dotCount > 0 && Clock::UnscaledTime() - lastUpdateTime <= refreshTime) return;
    lastUpdateTime = Clock::UnscaledTime();
    std::string words = MultiplayerUtils::ReconnectingDisplayText(), translated;
    // Words without a translation are shown as they are.
    if (Core::Localization()->TryGetString(words, translated)) words = translated;
    // The count is taken before it grows: 0, 1, 2 and 3 give that many dots, and 4 gives none
    // again.
    label->SetTextDirectly(words + std::string(dotCount++ % 4, '.'));
}

} // namespace Lotmark::Multiplayer
