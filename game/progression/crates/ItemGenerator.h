#pragma once

#include "game/garage/crafting/CraftingNode.h"
#include "game/progression/crates/GenericItem.h"

namespace Lotmark {

// Which parts are drawn, and how a draw changes their weights.
class ItemGeneratorConfigNode final : public Garage::CraftingNode<ItemGeneratorConfigNode> {
    DESCRIBED(ItemGeneratorConfigNode)

public:
    static constexpr std::string_view configKey = " ItemGeneratorConfigKey"; // with its blank

    std::vector<std::string> socialRandomParts;      // for customising
    std::vector<std::string> cargoRandomParts;       // for crafting
    bool adaptiveProbabilityUseIncreaseStep = false; // for the parts that were not drawn
    bool adaptiveProbabilityUseDecreaseStep = false; // for the one that was
    float adaptiveProbabilityIncreaseStep = 0;
    float adaptiveProbabilityDecreaseStep = 0;
    float adaptiveProbabilityUpperLimit = 0;
    float adaptiveProbabilityLowerLimit = 0; // its size is added to all when no weight is left
    int adaptiveProbabilityResetCount = 0;   // draws after which a weight is 1 again; 0: never
};

// Draws parts, favouring those that the player has not had for a while. Each rarity has saved weights of its
// own.
class ItemGenerator {
public:
    static constexpr const char* invalidItem = "invalidItem"; // where there is nothing to draw from

    static std::string GetRandomItem(ItemType type, const std::string& rarity); // "Engine"
    static std::string GetRandomItem(const GenericItem& item);                  // "Rare_Engine"
    static std::vector<std::string> GetRandomPartsItems(ItemType type);
    static engine::Ref<GenericItem> GetGenericItem(const std::string& name);

    static std::vector<std::string> Rarities();
    static std::vector<std::string> CraftingParts();
};

} // namespace Lotmark
