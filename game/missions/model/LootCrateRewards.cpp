/*
 * Turns two kinds of mission reward into locked crates through LootHandler, which decides whether
 * there is room. The first asks for a fixed crate and stays open if it is refused; the second
 * settles its kind, checks for room and records the outcome in two flags.
 */
#include "game/missions/model/LootCrateRewards.h"

#include "engine/base/Random.h"
#include "engine/render/Sprite.h"
#include "game/progression/crates/LootHandler.h"

namespace Nembrio::Missions {

using namespace engine;

using Lotmark::LootHandler;

DESCRIBE(LootCrateReward) {
    c.Base<RewardBase>().FIELD(rewardedCrateId);
}
DESCRIBE(RandomLootCrateReward::CrateType) {
    c.VALUE(Cargo).VALUE(Social).VALUE(Random);
}
DESCRIBE(RandomLootCrateReward) {
    c.Base<RewardBase>().FIELD(crateType).FIELD(wasAquired).FIELD(hasNoSlotsAvailable);
}

bool LootCrateReward::IsGivenOrHasRoom() const {
    return GetData().acquiredPermanently || LootHandler::IsSlotFreeForCrate(rewardedCrateId);
}

void LootCrateReward::Acquire() {
    // A refused crate clears the flag, so that IsGivenOrHasRoom depends on a free slot again.
    if (!LootHandler::GiveCrateLocked(rewardedCrateId)) GetData().acquiredPermanently = false;
}

bool RandomLootCrateReward::IsCrateSpaceAvailable() const {
    return LootHandler::IsSlotFreeForCrate(crateType == CrateType::Cargo ? "Cargo" : "Social");
}

Ref<Sprite> RandomLootCrateReward::GetCrateImage() const {
    return LootHandler::GetRandomCrateImage(crateType == CrateType::Cargo);
}

void RandomLootCrateReward::Acquire() {
    // The draw is written back, so a later Acquire on this object keeps the same kind. It must
    // come before the check for room, which treats whatever is not Cargo as Social.
    if (crateType == CrateType::Random)
        crateType = Random::Shared().Range(0, 2) == 0 ? CrateType::Cargo : CrateType::Social;
    wasAquired = IsCrateSpaceAvailable();
    hasNoSlotsAvailable = !wasAquired;
    // Without room the next crate is not even asked for.
    if (!wasAquired) return;
    LootHandler::GiveCrateLocked(crateType == CrateType::Cargo ? LootHandler::GetNextCargoCrate()
                                                               : LootHandler::GetNextSocialCrate());
}

} // namespace Nembrio::Missions
