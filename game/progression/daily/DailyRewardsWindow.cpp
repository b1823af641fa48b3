/*
 * Builds a strip of reward cards round today's and glides it until today's card is in the middle.
 * The cards are drawn in OnWillShow, and OnShown starts the glide, which OnFrame then carries on.
 * DailyRewardsScrollRect raises a static event when the player takes the strip over, and this
 * stops the glide. Once hidden, the window lets DailyRewards request the next prompt.
 */
#include "game/progression/daily/DailyRewardsWindow.h"

#include "engine/input/Input.h"
#include "engine/scene/Resources.h"
#include "engine/scene/Template.h"
#include "engine/ui/Layout.h"
#include "engine/ui/ReadingDirection.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Selectable.h"
#include "game/common/config/MiscConfigNode.h"
#include "game/progression/daily/DailyRewardPanel.h"
#include "game/progression/daily/DailyRewards.h"
#include "game/progression/goals/GoalWindow.h"

namespace DailyRewards {

using namespace engine;
using Lotmark::GoalWindow;

DESCRIBE(DailyRewardsScrollRect) {
    c.Base<Component>().FIELD(keySpeed);
}
DESCRIBE(DailyRewardsWindow) {
    c.Base<Nembrio::UI::StandardWindow>().FIELD(rewardsScrollPanel).FIELD(scrollRect);
}

void DailyRewardsScrollRect::OnFrame() {
    constexpr float slack = 0.001f;
    Handle<ScrollView> view = Get<ScrollView>();
    // Both keys held together cancel out to 0 and count as no input.
    float direction = float(input.IsButtonHeld("MoveLeft")) - float(input.IsButtonHeld("MoveRight"));
    if (direction != 0) view->ScrollBy({direction * keySpeed * Clock::UnscaledFrameTime(), 0});
    float place = view->NormalizedPosition().x;
    // A place outside 0 to 1 means that the strip was pulled past an end. The slack keeps rounding
    // at a resting end from counting as that.
    if (direction != 0 || place < -slack || place > 1 + slack) InputOrBorderHit();
}

void DailyRewardsScrollRect::InputOrBorderHit() {
    // The handlers are checked first, so input before the window listens does not use up the one
    // event. After that the exchange lets a single call through until OnEnabled unlocks it.
    if (OnInputOrBorderHit.HasHandlers() && !std::exchange(lockEvent, true)) OnInputOrBorderHit.Raise();
}

void DailyRewardsWindow::OnWillShow() {
    StandardWindow::OnWillShow();
    Refresh();
    GoalWindow::SlideIn(*this);
}

void DailyRewardsWindow::OnShown() {
    StandardWindow::OnShown();
    isFocusing = bool(slotToFocus);
    interruptions =
        DailyRewardsScrollRect::OnInputOrBorderHit.Add({this, &DailyRewardsWindow::InterruptFocusing});
}

void DailyRewardsWindow::OnWillHide() {
    StandardWindow::OnWillHide();
    interruptions.End();
    InterruptFocusing();
}

void DailyRewardsWindow::OnHidden() {
    StandardWindow::OnHidden();
    DailyRewards::PromptNext();
}

// Without a card for today there is nothing to claim, and the window may simply hide. While a part
// is being revealed the request has no effect, as ClaimReward returns early.
void DailyRewardsWindow::ProcessBackRequest() {
    if (!slotToFocus) return Hide();
    slotToFocus->ClaimReward();
}

void DailyRewardsWindow::Refresh() {
    for (const Handle<SceneObject>& slot : std::exchange(slots, {})) slot->DestroyNow();
    DrawList();
    if (slotToFocus)
        GoalWindow::PointKeysAt(*this, slotToFocus->claimControlGroup->GetBelow<engine::Selectable>(true));
}

void DailyRewardsWindow::DrawList() {
    Ref<DailyRewardsConfig> config = DailyRewardsConfig::Read();
    if (config->dailyRewards.empty()) return;
    Ref<Template> card =
        resources.Load<Template>(Lotmark::MiscConfigNode::Config()->dailyRewardPanelTemplate);
    Ref<RewardDayData> today = DailyRewards::Today();
    // With 2 days of history, 3 next days and a dayCounter of 5, i runs from -2 to 3. That makes
    // six cards, labelled 4 to 9, with today as 6.
    for (int i = -today->historyAmount; i <= config->maxNextRewardsCount; ++i) {
        slots.push_back(card->Create(&rewardsScrollPanel->Object()));
        Handle<DailyRewardPanel> panel = slots.back()->Get<DailyRewardPanel>();
        PanelState state = i < 0 ? PanelState::Claimed : i == 0 ? PanelState::CanClaim : PanelState::Blocked;
        int day = config->CalculateIndex(today->configDayID, i);
        panel->Populate(config->dailyRewards[day], day, today->dayCounter + i, state);
        if (i == 0) slotToFocus = panel;
    }
}

// Moving the strip left by the card's own x brings the card to the middle. The limits keep the
// ends out of the view: with a view of 1000 and a strip of 3000, a card at 1200 gives -1200, but
// one at 200 gives -500. A strip narrower than the view starts at its left edge.
float DailyRewardsWindow::PlaceThatCentresToday() const {
    float halfView = scrollRect->Viewport()->Size().x / 2;
    float today = slotToFocus->Transform().LocalPosition().x;
    return -std::max(std::min(today, rewardsScrollPanel->Size().x - halfView), halfView);
}

void DailyRewardsWindow::FocusOnCurrentDay() {
    if (!slotToFocus) return;
    // New cards have no final position until the layout has run, and the place is computed from
    // it.
    LayoutGroup::LayOutNow(*rewardsScrollPanel);
    rewardsScrollPanel->SetAnchoredPosition(
        {PlaceThatCentresToday(), rewardsScrollPanel->AnchoredPosition().y});
}

void DailyRewardsWindow::OnFrame() {
    constexpr float pace = 4, closeEnough = 0.3f; // shares of the way per second; units
    // The way to today leads past what is to come.
    if (IsShowing()) scrollRect->SetNormalizedPosition({ReadingDirection::IsFromRight() ? 0.0f : 1.0f, 0});
    if (!isFocusing || !slotToFocus) return;
    Vector2 place = rewardsScrollPanel->AnchoredPosition();
    float target = PlaceThatCentresToday();
    // Each frame covers a share of what is left, about 6% at 0.016 seconds. The cap at 1 keeps a
    // long frame from overshooting.
    place.x += (target - place.x) * std::min(Clock::UnscaledFrameTime() * pace, 1.f);
    rewardsScrollPanel->SetAnchoredPosition(place);
    isFocusing = std::abs(target - place.x) >= closeEnough;
}

} // namespace DailyRewards
