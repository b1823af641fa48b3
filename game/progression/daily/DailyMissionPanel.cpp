/*
 * Fills one panel with either a running mission or the record of a finished one, and carries out
 * its two button actions. Each Populate sets one of mission and rewardData and clears the other,
 * then passes the values to ShowCount, ShowPrize and ShowState. The actions look at that pair to
 * learn what the panel currently stands for. A claim marks the record, pays it and raises
 * RewardClaimed, on which an open window fills its panels again.
 */
#include "game/progression/daily/DailyMissionPanel.h"

#include "engine/render/Sprite.h"
#include "engine/scene/Resources.h"
#include "engine/ui/Image.h"
#include "framework/core/Core.h"
#include "framework/core/logging/Log.h"
#include "framework/core/services/IStoreService.h"
#include "framework/ui/kit/ProgressBar.h"
#include "framework/ui/localization/Label.h"
#include "framework/ui/localization/PlayersCulture.h"
#include "game/progression/daily/DailyMissions.h"
#include "game/progression/goals/GoalWindow.h"
#include "game/progression/goals/RewardLook.h"
#include "game/progression/goals/ShownCount.h"

namespace DailyMissions {

using namespace engine;
using Lotmark::ShownCount;
using Nembrio::Localization::PlayersCulture;

DESCRIBE(DailyMissionPanel) {
    c.Base<Component>().FIELD(title).FIELD(progress).FIELD(prize).FIELD(progressBar);
    c.FIELD(missionStateButtonClaim).FIELD(missionStateButtonInProgress).FIELD(missionStateButtonClaimed);
    c.FIELD(symbol).FIELD(icon).FIELD(backPanel).FIELD(doNotChangeSprite).METHOD(ApplyReward);
    c.METHOD(OnGoPressed);
}

void DailyMissionPanel::Populate(const Ref<BaseDailyMission>& running) {
    mission = running;
    // Panels are reused, so a record left here could still be claimed while the panel shows a
    // mission.
    rewardData = nullptr;
    ShowCount(running->Message(), ShownCount::Of(running->ObjectiveDone(), float(running->ObjectiveAmount()),
                                                 running->UseDistance()));
    ShowPrize(running->RewardCurrency(), running->RewardAmount());
    Ref<DailyMissionsIconsConfig> grounds = DailyMissionsIconsConfig::Read();
    ShowState(missionStateButtonInProgress,
              running->UseSpecialLabel() ? grounds->labelCompleteAll : grounds->labelInProgress);
}

void DailyMissionPanel::Populate(const Ref<RewardData>& record) {
    mission = nullptr;
    rewardData = record;
    // A record keeps no progress, as its mission is done: an amount of 5 is passed on as 5 of 5,
    // which fills the bar.
    auto amount = float(record->objectiveAmount);
    ShowCount(record->message, ShownCount::Of(amount, amount, record->useDistance));
    ShowPrize(record->rewardCurrency, record->rewardAmount);
    Ref<DailyMissionsIconsConfig> grounds = DailyMissionsIconsConfig::Read();
    if (record->claimed) return ShowState(missionStateButtonClaimed, grounds->labelClaimed);
    ShowState(missionStateButtonClaim, grounds->labelToClaim);
}

void DailyMissionPanel::ShowCount(const std::string& message, const ShownCount& count) {
    title->SetText(message, Format(PlayersCulture(), "{0}", count.all), count.unit);
    // The done part shows two decimals at most and drops trailing zeros, as in 1.5/3 or 2/3.
    progress->SetTextDirectly(Format(PlayersCulture(), "{0:0.##}/{1}", count.done, count.all));
    progressBar->SetValue(count.Share());
    const auto& symbols = DailyMissionsIconsConfig::Read()->symbols;
    // Symbols are found by the message key, not by the kind; a message without an entry gets the
    // star.
    auto own = symbols.Find(message);
    symbol->SetSprite(resources.Load<Sprite>(own ? *own : "Pictures/Icons/star"));
}

void DailyMissionPanel::ShowPrize(const std::string& currency, int amount) {
    auto look = Lotmark::RewardLook::Of(currency);
    look.ShowIn(*icon);
    prize->SetContent(amount);
    prize->SetColor(look.color);
}

void DailyMissionPanel::ShowState(Handle<SceneObject> button, const std::string& ground) {
    // Sets all three, so nothing stays on from the last Populate. The window also reads these
    // states to choose the button for the keys.
    for (const auto& one : {missionStateButtonClaim, missionStateButtonInProgress, missionStateButtonClaimed})
        one->SetActive(one == button);
    // An empty ground keeps the sprite that the panel already has.
    if (!doNotChangeSprite && !ground.empty()) backPanel->SetSprite(resources.Load<Sprite>(ground));
}

void DailyMissionPanel::ApplyReward() {
    if (!rewardData)
        return Nembrio::Log::Error(
            "Tried to remove daily mission reward label from list but it is not present in "
            "DailyMissions data!");
    // The flag is set before the payment, so a second press pays nothing. The record is the one in
    // RewardsToClaim, so the payment at the day's end passes over it too.
    if (std::exchange(rewardData->claimed, true)) return;
    Core::Store()->AddCurrency(rewardData->rewardCurrency, rewardData->rewardAmount);
    // Counts unclaimed records, so it has to follow the change of the flag.
    DailyMissions::RefreshIndicator();
    // A listener may fill this very panel with something else, so rewardData is not used after
    // this.
    RewardClaimed.Raise();
    Lotmark::GoalWindow::ConfirmClaim();
}

void DailyMissionPanel::OnGoPressed() {
    // A panel that shows a record has no mission, and the press does nothing.
    if (mission) mission->GoToMission();
}

} // namespace DailyMissions
