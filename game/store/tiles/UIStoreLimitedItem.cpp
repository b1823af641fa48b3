/*
 * Handles offers with a limit: BuyItem either passes on to the derived tile's Take or, once the
 * offer is used up, shows the sold-out popup. UIStorePart takes by purchase, counts the success
 * and refills itself, so that the tile matches the new count.
 */
#include "game/store/tiles/UIStoreLimitedItem.h"

#include "engine/base/Number.h"
#include "engine/render/Sprite.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Image.h"
#include "framework/core/Core.h"
#include "framework/core/services/IUIService.h"
#include "game/garage/crafting/CraftingRarityConfigNode.h"
#include "game/store/UIStorePurchasePopup.h"
#include "game/store/panels/UIStorePartsPanel.h"

namespace Shop {

using namespace engine;

DESCRIBE(UIStoreLimitedItem) {
    c.Base<UIStoreItem>();
}
DESCRIBE(UIStorePart) {
    c.Base<UIStoreLimitedItem>().FIELD(rarityImage);
}

void UIStoreLimitedItem::BuyItem() {
    if (IsAvailable()) return Take();
    Handle<UIStorePurchasePopup> popup = Core::UI()->GetWindow<UIStorePurchasePopup>();
    // The remaining time comes from the parts panel above this tile. In a place without such a
    // panel, pressing a used-up offer does nothing.
    Handle<UIStorePartsPanel> panel = Object().GetAbove<UIStorePartsPanel>();
    if (popup && panel) popup->ShowSoldOut(panel->RemainingTimeText());
}

std::string UIStoreLimitedItem::GetFreePercentAmountText() const {
    // GetItemAmount is overridden here to return the limit, so a limit of 3 gives the badge "3".
    return ToText(GetItemAmount());
}

void UIStorePart::DisplayPicture() {
    Ref<OfferedPart> part = As<OfferedPart>(Offer());
    Ref<Sprite> own = part->Image();
    ShowPicture(own ? own : StoreOfferedItems::DefaultPartImage());
    auto rarity = Lotmark::Garage::CraftingRarityConfigNode::Read()->GetRarityOfCurrency(part->partCurrency);
    if (rarityImage && rarity) rarityImage->SetColor(rarity->rarityColor);
}

// The part itself arrives through the binding of its store item.
void UIStorePart::Take() {
    bool isBought = TryPurchase();
    // Only a successful purchase uses up the limit. The count must change before the refill, which
    // decides from it whether to grey the tile.
    if (isBought) StoreOfferedItems::CountTaken(*Offer());
    FillItemPanel(Offer());
    ShowOutcome(isBought);
}

} // namespace Shop
