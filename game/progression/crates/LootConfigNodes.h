#pragma once

#include "game/garage/crafting/CraftingNode.h"
#include "game/progression/crates/LootCrate.h"
#include "game/progression/crates/LootTimeSkipFunction.h"

namespace Lotmark {

// All kinds of crates.
class LootContentConfigNode final : public Garage::CraftingNode<LootContentConfigNode> {
    DESCRIBED(LootContentConfigNode)

public:
    static constexpr std::string_view configKey = "LootContentConfigKey";

    std::vector<engine::Ref<LootCrate>> socialCrates;
    std::vector<engine::Ref<LootCrate>> cargoCrates;
    engine::Ref<LootCrate> initialCargoContent; // a player's first; that is also its id
};

// The orders in which crates are handed out, over and over.
class LootOrderConfigNode final : public Garage::CraftingNode<LootOrderConfigNode> {
    DESCRIBED(LootOrderConfigNode)

public:
    static constexpr std::string_view configKey = "LootOrderConfigKey";

    std::vector<std::string> socialCollectingPath;
    std::vector<std::string> cargoCollectingPath;
};

// What skipping a wait costs.
class LootTimeSkipConfigNode final : public Garage::CraftingNode<LootTimeSkipConfigNode> {
    DESCRIBED(LootTimeSkipConfigNode)

public:
    static constexpr std::string_view configKey = "LootTimeSkipConfigKey";

    LootTimeSkipFunction lootTimeSkipFunction;
};

// The paths of one crate's looks.
struct LootCrateImageSet {
    std::string crateID;
    std::string shelfImage;
    std::string iconImage;
    std::string animatedMesh; // a template whose Animator has the trigger and the state "Open"
};

// How crates look.
class LootCrateImagesConfigNode final : public Garage::CraftingNode<LootCrateImagesConfigNode> {
    DESCRIBED(LootCrateImagesConfigNode)

public:
    static constexpr std::string_view configKey = "LootCrateImagesConfigKey";

    std::vector<LootCrateImageSet> lootCrateImageSet;
    std::string randomCargoCrateImageAssetPath;
    std::string randomSocialCrateImageAssetPath;
    std::string randomCrateImagePath;

    LootCrateImageSet Of(std::string_view crateID) const; // without paths for any other crate
};

} // namespace Lotmark
