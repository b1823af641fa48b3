#include "game/multiplayer/windows/MultiplayerReconnectWindow.h"

#include "framework/core/Core.h"
#include "framework/core/services/ILocalizationService.h"
#include "framework/core/services/ITarselHostService.h"
#include "framework/ui/localization/ILanguage.h"
#include "game/flow/states/GameplayState.h"
#include "game/flow/states/GameplayTime.h"
#include "game/missions/model/LevelsConfigHelper.h"
#include "game/multiplayer/session/MultiplayerUtils.h"

namespace Lotmark::Multiplayer {

using namespace engine;

DESCRIBE(MultiplayerReconnectWindow) {
    c.Base<BackgroundScreenshotWindow, Nembrio::UI::IBackRequestHandler>().FIELD(label).FIELD(refreshTime);
}

namespace {

void PauseSoloMission(bool isPaused) {
    Handle<GameplayState> state = GameplayState::Instance();
    Ref<LotmarkMission> mission = LevelsConfigHelper::lastLoadedMission;
    if (state && mission && !LevelsConfigHelper::IsLobby() && !mission->IsMultiplayer())
        state->gameplayTiming->PauseGameTime(isPaused);
}

} // namespace

void MultiplayerReconnectWindow::OnWillShow() {
    BackgroundScreenshotWindow::OnWillShow();
    PauseSoloMission(true);
    const auto& language = Core::Localization()->ActiveLanguage();
    // The words stay in place while the dots grow.
    label->SetAlignment(language && language->RightToLeft() ? TextAlignment::MiddleRight
                                                            : TextAlignment::MiddleLeft);
    dotCount = 0;
    UpdateText();
    updating = Core::TarselHost()->Update.Add({this, &MultiplayerReconnectWindow::UpdateText});
}

void MultiplayerReconnectWindow::OnHidden() {
    BackgroundScreenshotWindow::OnHidden();
    updating.End();
    PauseSoloMission(false);
    MultiplayerUtils::ChangeReconnectText(MultiplayerUtils::UsualReconnectText);
}

void MultiplayerReconnectWindow::UpdateText() {
    if (dotCount > 0 && Clock::UnscaledTime() - lastUpdateTime <= refreshTime) return;
    lastUpdateTime = Clock::UnscaledTime();
    std::string words = MultiplayerUtils::ReconnectingDisplayText(), translated;
    if (Core::Localization()->TryGetString(words, translated)) words = translated;
    label->SetTextDirectly(words + std::string(dotCount++ % 4, '.'));
}

} // namespace Lotmark::Multiplayer
