/*
 * Looks up what a generated mission pays for one challenge. RewardsFor fetches the table for jobs
 * or for joint missions from the configuration and takes the number of completed standard missions
 * as the row. The table's Rewards then picks the columns by challenge, and RowAt reads that row
 * across up to three slots. A missing table, an unknown challenge or a row beyond the columns' end
 * leads to fewer rewards or none, not to an error.
 */
#include "game/missions/generation/GeneratedMissionsTables.h"

#include "framework/core/Core.h"
#include "framework/core/config/Config.h"
#include "game/missions/model/LevelsConfigHelper.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(GeneratedMissionsTimesConfigNode) {
    c.Base<Nembrio::Config::ConfigNode>();
    // The multipliers are kept as text, so whoever uses them has to convert them.
    c.FIELD(GoldTimeMultiplier).FIELD(SilverTimeMultiplier).FIELD(BronzeTimeMultiplier);
}
// Has no columns of its own, as the two tables below share only the way in which they are read.
DESCRIBE(GeneratedMissionsRewardsData) {
    c.Base<Nembrio::Config::ConfigNode>();
}
DESCRIBE(GeneratedSingleplayerMissionsRewardsData) {
    c.Base<GeneratedMissionsRewardsData>();
    c.FIELD(ThreeStarsRewardName_1).FIELD(ThreeStarsRewardAmount_1);
    c.FIELD(ThreeStarsRewardName_2).FIELD(ThreeStarsRewardAmount_2);
    c.FIELD(ThreeStarsRewardName_3).FIELD(ThreeStarsRewardAmount_3);
    c.FIELD(TwoStarsRewardName_1).FIELD(TwoStarsRewardAmount_1);
    c.FIELD(TwoStarsRewardName_2).FIELD(TwoStarsRewardAmount_2);
    c.FIELD(TwoStarsRewardName_3).FIELD(TwoStarsRewardAmount_3);
    c.FIELD(OneStarRewardName_1).FIELD(OneStarRewardAmount_1);
    c.FIELD(OneStarRewardName_2).FIELD(OneStarRewardAmount_2);
    c.FIELD(OneStarRewardName_3).FIELD(OneStarRewardAmount_3);
}
DESCRIBE(GeneratedMultiplayerMissionsRewardsData) {
    c.Base<GeneratedMissionsRewardsData>();
    c.FIELD(FirstPlaceRewardName_1).FIELD(FirstPlaceRewardAmount_1);
    c.FIELD(FirstPlaceRewardName_2).FIELD(FirstPlaceRewardAmount_2);
    c.FIELD(FirstPlaceRewardName_3).FIELD(FirstPlaceRewardAmount_3);
    c.FIELD(SecondPlaceRewardName_1).FIELD(SecondPlaceRewardAmount_1);
    c.FIELD(SecondPlaceRewardName_2).FIELD(SecondPlaceRewardAmount_2);
    c.FIELD(SecondPlaceRewardName_3).FIELD(SecondPlaceRewardAmount_3);
    c.FIELD(ThirdPlaceRewardName_1).FIELD(ThirdPlaceRewardAmount_1);
    c.FIELD(ThirdPlaceRewardName_2).FIELD(ThirdPlaceRewardAmount_2);
    c.FIELD(ThirdPlaceRewardName_3).FIELD(ThirdPlaceRewardAmount_3);
    c.FIELD(FourthPlaceRewardName_1).FIELD(FourthPlaceRewardAmount_1);
    c.FIELD(FourthPlaceRewardName_2).FIELD(FourthPlaceRewardAmount_2);
    c.FIELD(FourthPlaceRewardName_3).FIELD(FourthPlaceRewardAmount_3);
}

namespace {

using RewardEntries = std::vector<GeneratedMissionsRewardsData::Entry>;

// Pairs the two columns of one slot. It holds references only, so it must not outlive the table.
struct RewardColumns {
    const GeneratedMissionsRewardsData::Column& names;
    const GeneratedMissionsRewardsData::Column& amounts;
};

// Reads one row, where step counts from zero: a player without a completed mission gets the first.
// The entries are copies and do not depend on the table afterwards.
RewardEntries RowAt(std::size_t step, std::initializer_list<RewardColumns> slots) {
    RewardEntries row;
    for (const auto& [names, amounts] : slots) {
        // A slot counts only if both of its columns reach this row. At step 2, with five rows in
        // slots 1 and 3 but two in slot 2, the result has two entries, and that of slot 3 moves up
        // to index 1. An empty cell within the columns still makes an entry.
        if (step < names.size() && step < amounts.size()) row.push_back({names[step], amounts[step]});
    }
    return row;
}

// Returns the base type for either table, so that both branches of the choice in RewardsFor have
// one type. The key is static because it is needed before there is a table.
template <class Table>
Ref<GeneratedMissionsRewardsData> ConfiguredTable() {
    return Core::Config()->GetDeserializedPropertyTree<Table>(Table::configKey);
}

} // namespace

RewardEntries GeneratedMissionsRewardsData::RewardsFor(bool isMultiplayer, int challengeIndex) {
    auto table = isMultiplayer ? ConfiguredTable<GeneratedMultiplayerMissionsRewardsData>()
                               : ConfiguredTable<GeneratedSingleplayerMissionsRewardsData>();
    // Rewards is private in both tables, but the call goes through the base class, of which this
    // is a member.
    return table ? table->Rewards(challengeIndex, LevelsConfigHelper::CountCompletedStandardMissions())
                 : RewardEntries();
}

// The index rises with the stars: 0 pays for one star and 2 for three, against the order in which
// the columns are declared.
RewardEntries GeneratedSingleplayerMissionsRewardsData::Rewards(int challengeIndex, std::size_t step) const {
    switch (challengeIndex) {
    case 0:
        return RowAt(step, {{OneStarRewardName_1, OneStarRewardAmount_1},
                            {OneStarRewardName_2, OneStarRewardAmount_2},
                            {OneStarRewardName_3, OneStarRewardAmount_3}});
    case 1:
        return RowAt(step, {{TwoStarsRewardName_1, TwoStarsRewardAmount_1},
                            {TwoStarsRewardName_2, TwoStarsRewardAmount_2},
                            {TwoStarsRewardName_3, TwoStarsRewardAmount_3}});
    case 2:
        return RowAt(step, {{ThreeStarsRewardName_1, ThreeStarsRewardAmount_1},
                            {ThreeStarsRewardName_2, ThreeStarsRewardAmount_2},
                            {ThreeStarsRewardName_3, ThreeStarsRewardAmount_3}});
    // Any other index, a negative one too, pays nothing.
    default: return {};
    }
}

// Here the index falls with merit: 0 is the first place and 3 the fourth, whereas for jobs the
// highest index is the best result.
RewardEntries GeneratedMultiplayerMissionsRewardsData::Rewards(int challengeIndex, std::size_t step) const {
    switch (challengeIndex) {
    case 0:
        return RowAt(step, {{FirstPlaceRewardName_1, FirstPlaceRewardAmount_1},
                            {FirstPlaceRewardName_2, FirstPlaceRewardAmount_2},
                            {FirstPlaceRewardName_3, FirstPlaceRewardAmount_3}});
    case 1:
        return RowAt(step, {{SecondPlaceRewardName_1, SecondPlaceRewardAmount_1},
                            {SecondPlaceRewardName_2, SecondPlaceRewardAmount_2},
                            {SecondPlaceRewardName_3, SecondPlaceRewardAmount_3}});
    case 2:
        return RowAt(step, {{ThirdPlaceRewardName_1, ThirdPlaceRewardAmount_1},
                            {ThirdPlaceRewardName_2, ThirdPlaceRewardAmount_2},
                            {ThirdPlaceRewardName_3, ThirdPlaceRewardAmount_3}});
    case 3:
        return RowAt(step, {{FourthPlaceRewardName_1, FourthPlaceRewardAmount_1},
                            {FourthPlaceRewardName_2, FourthPlaceRewardAmount_2},
                            {FourthPlaceRewardName_3, FourthPlaceRewardAmount_3}});
    default: return {};
    }
}

} // namespace Lotmark
