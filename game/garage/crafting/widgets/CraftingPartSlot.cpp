/*
 * Fills a slot's pictures, texts and colours from a cost, the player's balance in the store and
 * the config nodes. ShowCraftingCost is the entry for a whole cost: it sets the ground, lets
 * SetSlot write the count, icon and rarity, and then replaces part of that for Gold. The smaller
 * setters also work one by one, as UIPartTypeItemPanel uses them.
 */
#include "game/garage/crafting/widgets/CraftingPartSlot.h"

#include "engine/render/Sprite.h"
#include "engine/scene/Resources.h"
#include "engine/ui/Image.h"
#include "framework/core/Core.h"
#include "framework/core/logging/Log.h"
#include "framework/core/services/IStoreService.h"
#include "framework/ui/localization/Label.h"
#include "game/common/config/MiscConfigNode.h"
#include "game/garage/crafting/CraftingConfigNode.h"
#include "game/garage/crafting/CraftingCost.h"
#include "game/garage/crafting/CraftingPartTypeConfigNode.h"
#include "game/garage/crafting/CraftingRarityConfigNode.h"

namespace Lotmark::Garage {

using namespace engine;
using Nembrio::Log;

DESCRIBE(CraftingPartSlot) {
    c.Base<Component>().FIELD(partTypeImage).FIELD(partRarityImage).FIELD(partsAmountImage);
    c.FIELD(partsAmountImageTriangle).FIELD(isSlotCompleteImage).FIELD(backgroundImage);
    c.FIELD(partsNumberLabel).FIELD(partsRarityLabel);
}

void CraftingPartSlot::SetSlot(const CraftingCost& cost) {
    SetNumbersLabel(Core::Store()->GetCurrencyCount(cost.currencyId), cost.currencyValue);
    // A currency without a type is only logged. The icon is looked up on its own, and a missing
    // one leaves the earlier picture.
    if (!CraftingPartTypeConfigNode::Read()->GetTypeOfCurrency(cost.currencyId))
        Log::Info("CraftingPartSlot.SetSlot type is null");
    if (Ref<Sprite> icon = CraftingPartTypeConfigNode::GetIcon(cost.currencyId))
        partTypeImage->SetSprite(icon);

    if (Ref<CraftingPartRarity> rarity =
            CraftingRarityConfigNode::Read()->GetRarityOfCurrency(cost.currencyId))
        SetRarityLabel(rarity);
    else
        Log::Info("CraftingPartSlot.SetSlot rarity is null");
}

void CraftingPartSlot::ShowCraftingCost(const CraftingCost& cost) {
    if (cost.currencyId.empty()) return;
    SetBackgroundImage();
    SetSlot(cost);
    // The Gold lines must follow SetSlot, which writes the picture, rarity text and ground colour
    // that they replace; the ground becomes fully transparent.
    if (cost.currencyId != MiscConfigNode::GoldCurrencyName) return;
    partTypeImage->SetSprite(resources.Load<Sprite>("Pictures/Icons/Gold"));
    partsRarityLabel->SetTextDirectly("");
    backgroundImage->SetColor({0, 0, 0, 0});
}

void CraftingPartSlot::SetNumbersLabel(std::int64_t actual, int required) {
    // A negative balance counts as 0 for the colour, the text and the mark alike: -3 of 5 shows
    // "0/5".
    actual = std::max<std::int64_t>(actual, 0);
    SetAmountColor(ColorProgress(actual, required));
    partsNumberLabel->SetTextDirectly(std::to_string(actual) +
                                      (required == -1 ? "" : "/" + std::to_string(required)));
    isSlotCompleteImage->SetEnabled(actual >= required);
}

void CraftingPartSlot::SetNumberLabel(std::int64_t number) {
    partsNumberLabel->SetTextDirectly("x" + std::to_string(number));
    isSlotCompleteImage->SetEnabled(false);
}

void CraftingPartSlot::SetAmountColor(const Color& color) {
    partsAmountImage->SetColor(color);
    if (partsAmountImageTriangle) partsAmountImageTriangle->SetColor(color);
}

void CraftingPartSlot::SetRarityLabel(const Ref<CraftingPartRarity>& rarity) {
    if (!rarity) return Log::Warning("CraftingPartSlot.SetRarityLabel rarity parameter is null");
    if (!partsRarityLabel) return Log::Warning("CraftingPartSlot.SetRarityLabel partsRarityLabel is null");
    partsRarityLabel->SetText(rarity->nameLocaleKey);
    backgroundImage->SetColor(rarity->rarityColor);
}

void CraftingPartSlot::SetBackgroundImage() {
    backgroundImage->SetSprite(resources.Load<Sprite>(CraftingConfigNode::Read()->craftingPartsSprite));
}

// The stages must be sorted by rising threshold, as the search stops at the first one not reached.
// With thresholds 0, 50 and 100, having 3 of 4 gives 75 and takes the colour of stage 50. When no
// stage is reached, the colour stays white.
Color CraftingPartSlot::ColorProgress(std::int64_t actual, int required) {
    // Nothing required counts as 100 percent, which also keeps the division away from zero.
    double percent = required == 0 ? 100 : double(actual) * 100 / required;
    Ref<CraftingConfigNode> config = CraftingConfigNode::Read();
    Color color = Color::White();
    for (const PartsColorProgress& stage : config->partsColorProgress) {
        if (percent < stage.stageThreshold) break;
        color = stage.stageColor;
    }
    return color;
}

} // namespace Lotmark::Garage
