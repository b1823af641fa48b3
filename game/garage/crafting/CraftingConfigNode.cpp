/*
 * Lists the fields of the crafting settings for reflection. PartsColorProgress has a description
 * of its own because the settings hold a list of such stages; a new field has to be added here to
 * be described as well.
 */
#include "game/garage/crafting/CraftingConfigNode.h"

namespace Lotmark::Garage {

DESCRIBE(PartsColorProgress) {
    c.FIELD(stageColor).FIELD(stageThreshold);
}

DESCRIBE(CraftingConfigNode) {
    c.Base<Nembrio::Config::ConfigNode>().FIELD(defaultRenderAssetPath).FIELD(craftingWindowKey);
    c.FIELD(craftingWindowTemplate).FIELD(craftingSlotTemplate).FIELD(currencySlotTemplate);
    c.FIELD(craftingPartTypeTemplate).FIELD(craftingPartColor).FIELD(customizePartColor);
    c.FIELD(customizePartSymbol).FIELD(craftingPartSymbol).FIELD(partsColorProgress);
    c.FIELD(customizePartsSprite).FIELD(craftingPartsSprite).FIELD(otherItemsColor).FIELD(upgradeParts);
    c.FIELD(customizeParts);
}

} // namespace Lotmark::Garage
