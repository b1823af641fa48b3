#pragma once

#include "engine/base/Color.h"
#include "game/missions/ui/UIRewardPanel.h"

namespace Nembrio::Missions {
class RandomLootCrateReward;
class RewardBase;
} // namespace Nembrio::Missions

namespace Lotmark {

class LotmarkMission;

// Offers to multiply the pay.
class RewardsMultiplierButton final : public engine::Component {
    DESCRIBED(RewardsMultiplierButton)

public:
    engine::Handle<Nembrio::UI::Label> multiplierLabel; // its text takes the number

    void SetMultiplier(int multiplier, bool withPoints); // of the team
    void SetActive(bool active) { Object().SetActive(active); }
};

// Base of the panels that turn a mission's rewards into rows. With a button, it offers a few times a day to
// multiply the row that it filled last.
class UIRewardsPanel : public engine::Component {
    DESCRIBED(UIRewardsPanel)

public:
    using Rewards = std::vector<engine::Ref<Nembrio::Missions::RewardBase>>;
    static constexpr const char* LAST_DAY_USE_DOUBLE_REWARD_KEY = "lastDayUsedDoubleReward";
    static constexpr const char* NUMBER_OF_DOUBLE_USED_KEY = "numberOfDoubleUsed";

    // Of the other currencies only parts are shown, and they are never multiplied.
    std::string cashCurrency = "Gold", socialPointsCurrency = "SocialPoints", diamondsCurency = "Diamonds";
    engine::Handle<RewardsMultiplierButton> doubleRewardsButton; // may be none

    virtual void SetRewards(const LotmarkMission& mission) = 0;
    virtual void RevealCrates() {}

    static bool DoubleRewardsDailyAvailable();
    static bool DoubleRewardsRequirementsMet();
    void HandleShowingDoubleRewardsButton(bool forceHide);
    void WatchAddForDoubleRewards();
    void DoubleRewards();     // once for an offer
    void WaitForConnection(); // the same, as soon as the player is in a room

protected:
    void SetRewardData(ShownRewards& data, const Rewards& rewards) const; // adds them
    virtual void SetRewardDataRandomCrate(ShownRewards& data,
                                          const Nembrio::Missions::RandomLootCrateReward& reward) const;
    void FillPanelWithData(const engine::Handle<UIRewardPanel>& panel, const ShownRewards& data);

private:
    inline static int missionsWithoutDoubleRewardsButton = 0;
    ShownRewards rewardData;
    engine::Handle<UIRewardPanel> filledPanel;
    int multiplier = 1; // 1: nothing is on offer
    engine::Subscription connecting;
};

// All that a mission and its challenges pay, in one row.
class UISingleMissionRewardsPanel final : public UIRewardsPanel {
    DESCRIBED(UISingleMissionRewardsPanel)

public:
    engine::Handle<UIRewardPanel> rewardPanel;

    void SetRewards(const LotmarkMission& mission) override;
};

// A row for each medal, which includes the pay of those below it.
class UIGeneratedMissionRewardsPanel final : public UIRewardsPanel {
    DESCRIBED(UIGeneratedMissionRewardsPanel)

public:
    engine::Handle<UIRewardPanel> goldRewardPanel, silverRewardPanel, bronzeRewardPanel;

    void SetRewards(const LotmarkMission& mission) override;
    void RevealCrates() override;
};

// A row for each place of a joint mission, with what all get and what the place adds.
class UIMultiRewardsPanel final : public UIRewardsPanel {
    DESCRIBED(UIMultiRewardsPanel)

public:
    std::vector<engine::Handle<UIRewardPanel>> rewardPanels;
    std::vector<std::string> ranks = {"missions.rank1", "missions.rank2", "missions.rank3", "missions.rank4"};

    void SetRewards(const LotmarkMission& mission) override;
};

// What a run has newly earned.
class UISinglePlayerSummaryRewardPanel : public UIRewardsPanel {
    DESCRIBED(UISinglePlayerSummaryRewardPanel)

public:
    engine::Handle<UIRewardPanel> rewardPanel;

    void SetRewards(const LotmarkMission& mission) override; // by the stars that it had when it was selected
    void SetRewards(const Rewards& rewards);
    void NameReasonForNothing(const char* textKey); // where the run has paid nothing
    void ShowFinished(bool isCompleted) { rewardPanel->Object().SetActive(isCompleted); }
    void RevealCrates() override { rewardPanel->StartRevealingCrate(); }

protected:
    void SetRewardDataRandomCrate(ShownRewards& data,
                                  const Nembrio::Missions::RandomLootCrateReward& reward) const override;
};

// The same with the player's place.
class UIMultiPlayerSummaryRewardPanel final : public UISinglePlayerSummaryRewardPanel {
    DESCRIBED(UIMultiPlayerSummaryRewardPanel)

public:
    std::vector<std::string> placeLocaleKeys = {"missions.rank1", "missions.rank2", "missions.rank3",
                                                "missions.rank4"};

    using UISinglePlayerSummaryRewardPanel::SetRewards;
    // The place is from 0. With -1 he has none, and the text of this key stands there.
    void SetRewards(const Rewards& rewards, int place, const char* withoutPlace);
};

} // namespace Lotmark
