#pragma once

#include "game/store/tiles/UIStoreItem.h"

namespace Shop {

// A crate. Its id is the key of its name, and its panel opens it.
class UIStoreCrate final : public UIStoreItem {
    DESCRIBED(UIStoreCrate)

    void DisplayPicture() override;
    const char* PurchaseCause() const override { return "store_crate"; }
    void SetFreePanelText() override;
    std::string GetItemName() const override { return CrateID(); }
    bool IsMostPopular() const override { return false; }
    const std::string& CrateID() const { return engine::As<OfferedCrate>(Offer())->crateID; }
};

} // namespace Shop
