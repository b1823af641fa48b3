/*
 * Draws one card of the daily strip and carries out the claim that is made on it. Populate has to
 * run first, because it sets the reward and the state that the drawing, the reveal and ClaimReward
 * all read. Drawing today's card already pays, through CreditToday. ClaimReward then files the
 * reward in the history, saves and hides the window.
 */
#include "game/progression/daily/DailyRewardPanel.h"

#include "engine/ui/Image.h"
#include "engine/ui/Layout.h"
#include "framework/ui/effects/Effect.h"
#include "framework/ui/localization/Label.h"
#include "game/progression/daily/DailyRewards.h"
#include "game/progression/daily/DailyRewardsWindow.h"
#include "game/progression/goals/GoalWindow.h"
#include "game/progression/goals/RewardLook.h"
#include "game/ui/windows/UIWindowsManager.h"

namespace DailyRewards {

using namespace engine;
using Lotmark::GenericItem;
using Lotmark::RewardLook;

DESCRIBE(DailyRewardPanel) {
    c.Base<Component>().FIELD(claimControlGroup).FIELD(claimedControlGroup).FIELD(blockedControlGroup);
    c.FIELD(dayLabel).FIELD(amountLabel).FIELD(icon).FIELD(partImage).FIELD(randomItemImage);
    c.FIELD(elementsToColorize).FIELD(partImageEffect).FIELD(randomItemEffect).FIELD(sizeToClaim);
    c.FIELD(dayColorToClaim).METHOD(ClaimReward);
}

void DailyRewardPanel::Populate(const Ref<GenericItem>& item, int configDayID, int dayCounter,
                                PanelState state) {
    panelState = state;
    // Today's card shows the credited item, so a reopened window offers the same one again. A
    // claimed card shows what was paid then, which may differ from the configured item.
    reward = state == PanelState::CanClaim  ? DailyRewards::CreditToday()
             : state == PanelState::Claimed ? DailyRewards::GetFromHistory(configDayID)
                                            : item;
    // The history answers none for a day without a record. The configured item then stands in,
    // since the lines below dereference reward.
    if (!reward) reward = item;
    dayLabel->SetParameters(std::to_string(dayCounter + 1));
    amountLabel->SetContent(reward->amount);
    claimControlGroup->SetActive(state == PanelState::CanClaim);
    claimedControlGroup->SetActive(state == PanelState::Claimed);
    blockedControlGroup->SetActive(state == PanelState::Blocked);
    SetIcon();
    SetColors();
    if (state != PanelState::CanClaim) return;
    Get<LayoutElement>()->SetSmallestSize(sizeToClaim);
    Get<LayoutElement>()->SetPreferredSize(sizeToClaim);
    dayLabel->SetColor(dayColorToClaim);
}

void DailyRewardPanel::SetIcon() {
    // CreditToday leaves the type of a random part alone, so today's card still counts as random
    // here. AddToHistory files it as Currency, so the same reward later appears with a plain icon.
    bool isRandom = reward->type != Lotmark::ItemType::Currency;
    isRevealing = isRandom && panelState == PanelState::CanClaim;
    randomItemImage->Object().SetActive(isRandom);
    icon->Object().SetActive(!isRandom);
    if (isRandom) return RewardLook::Of(reward->RandomPartName()).ShowIn(*randomItemImage);
    RewardLook look = RewardLook::Of(reward->currency);
    look.ShowIn(*icon);
    amountLabel->SetColor(look.color);
}

void DailyRewardPanel::SetColors() {
    Ref<DailyRewardsConfig> config = DailyRewardsConfig::Read();
    // Indexed by PanelState, so the order must follow the enum: Blocked is 0, CanClaim 1, Claimed
    // 2.
    const Color colors[] = {config->toBeClaimed, config->toClaim, config->claimed};
    for (const Handle<Image>& element : elementsToColorize) element->SetColor(colors[int(panelState)]);
}

void DailyRewardPanel::OnStarted() {
    if (isRevealing) Start(AnimateGenerateItem());
}

Routine DailyRewardPanel::AnimateGenerateItem() {
    constexpr float suspense = 0.7f; // seconds
    co_await Seconds(suspense);
    RewardLook::Of(reward->currency).ShowIn(*partImage);
    partImage->Object().SetActive(true);
    partImageEffect->ResetEffect();
    partImageEffect->Play();
    randomItemEffect->Play();
    // Until the effect has run out isRevealing holds the claim back, here for 0.7 seconds plus the
    // effect's duration.
    co_await Seconds(partImageEffect->DurationTime());
    randomItemImage->Object().SetActive(false);
    isRevealing = false;
}

// The state changes first, so a second press stops at the guard. The history must be written
// before ConfirmClaim, which saves it, and before the window hides and asks for the next prompt.
void DailyRewardPanel::ClaimReward() {
    if (isRevealing || panelState != PanelState::CanClaim) return;
    panelState = PanelState::Claimed;
    DailyRewards::AddToHistory(reward);
    Lotmark::GoalWindow::ConfirmClaim();
    Lotmark::UIWindowsManager::HideWindow<DailyRewardsWindow>();
}

} // namespace DailyRewards
