/*
 * Looks up the experience that a rank requires by a linear search, so the table's rows need no
 * order.
 */
#include "game/player/profile/ExperienceConfigNode.h"

#include "engine/base/Check.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(LevelUpData) {
    c.FIELD(rank).FIELD(requiredExp).FIELD(rewardCurrency).FIELD(rewardValue);
}

DESCRIBE(ExperienceConfigNode) {
    c.Base<Nembrio::Config::ConfigNode>().FIELD(levelUps);
}

int ExperienceConfigNode::GetRequiredExp(std::int64_t rank) const {
    auto found = std::ranges::find(levelUps, rank, &LevelUpData::rank);
    // Reading past this without a match would dereference the end of the table.
    Check(found != levelUps.end(), "the experience table has no such rank");
    return found->requiredExp;
}

} // namespace Lotmark
