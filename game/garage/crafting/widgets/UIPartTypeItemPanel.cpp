/*
 * Fills a row of slots for one part type, one slot to a rarity, and shows the player's count in
 * each. ShowItemsOfType does the whole job and remembers the currency ids; RefreshItemsCount then
 * needs only those ids to write new counts from the store. Entry i of currencies belongs to slot
 * i, so the list has to be filled in slot order.
 */
#include "game/garage/crafting/widgets/UIPartTypeItemPanel.h"

#include "engine/render/Sprite.h"
#include "engine/scene/Resources.h"
#include "engine/ui/Image.h"
#include "framework/core/Core.h"
#include "framework/core/services/IStoreService.h"
#include "framework/ui/localization/Label.h"
#include "game/garage/crafting/CraftingConfigNode.h"
#include "game/garage/crafting/CraftingPartTypeConfigNode.h"
#include "game/garage/crafting/CraftingRarityConfigNode.h"
#include "game/garage/crafting/widgets/CraftingPartSlot.h"
#include "game/progression/crates/LootHandler.h"

namespace Lotmark::Garage {

using namespace engine;

DESCRIBE(UIPartTypeItemPanel) {
    c.Base<Component>().FIELD(itemLabel).FIELD(craftIcon).FIELD(craftingPartSlots).FIELD(AmountImageColor);
}

void UIPartTypeItemPanel::ShowItemsOfType(const CraftingPartType& partType) {
    Ref<CraftingConfigNode> looks = CraftingConfigNode::Read();
    // The loot type decides between the customizing and the crafting looks for the colour, symbol
    // and ground.
    bool customizes = LootHandler::GetLootType(partType.id).find("Social") != std::string::npos;
    Color color = customizes ? looks->customizePartColor : looks->craftingPartColor;
    itemLabel->SetText(partType.nameLocaleKey);
    itemLabel->SetColor(color);
    craftIcon->SetColor(color);
    craftIcon->SetSprite(
        resources.Load<Sprite>(customizes ? looks->customizePartSymbol : looks->craftingPartSymbol));
    Ref<Sprite> ground =
        resources.Load<Sprite>(customizes ? looks->customizePartsSprite : looks->craftingPartsSprite);

    CraftingRarities rarities = CraftingRarityConfigNode::Read()->partsRarities;
    // Without this, a second call would leave the old ids in front, and the refresh could index
    // past the slots.
    currencies.clear();
    // Stops at the shorter list: with 3 rarities and 5 slots, the last 2 slots are left as they
    // are.
    for (std::size_t i = 0; i < std::min(rarities.size(), craftingPartSlots.size()); ++i) {
        CraftingPartSlot& slot = *craftingPartSlots[i];
        currencies.push_back(PartCurrencyId(*rarities[i], partType));
        slot.SetRarityLabel(rarities[i]);
        slot.backgroundImage->SetSprite(ground);
        slot.SetAmountColor(AmountImageColor);
        std::string picture = CraftingPartTypeConfigNode::GetAssetPath(partType, rarities[i]);
        if (!picture.empty()) slot.partTypeImage->SetSprite(resources.Load<Sprite>(picture));
    }
    RefreshItemsCount();
}

void UIPartTypeItemPanel::RefreshItemsCount() {
    for (std::size_t i = 0; i < currencies.size(); ++i)
        craftingPartSlots[i]->SetNumberLabel(Core::Store()->GetCurrencyCount(currencies[i]));
}

} // namespace Lotmark::Garage
