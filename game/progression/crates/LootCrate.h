#pragma once

#include "game/progression/crates/GenericItem.h"

namespace Lotmark {

// One slot of a crate. It yields one of its items, or nothing where their chances leave room.
struct LootReward {
    std::vector<engine::Ref<LootItem>> items;

    engine::Ref<LootItem> GenerateItem() const; // a copy, or none
};

// One line of what a crate may hold.
struct LootDropProbability {
    bool intervaled = false; // there may be more than the quantity
    bool isRandomItem = false;
    float chance = 1;
    int quantity = 0;
    std::string currency; // of a random part, the name of its ItemType
    std::string rarity;
};

// A kind of crate. An id with "Social" belongs on the social shelf, any other on the cargo shelf.
class LootCrate final : public engine::Described {
    DESCRIBED(LootCrate)

public:
    std::string ID;
    int timeToOpen = 0;   // minutes
    int timeToUnlock = 0; // counts when the other is 0
    std::vector<LootReward> rewards;

    int UnlockMinutes() const { return timeToOpen != 0 ? timeToOpen : timeToUnlock; }
    LootItems GenerateItems() const; // each currency once
    // Each item once: what is sure with its least sum, anything else with the chance of its first slot.
    std::vector<LootDropProbability> Probabilities() const;
};

} // namespace Lotmark
