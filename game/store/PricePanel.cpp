/*
 * Compares what the player owns with what crafting a car costs, and colours two marks and the
 * panel's own image by the result. Refresh does it in one pass: first the price and the currency
 * mark, then the parts mark, and last the verdict, which needs both. Nothing here listens for
 * changes of the balance, so Refresh has to be called again after one.
 */
#include "game/store/PricePanel.h"

#include "engine/render/Sprite.h"
#include "engine/scene/NamedValues.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Image.h"
#include "framework/core/Core.h"
#include "framework/core/logging/Log.h"
#include "framework/core/services/IStoreService.h"
#include "framework/ui/controls/Button.h"
#include "game/common/config/MiscConfigNode.h"
#include "game/garage/crafting/CraftingCarsInfo.h"
#include "game/store/DisplayStoreItemCurrencyCost.h"

namespace Shop {

using namespace engine;

DESCRIBE(PricePanel) {
    c.Base<Component>().FIELD(requireMetIcon).FIELD(requireNotMetIcon);
    c.FIELD(currencyIcon).FIELD(partsIcon).FIELD(price).METHOD(Refresh);
}

namespace {

Color VerdictColor(bool isMet) {
    return NamedValues::Get<Color>(isMet ? "green" : "red");
}

} // namespace

void PricePanel::Refresh(const std::string& itemId) {
    using Lotmark::Garage::CraftingCarsInfo;
    if (price) price->SetItemID(itemId);
    bool hasGold = Core::Store()->GetCurrencyCount(Lotmark::MiscConfigNode::GoldCurrencyName) >=
                   Core::Store()->GetItemCurrencyCost(itemId);
    Mark(*currencyIcon, hasGold);
    // An unknown car ends here, so GetVehicleCraftingData is only asked about items that the
    // crafting config contains.
    if (!CraftingCarsInfo::ContainsItem(itemId))
        return Nembrio::Log::ErrorFormat("This car is not present in cost config yet ({0})", itemId);

    bool hasParts =
        std::ranges::all_of(CraftingCarsInfo::GetVehicleCraftingData(itemId)->costs, [](const auto& cost) {
            // Owning exactly the cost is enough: 20 of 20 passes, 19 fails. A car with an empty
            // cost list passes too.
            return Core::Store()->GetCurrencyCount(cost.currencyId) >= cost.currencyValue;
        });
    if (!hasParts) Nembrio::Log::Info("===> Requirements not met");
    Mark(*partsIcon, hasParts);
    ShowVerdict(hasGold && hasParts);
}

void PricePanel::Mark(Image& mark, bool isMet) const {
    mark.SetSprite(isMet ? requireMetIcon : requireNotMetIcon);
    mark.SetColor(VerdictColor(isMet));
}

void PricePanel::ShowVerdict(bool canCraft) {
    Get<Image>()->SetColor(VerdictColor(canCraft));
    Handle<Nembrio::UI::Button> button = Get<Nembrio::UI::Button>();
    // The button is optional, and its colours are left alone when the car can be crafted.
    if (canCraft || !button) return;
    SelectionColors colors = button->Colors();
    colors.disabled = Color::White(); // or the red would fade with the button
    button->SetColors(colors);
}

} // namespace Shop
