/*
 * Turns rewards into rows for UIRewardPanel and offers to multiply the money for watching a video.
 * Each SetRewards collects amounts through SetRewardData and passes them to FillPanelWithData,
 * which remembers the last row. HandleShowingDoubleRewardsButton reads that row and draws the
 * multiplier, so it belongs after SetRewards. WatchAddForDoubleRewards then leads to
 * DoubleRewards, which pays the difference and redraws the same row. Saved counters limit the uses
 * per day, and another one spaces out the offers.
 */
#include "game/missions/ui/UIRewardsPanel.h"

#include "framework/core/Core.h"
#include "framework/core/logging/Log.h"
#include "framework/core/services/IAdvertsService.h"
#include "framework/core/services/IDataService.h"
#include "framework/core/services/IStoreService.h"
#include "framework/core/time/ServerDateTimeService.h"
#include "framework/missions/rewards/StoreRewards.h"
#include "framework/networking/Networking.h"
#include "framework/plugins/adverts/IVideos.h"
#include "framework/ui/localization/Label.h"
#include "game/common/Moment.h"
#include "game/common/analytics/ExponeaReporterModule.h"
#include "game/common/util/MultiplayerUtils.h"
#include "game/flow/levels/SelectedMissionController.h"
#include "game/flow/states/InterstitialAfterMission.h"
#include "game/garage/crafting/CraftingPartTypeConfigNode.h"
#include "game/missions/model/LevelsConfigHelper.h"
#include "game/missions/model/LootCrateRewards.h"
#include "game/missions/ui/MissionFacts.h"
#include "game/store/StoreUtils.h"

namespace Lotmark {

using namespace engine;

using Nembrio::Missions::RandomLootCrateReward;

DESCRIBE(RewardsMultiplierButton) {
    c.Base<Component>().FIELD(multiplierLabel);
}

DESCRIBE(UIRewardsPanel) {
    c.Base<Component>().FIELD(cashCurrency).FIELD(socialPointsCurrency).FIELD(diamondsCurency);
    c.FIELD(doubleRewardsButton).METHOD(WatchAddForDoubleRewards);
}

DESCRIBE(UISingleMissionRewardsPanel) {
    c.Base<UIRewardsPanel>().FIELD(rewardPanel);
}

DESCRIBE(UIGeneratedMissionRewardsPanel) {
    c.Base<UIRewardsPanel>().FIELD(goldRewardPanel).FIELD(silverRewardPanel).FIELD(bronzeRewardPanel);
}

DESCRIBE(UIMultiRewardsPanel) {
    c.Base<UIRewardsPanel>().FIELD(rewardPanels).FIELD(ranks);
}

DESCRIBE(UISinglePlayerSummaryRewardPanel) {
    c.Base<UIRewardsPanel>().FIELD(rewardPanel);
}

DESCRIBE(UIMultiPlayerSummaryRewardPanel) {
    c.Base<UISinglePlayerSummaryRewardPanel>().FIELD(placeLocaleKeys);
}

namespace {

// Kept in the local container; a number that has not been saved yet reads as 0.
Ref<Nembrio::SmartProperty<int>> SavedNumber(const char* key) {
    return Core::Data()->GetProperty<int>(key, 0, Core::Data()->DefaultLocalContainerKey());
}

// Taken from the server's time, so that changing the clock of the device does not start a new day.
int DayOnServer() {
    return Core::GetService<Nembrio::ServerDateTimeService>()->Current().DayOfYear();
}

std::string CrateTypeName(const RandomLootCrateReward& reward) {
    return TextOfValue(ClassOf<RandomLootCrateReward::CrateType>(), &reward.crateType);
}

} // namespace

void RewardsMultiplierButton::SetMultiplier(int multiplier, bool withPoints) {
    multiplierLabel->SetText(withPoints ? "missions.multiplyPoints" : "missions.multiply",
                             Format("{0:N0}", multiplier));
}

// Rows

void UIRewardsPanel::SetRewardData(ShownRewards& data, const Rewards& rewards) const {
    // Adds to what the data already holds, so callers can pass several lists into one row.
    for (const auto& reward : rewards) {
        if (auto money = As<Nembrio::Missions::Presets::CurrencyReward>(reward)) {
            if (money->rewardedCurrencyId == cashCurrency) data.cash += money->rewardedCurrencyAmount;
            if (money->rewardedCurrencyId == socialPointsCurrency)
                data.socialPoints += money->rewardedCurrencyAmount;
            if (money->rewardedCurrencyId == diamondsCurency) data.diamonds += money->rewardedCurrencyAmount;
            // A currency counts as a part if it has a part icon; one that has none and matches
            // none of the three above leaves no trace in the row.
            if (Garage::CraftingPartTypeConfigNode::GetIcon(money->rewardedCurrencyId))
                data.parts[money->rewardedCurrencyId] += money->rewardedCurrencyAmount;
        } else if (auto crate = As<Nembrio::Missions::LootCrateReward>(reward)) {
            // The row has space for one crate id, so the last crate names it while the amount
            // counts them all.
            data.crateID = crate->IsGivenOrHasRoom() ? crate->rewardedCrateId : ShownRewards::noSlots;
            ++data.crateAmount;
        } else if (auto chance = As<RandomLootCrateReward>(reward)) {
            SetRewardDataRandomCrate(data, *chance);
        }
    }
}

void UIRewardsPanel::SetRewardDataRandomCrate(ShownRewards& data, const RandomLootCrateReward& reward) const {
    bool hasRoom = reward.IsCrateSpaceAvailable();
    // Sets the amount instead of adding to it, unlike the plain crates above.
    data.crateID = hasRoom ? CrateTypeName(reward) : ShownRewards::noSlots;
    data.crateAmount = hasRoom ? 1 : 0;
}

void UIRewardsPanel::FillPanelWithData(const Handle<UIRewardPanel>& panel, const ShownRewards& data) {
    // Remembered even without a panel, because the multiplier works on these amounts.
    rewardData = data;
    filledPanel = panel;
    if (!panel) return;
    panel->Object().SetActive(true);
    panel->SetRewards(data);
}

void UISingleMissionRewardsPanel::SetRewards(const LotmarkMission& mission) {
    ShownRewards data;
    Rewards all = MissionFacts::OwnRewards(mission);
    for (const auto& challenge : MissionFacts::Challenges(mission)) {
        std::ranges::copy(challenge->rewardsComponent->Rewards(), std::back_inserter(all));
        if (mission.IsMultiplayer()) break; // places don't add up as medals do
    }
    // What can still be earned; or all of it, ticked.
    auto isAcquired = [](const auto& reward) { return reward->GetData().acquiredPermanently; };
    // Must be known before the erasing below. With one of three rewards acquired the other two are
    // shown; with all three acquired the list stays whole and is ticked.
    data.isAcquired = std::ranges::all_of(all, isAcquired);
    if (!data.isAcquired) std::erase_if(all, isAcquired);
    SetRewardData(data, all);
    FillPanelWithData(rewardPanel, data);
}

// Goes from bronze up to gold, since each row includes those below it: challenges worth 100, 200
// and 300 show as 100, 300 and 600. Gold comes last, so it is the row that FillPanelWithData
// remembers.
void UIGeneratedMissionRewardsPanel::SetRewards(const LotmarkMission& mission) {
    auto challenges = MissionFacts::Challenges(mission);
    ShownRewards below;
    for (int i = 0;
         const Handle<UIRewardPanel>& row : {bronzeRewardPanel, silverRewardPanel, goldRewardPanel}) {
        ShownRewards data;
        // Drops the default text, so a row without a goal shows no requirement.
        data.req.clear();
        if (i < std::ssize(challenges)) {
            auto goal =
                LotmarkMission::GetIObjectiveFromObjectives(challenges[i]->objectivesComponent->Objectives());
            if (goal) data.req = goal->GetCompletionValue();
            SetRewardData(data, challenges[i]->rewardsComponent->Rewards());
        }
        data.Add(below);
        // With two stars, rows 0 and 1 are ticked and row 2 is not. The index moves on here, so
        // any use of it has to come earlier.
        data.isAcquired = mission.GetData().starCount > i++;
        FillPanelWithData(row, data);
        below = data;
    }
}

void UIGeneratedMissionRewardsPanel::RevealCrates() {
    for (const Handle<UIRewardPanel>& row : {bronzeRewardPanel, silverRewardPanel, goldRewardPanel}) {
        // Each row decides for itself whether its crate was left to chance.
        if (row) row->StartRevealingCrate();
    }
}

void UIMultiRewardsPanel::SetRewards(const LotmarkMission& mission) {
    auto challenges = MissionFacts::Challenges(mission);
    // Fewer than two challenges make no ranking, and the rows are left as they were.
    if (challenges.size() < 2) return;
    for (std::size_t place = 0; place < rewardPanels.size(); ++place) {
        // A place needs both a challenge and a rank: with four panels, four ranks and three
        // challenges the fourth panel hides.
        if (place >= std::min(challenges.size(), ranks.size())) {
            rewardPanels[place]->Object().SetActive(false);
            continue;
        }
        ShownRewards data;
        data.req = ranks[place];
        data.isRequirementLocalized = true;
        // Every place includes the mission's own rewards, but unlike medals not those of the
        // places below.
        SetRewardData(data, MissionFacts::OwnRewards(mission));
        SetRewardData(data, challenges[place]->rewardsComponent->Rewards());
        FillPanelWithData(rewardPanels[place], data);
    }
}

void UISinglePlayerSummaryRewardPanel::SetRewards(const LotmarkMission& mission) {
    int starsBefore = SelectedMissionController::MissionStarsCount();
    auto challenges = MissionFacts::Challenges(mission);
    ShownRewards data;
    // The mission's own rewards go with the first star, so they count only if there was none
    // before.
    if (starsBefore < 1) SetRewardData(data, MissionFacts::OwnRewards(mission));
    for (int i = 0; i < std::min(int(challenges.size()), 2); ++i) {
        // Challenge i stands for star i + 2. With one star before, both challenges can count; with
        // two, only the second; with three, neither.
        if (starsBefore <= i + 1 && challenges[i]->objectivesComponent->AreObjectivesCompleted())
            SetRewardData(data, challenges[i]->rewardsComponent->Rewards());
    }
    FillPanelWithData(rewardPanel, data);
}

void UISinglePlayerSummaryRewardPanel::SetRewards(const Rewards& rewards) {
    ShownRewards data;
    SetRewardData(data, rewards);
    FillPanelWithData(rewardPanel, data);
}

// Changes the text alone; whether it shows is up to the row. The row must have a nothingPanel with
// a label on it, as neither is checked.
void UISinglePlayerSummaryRewardPanel::NameReasonForNothing(const char* textKey) {
    rewardPanel->nothingPanel->Get<Nembrio::UI::Label>()->SetText(textKey);
}

void UISinglePlayerSummaryRewardPanel::SetRewardDataRandomCrate(ShownRewards& data,
                                                                const RandomLootCrateReward& reward) const {
    // A summary reports what happened instead of what there is room for now. If neither flag is
    // set, the crate leaves the row unchanged.
    if (reward.wasAquired) {
        data.crateID = CrateTypeName(reward);
        ++data.crateAmount;
    } else if (reward.hasNoSlotsAvailable) {
        data.crateID = ShownRewards::noSlots;
    }
}

void UIMultiPlayerSummaryRewardPanel::SetRewards(const Rewards& rewards, int place,
                                                 const char* withoutPlace) {
    ShownRewards data;
    // Places count from 0. With three keys, place 2 takes the last one, while 3 or -1 takes the
    // text for no place, which is looked up as a key too.
    data.req = place >= 0 && place < std::ssize(placeLocaleKeys) ? placeLocaleKeys[place] : withoutPlace;
    data.isRequirementLocalized = true;
    SetRewardData(data, rewards);
    FillPanelWithData(rewardPanel, data);
}

// The multiplier

bool UIRewardsPanel::DoubleRewardsDailyAvailable() {
    auto used = SavedNumber(NUMBER_OF_DOUBLE_USED_KEY);
    // The day is written when a multiplier is used, so on a new day the count is set back to 0
    // until then. With a limit of 3, counts of 0 to 2 still allow an offer.
    if (SavedNumber(LAST_DAY_USE_DOUBLE_REWARD_KEY)->Value() != DayOnServer()) used->SetValue(0);
    return used->Value() < LevelsConfigHelper::Current().config->maxNumberOfDoubleRewardsDaily;
}

bool UIRewardsPanel::DoubleRewardsRequirementsMet() {
    const Ref<LotmarkMission>& mission = LevelsConfigHelper::LoadedMission();
    // The daily check stands last because it may reset the saved count; it runs only if all else
    // holds.
    return missionsWithoutDoubleRewardsButton >=
               LevelsConfigHelper::Current().config->numberOfMissionsBetweenDoubleRewardsForAdd &&
           !Moment::IsLesson() && mission && mission->IsCompleted() && DoubleRewardsDailyAvailable();
}

void UIRewardsPanel::HandleShowingDoubleRewardsButton(bool forceHide) {
    if (!doubleRewardsButton) return;
    const ParkingMissionsConfig& config = *LevelsConfigHelper::Current().config;
    bool mayOffer = !forceHide && Core::Adverts()->Videos().IsAvailable(config.videoVariantKey) &&
                    DoubleRewardsRequirementsMet();
    // A multiplier of 1 stands for no offer, and the curve may yield that as well; lower values
    // are raised to it.
    multiplier = mayOffer ? std::max(config.multiplierCurve.RandomValue(), 1) : 1;
    doubleRewardsButton->SetMultiplier(multiplier, rewardData.socialPoints > 0);
    doubleRewardsButton->SetActive(multiplier > 1);
    // Each call without an offer counts as one mission towards the next, so it should be made once
    // per mission.
    if (multiplier == 1) ++missionsWithoutDoubleRewardsButton;
}

void UIRewardsPanel::WatchAddForDoubleRewards() {
    using Multiplayer::MultiplayerUtils;
    Analytics::ExponeaReporterModule::Current().adData.enumSource = Analytics::AdSource::double_rewards;
    auto cancel = [] { MultiplayerUtils::ChangeReconnectText("Cancelling request"); };
    // The check keeps a second press from starting a video once the multiplier has been used up.
    if (multiplier > 1 &&
        Shop::StoreUtils::TryBuyingForVideo(LevelsConfigHelper::Current().config->videoVariantKey,
                                            {this, &UIRewardsPanel::DoubleRewards}, cancel))
        MultiplayerUtils::ChangeReconnectText("Multipling rewards");
}

// The mission has paid the amounts once already.
void UIRewardsPanel::DoubleRewards() {
    // Taking the factor and leaving 1 makes a repeated callback return without paying again.
    int factor = std::exchange(multiplier, 1);
    if (factor == 1) return;
    if (doubleRewardsButton) doubleRewardsButton->SetActive(false);
    auto multiply = [factor](const std::string& currency, int& amount) {
        // With a factor of 3 and 100 earned, 200 more are paid and the row shows 300. The amount
        // is widened first, so the payment is multiplied in 64 bits.
        if (amount > 0) Core::Store()->AddCurrency(currency, std::int64_t(amount) * (factor - 1));
        amount *= factor;
    };
    // Only these three are multiplied; parts and crates keep their amounts.
    multiply(cashCurrency, rewardData.cash);
    multiply(socialPointsCurrency, rewardData.socialPoints);
    multiply(diamondsCurency, rewardData.diamonds);

    missionsWithoutDoubleRewardsButton = 0;
    auto used = SavedNumber(NUMBER_OF_DOUBLE_USED_KEY);
    used->SetValue(used->Value() + 1);
    // The day goes with the count: without it, the next daily check would take the count for an
    // old one and reset it.
    SavedNumber(LAST_DAY_USE_DOUBLE_REWARD_KEY)->SetValue(DayOnServer());
    Core::Data()->SaveAllImmediately();
    // The player has just watched a video, so the ad after the mission is marked to be skipped.
    Gameplay::InterstitialAfterMission::skipAd = true;
    // The crate is left out, as drawing it again could change a randomly chosen picture.
    if (filledPanel) filledPanel->SetRewards(rewardData, true);
}

void UIRewardsPanel::WaitForConnection() {
    if (Nembrio::Networking::myPlayer()) return DoubleRewards();
    Nembrio::Log::Info("client disconected, waiting to connect before spawning boxes");
    connecting = Nembrio::Networking::PlayerConnectedEvent.Add({this, [this](const auto&) {
                                                                    // Ends the subscription first, so that later
                                                                    // connections do not run this again.
                                                                    connecting.End();
                                                                    DoubleRewards();
                                                                }});
}

} // namespace Lotmark
