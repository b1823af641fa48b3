#pragma once

#include "game/store/panels/UIStoreItemsPanel.h"

namespace Shop {

// Crates. It opens one when the store consumes its item, so that price and content are one save.
class UIStoreCratePanel final : public UIStoreItemsPanel {
    DESCRIBED(UIStoreCratePanel)

public:
    engine::Handle<engine::SceneObject> packsRateButton; // shown with this tab; may be none

    void ShowPanel() override;
    void HidePanel() override;

    void OnCreated() override;

private:
    Offers GetProperStoreItems() const override { return StoreOfferedItems::GetCratesOffers(); }
    void OpenBought(const std::string& itemID);
};

} // namespace Shop
