#pragma once

#include "framework/core/properties/SmartProperty.h"
#include "framework/core/services/RunningService.h"
#include "game/flow/states/WindowPrompt.h"
#include "game/garage/crafting/CraftingNode.h"
#include "game/progression/milestones/BaseMilestone.h"

namespace Milestones {

// The chain in its order. Progress is saved by the place in this list, so new ones go to its end.
class MilestonesDataConfig final : public Lotmark::Garage::CraftingNode<MilestonesDataConfig> {
    DESCRIBED(MilestonesDataConfig)

public:
    static constexpr std::string_view configKey = "MilestonesDataConfigKey";

    std::vector<engine::Ref<BaseMilestone>> Milestones;
};

// The columns of the designers' sheet. The game accepts them and reads none.
class MilestonesDataImportConfig final : public Nembrio::Config::ConfigNode {
    DESCRIBED(MilestonesDataImportConfig)

public:
    std::vector<std::string> DescriptionID, CountFromStart, UseDistance, ObjectiveType, ObjectiveParam_1,
        ObjectiveParam_2, RewardName_1, RewardAmount_1, RewardName_2, RewardAmount_2, Medal, Suppress;

    std::string Key() const override { return "MilestonesDataImportConfigKey"; }
};

// Leads the player from one milestone to the next. It rests until its window has set it up.
class MilestonesHandler final : public Nembrio::RunningService<MilestonesHandler> {
    DESCRIBED(MilestonesHandler)

public:
    static constexpr const char* windowKey = "UIMilestonesWindow";

    inline static engine::Event<> MilestoneCompleted; // one was claimed, and the next is current
    Lotmark::WindowPrompt prompt{windowKey};

    static void InitMilestones(); // only the first call counts

    static const std::vector<engine::Ref<BaseMilestone>>& All() { return Current().milestones; }
    static int CurrentMilestoneID();                      // also the number claimed, and the player's level
    static engine::Ref<BaseMilestone> CurrentMilestone(); // none after the last
    static bool AllMilestonesCompleted() { return CurrentMilestoneID() >= std::ssize(Current().milestones); }
    static void CompleteMilestone(); // moves on; its rewards are the window's to pay

protected:
    void Initialize() override {}
    void Deinitialize() override;

private:
    static void TakeMilestones(); // those of the configuration, now and after each patch to them
    static void BeginCurrent();

    engine::Ref<MilestonesDataConfig> config;
    engine::Subscription updates;
    std::vector<engine::Ref<BaseMilestone>> milestones;
    engine::Ref<Nembrio::SmartProperty<int>> currentMilestoneID; // none before the set-up
};

} // namespace Milestones
