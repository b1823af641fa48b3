/*
 * Warns the player of the next advert in the open world and shows it when the time is up. Loading
 * an open-world level starts the ticking, and unloading one ends it. While it ticks, UpdateTimer
 * gathers frame time and calls Tick once per interval, which either shows the countdown or, after
 * expiry, the advert.
 */
#include "game/flow/states/InterstitialTimerDisplay.h"

#include "engine/base/Format.h"
#include "framework/core/Core.h"
#include "framework/core/services/IAdvertsService.h"
#include "framework/core/services/IPluginsService.h"
#include "framework/core/services/ITarselHostService.h"
#include "framework/plugins/adverts/IInterstitials.h"
#include "framework/ui/localization/Label.h"
#include "game/common/GameplayEvents.h"
#include "game/common/Moment.h"
#include "game/flow/states/InterstitialTimer.h"
#include "game/flow/states/WindowPrompt.h"

namespace Lotmark::Gameplay {

using namespace engine;

DESCRIBE(InterstitialTimerDisplay) {
    c.Base<Component>().FIELD(alertPanel).FIELD(timeLeft).FIELD(interstitialKey).FIELD(updateInterval);
}

void InterstitialTimerDisplay::OnCreated() {
    GameplayEvents::GameWillRestart.Add(this, [this] { isRestarting = true; });
    GameplayEvents::LevelLoaded.Add(this, &InterstitialTimerDisplay::HandleLevelLoaded);
    GameplayEvents::LevelWillUnload.Add(this, &InterstitialTimerDisplay::HideInterstitialPopup);
    if (!timeLeft) timeLeft = GetBelow<Nembrio::UI::Label>(true);
    HideInterstitialPopup();
}

void InterstitialTimerDisplay::HandleLevelLoaded() {
    // Set by GameWillRestart and used up here, so only the first load after a restart is passed
    // over.
    if (std::exchange(isRestarting, false)) return HideInterstitialPopup();
    if (Moment::IsLesson() || Core::Plugins()->Config().IsInReview()) return;
    if (!Moment::isOpenWorld) {
        comesFromMission = true;
        return HideInterstitialPopup();
    }
    StartTimer();
    // After a mission the interval begins anew, whatever was left of it. This follows StartTimer,
    // which may just have set an idle timer going.
    if (std::exchange(comesFromMission, false)) Reset();
}

void InterstitialTimerDisplay::StartTimer() {
    if (interstitialKey.empty()) return;
    if (!InterstitialTimer::Instance().IsActive()) InterstitialTimer::Instance().TryBuyingForCurrency();
    ticking = Core::TarselHost()->Update.Add({this, &InterstitialTimerDisplay::UpdateTimer});
    Core::Adverts()->Interstitials().Cache(interstitialKey);
}

void InterstitialTimerDisplay::Reset() {
    if (interstitialKey.empty()) return;
    InterstitialTimer::Instance().Reset();
    ticking = Core::TarselHost()->Update.Add({this, &InterstitialTimerDisplay::UpdateTimer});
}

// Hiding also ends the ticking, so once adverts are locked nothing more happens until StartTimer
// or Reset subscribes again. A paused timer merely skips the frame.
void InterstitialTimerDisplay::UpdateTimer() {
    if (Core::Adverts()->DisplayRestrictions().IsLocked() || Core::Plugins()->Config().IsInReview())
        return HideInterstitialPopup();
    if (InterstitialTimer::Instance().IsPaused()) return;
    currentTime += FrameTime();
    if (currentTime < updateInterval) return;
    // With an interval of 1 and frames of 0.3 seconds, the fourth frame reaches 1.2 and ticks; the
    // surplus is dropped.
    currentTime = 0;
    Tick();
}

void InterstitialTimerDisplay::Tick() {
    InterstitialTimer& timer = InterstitialTimer::Instance();
    if (timer.CanShowPopup()) {
        int seconds = int(timer.RemainingTime().TotalSeconds());
        // 75 seconds give [01:15]. Whole hours are cut off, so 3600 would read [00:00].
        if (timeLeft) timeLeft->SetTextDirectly(Format("[{0:D2}:{1:D2}]", seconds / 60 % 60, seconds % 60));
        ShowInterstitialPopup();
    } else {
        if (alertPanel) alertPanel->SetActive(false);
        // An expired timer stays expired while a window would be unwelcome, so each further tick
        // tries again until the advert can be shown.
        if (!timer.IsActive() && WindowPrompt::IsWelcome()) timer.ShowInterstitial(interstitialKey);
    }
    timer.Save();
}

void InterstitialTimerDisplay::ShowInterstitialPopup() {
    if (alertPanel) alertPanel->SetActive(true);
}

void InterstitialTimerDisplay::HideInterstitialPopup() {
    ticking.End();
    if (alertPanel) alertPanel->SetActive(false);
}

} // namespace Lotmark::Gameplay
