/*
 * Shows the crates with their extra button, and opens a bought crate when the store reports its
 * item as consumed.
 */
#include "game/store/panels/UIStoreCratePanel.h"

#include "engine/scene/SceneObject.h"
#include "framework/core/Core.h"
#include "framework/core/services/IStoreService.h"
#include "game/store/tiles/UIStoreItem.h"

namespace Shop {

using namespace engine;

DESCRIBE(UIStoreCratePanel) {
    c.Base<UIStoreItemsPanel>().FIELD(packsRateButton);
}

void UIStoreCratePanel::OnCreated() {
    Core::Store()->ItemConsumed.Add(this, &UIStoreCratePanel::OpenBought);
}

void UIStoreCratePanel::ShowPanel() {
    UIStoreItemsPanel::ShowPanel();
    if (packsRateButton) packsRateButton->SetActive(true);
}

void UIStoreCratePanel::HidePanel() {
    UIStoreItemsPanel::HidePanel();
    if (packsRateButton) packsRateButton->SetActive(false);
}

// The report comes for items of other tabs too; those match no tile here and are ignored.
// Returning at the first match keeps one purchase from opening two crates when tiles share a store
// item.
void UIStoreCratePanel::OpenBought(const std::string& itemID) {
    for (const Handle<UIStoreItem>& item : ShownItems()) {
        if (item->Offer()->storeItemKey == itemID) return item->Offer()->Consume();
    }
}

} // namespace Shop
