/*
 * Shows the garage's idle income as ready, still to wait for or absent, and pays it at a press.
 * UpdateAll picks the state from the profile manager; it runs when the panel is enabled, after a
 * car is crafted or upgraded, and after a payment. It also starts FollowClock, which rewrites the
 * countdown until the readiness changes, and hands it UpdateAll to run at its end.
 */
#include "game/garage/ui/IdlePanel.h"

#include "engine/base/Clock.h"
#include "engine/base/Format.h"
#include "framework/core/Core.h"
#include "framework/core/services/IAudioService.h"
#include "framework/ui/localization/Label.h"
#include "game/garage/cars/CarStateManager.h"
#include "game/player/profile/PlayerProfileManager.h"
#include "game/ui/windows/UIPopup.h"

#include <cmath>

namespace Lotmark::Garage {

using namespace engine;

DESCRIBE(IdlePanel) {
    c.Base<Component>().FIELD(timeLeftLabel).FIELD(idleValueLabel).FIELD(readyToCollectLabel);
    c.FIELD(nextIncomeLabel).FIELD(bonusNotAvailableLabel).FIELD(idleInfoPanel).FIELD(refreshClockRate);
    c.METHOD(Collect).METHOD(ToggleInfoPanel).METHOD(UpdateAll);
}

void IdlePanel::OnEnabled() {
    auto update = [this](const Ref<VehicleInfo>&) { UpdateAll(); };
    subscriptions.push_back(CarStateManager::VehicleInfoUpgraded.Add(update));
    subscriptions.push_back(CarStateManager::VehicleInfoCrafted.Add(update));
    UpdateAll();
}

void IdlePanel::OnDisabled() {
    subscriptions.clear();
    followingClock.Stop();
}

void IdlePanel::UpdateAll() {
    int sum = PlayerProfileManager::CalculateIdleIncomeTotal();
    bool isReady = PlayerProfileManager::CanIdleBeCollected();
    bool isWaiting = sum > 0 && !isReady;
    SetCollectButton(isReady);
    idleValueLabel->SetContent(sum);
    idleValueLabel->Object().SetActive(isReady);
    readyToCollectLabel->Object().SetActive(isReady);
    timeLeftLabel->Object().SetActive(isWaiting);
    nextIncomeLabel->Object().SetActive(isWaiting);
    bonusNotAvailableLabel->Object().SetActive(sum <= 0);

    // UpdateAll may come while a countdown still runs, so that one stops before another starts.
    // Without income, or on an inactive panel, none is started.
    followingClock.Stop();
    if (sum > 0 && IsActive()) followingClock = Start(FollowClock(isReady), {this, &IdlePanel::UpdateAll});
}

// Each step asks the clock anew, so that slow frames do not add up. One that is put back ends the readiness
// too.
Routine IdlePanel::FollowClock(bool isReady) {
    do {
        ShowTimeLeft();
        co_await RealSeconds(float(refreshClockRate));
    } while (PlayerProfileManager::CanIdleBeCollected() == isReady);
}

void IdlePanel::ShowTimeLeft() {
    // Rounded up, so that 0.4 seconds left still read 00:00:01, and held at 0 once the time is
    // past. 3725 seconds read 01:02:05.
    int seconds = std::max(0, int(std::ceil(PlayerProfileManager::GetTimeLeftToCollect().TotalSeconds())));
    timeLeftLabel->SetTextDirectly(
        Format("{0:00}:{1:00}:{2:00}", seconds / 3600 % 24, seconds / 60 % 60, seconds % 60));
}

void IdlePanel::Collect() {
    constexpr double doubleClick = 0.6; // seconds
    // The second tap of a double click is dropped in silence; it would otherwise find the button
    // just turned off and raise the popup. As paidAt begins at -1, the first press passes even at
    // clock 0.
    if (Clock::RealTime() < paidAt + doubleClick) return;
    if (!interactable) return UIPopup::Show("IdleNotAvailableYet");
    if (!PlayerProfileManager::CollectIdleBonus()) return;
    paidAt = Clock::RealTime();
    Core::Audio()->Play("coins");
    UpdateAll();
}

void IdlePanel::ToggleInfoPanel() {
    idleInfoPanel->SetActive(!idleInfoPanel->IsActiveSelf());
}

} // namespace Lotmark::Garage
