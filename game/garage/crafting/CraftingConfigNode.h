#pragma once

#include "engine/base/Color.h"
#include "game/garage/crafting/CraftingNode.h"
#include "game/garage/crafting/UpgradePartType.h"
#include "game/garage/customizing/CustomizePartInfo.h"

namespace Lotmark::Garage {

// The colour that a slot takes once the player owns so much of what it asks for.
struct PartsColorProgress {
    engine::Color stageColor;
    int stageThreshold = 0; // percent
};

// How parts and their slots look.
class CraftingConfigNode : public CraftingNode<CraftingConfigNode> {
    DESCRIBED(CraftingConfigNode)

public:
    static constexpr std::string_view configKey = "CraftingConfigKey";

    std::string defaultRenderAssetPath; // for a car without a picture
    std::string craftingWindowKey;
    std::string craftingWindowTemplate;
    std::string craftingSlotTemplate;
    std::string currencySlotTemplate;
    std::string craftingPartTypeTemplate;

    engine::Color craftingPartColor;
    engine::Color customizePartColor;
    std::string customizePartSymbol;
    std::string craftingPartSymbol;
    std::vector<PartsColorProgress> partsColorProgress; // by rising threshold
    std::string customizePartsSprite;                   // the grounds of slots
    std::string craftingPartsSprite;
    engine::Color otherItemsColor;

    std::vector<engine::Ref<UpgradePartType>> upgradeParts;
    std::vector<engine::Ref<CustomizePartInfo>> customizeParts;
};

} // namespace Lotmark::Garage
