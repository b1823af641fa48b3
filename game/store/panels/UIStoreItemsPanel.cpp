/*
 * Fills a tab with the offers that the derived panel supplies, and tells whether the player can
 * pay for any of them. Tiles are kept between fillings: those already there are used first,
 * missing ones are made from the template, and spare ones are hidden for a later, longer list.
 */
#include "game/store/panels/UIStoreItemsPanel.h"

#include "engine/base/Format.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Template.h"
#include "framework/core/Core.h"
#include "framework/core/logging/Log.h"
#include "framework/store/config/StoreItem.h"
#include "framework/ui/controls/Button.h"
#include "framework/ui/controls/Toggle.h"
#include "game/store/tiles/UIStoreItem.h"

namespace Shop {

using namespace engine;

DESCRIBE(UIStoreItemsPanel) {
    c.Base<Component>().FIELD(itemTemplate).FIELD(StoreItemsParent).FIELD(ToggleButton);
}
DESCRIBE(UIStoreGoldPanel) {
    c.Base<UIStoreItemsPanel>();
}
DESCRIBE(UIStoreDiamondsPanel) {
    c.Base<UIStoreItemsPanel>();
}
DESCRIBE(UIStoreSpecialItemsPanel) {
    c.Base<UIStoreItemsPanel>();
}
DESCRIBE(UIStoreOffersPanel) {
    c.Base<UIStoreItemsPanel>();
}

void UIStoreItemsPanel::ShowPanel() {
    Nembrio::Log::InfoFormat("Showing panel {0}", Object().Name());
    Object().SetActive(true);
    const Offers offers = GetProperStoreItems();
    // Hidden tiles are wanted as well; otherwise those put away by a shorter list would be made a
    // second time.
    std::vector<Handle<UIStoreItem>> items = Object().GetAllBelow<UIStoreItem>(true);
    // With 3 tiles and 5 offers the template makes 2 more. Without a template the first 3 offers
    // are shown and the shortage is reported.
    while (itemTemplate && items.size() < offers.size())
        items.push_back(itemTemplate->Create(StoreItemsParent)->Get<UIStoreItem>());
    if (items.size() < offers.size()) {
        StoreOfferedItems::ReportOnce(Format("The shop's panel '{0}' has {1} tiles for {2} offers",
                                             Object().Name(), items.size(), offers.size()));
    }
    for (std::size_t i = 0; i < items.size(); ++i) {
        items[i]->Object().SetActive(i < offers.size());
        if (i < offers.size()) items[i]->FillItemPanel(offers[i]);
    }
}

void UIStoreItemsPanel::HidePanel() {
    Object().SetActive(false);
}

// An offer that has run out doesn't count, whatever its price. One without a store item or a
// currency cost does. For the others only the first currency cost is asked about. A tab without
// offers gives false.
bool UIStoreItemsPanel::CanPayForAny() const {
    return std::ranges::any_of(GetProperStoreItems(), [](const Ref<OfferedItem>& offer) {
        auto item = As<OlvexStore::StoreItem>(Core::Store()->GetStoreItem(offer->storeItemKey));
        if (!offer->CanBeHad()) return false;
        if (!item || item->itemsCurrencyCosts.empty()) return true;
        return Core::Store()->IsItemAffordable(item->ItemID(), item->itemsCurrencyCosts.front().currencyID);
    });
}

void UIStoreItemsPanel::SelectFirstItem() {
    if (Handle<Nembrio::UI::Button> first = GetBelow<Nembrio::UI::Button>()) first->Select();
}

std::vector<Handle<UIStoreItem>> UIStoreItemsPanel::ShownItems() const {
    return Object().GetAllBelow<UIStoreItem>();
}

// Leaves out the base method on purpose: this tab supplies no offers, so the filling would hide
// every tile below it.
void UIStoreOffersPanel::ShowPanel() {
    Object().SetActive(true);
}

} // namespace Shop
