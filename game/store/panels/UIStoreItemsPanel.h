#pragma once

#include "engine/scene/Component.h"
#include "game/store/StoreOfferedItems.h"

namespace engine {
class Template;
}

namespace Nembrio::UI {
class Toggle;
}

namespace Shop {

class UIStoreItem;

// One tab of the shop, with a tile for each offer. It fills the tiles that it has below it, and makes more
// when they don't suffice.
class UIStoreItemsPanel : public engine::Component {
    DESCRIBED(UIStoreItemsPanel)

public:
    using Offers = StoreOfferedItems::Offers;

    engine::Ref<engine::Template> itemTemplate; // none: offers beyond its own tiles are an error
    engine::Handle<engine::SceneObject> StoreItemsParent;
    engine::Handle<Nembrio::UI::Toggle> ToggleButton;

    virtual void ShowPanel();
    virtual void HidePanel();
    virtual bool HasOffers() const { return !GetProperStoreItems().empty(); }
    bool CanPayForAny() const; // gifts and real money are never out of reach
    void SelectFirstItem();

protected:
    virtual Offers GetProperStoreItems() const { return {}; }
    std::vector<engine::Handle<UIStoreItem>> ShownItems() const;
};

// Packs of Gold.
class UIStoreGoldPanel final : public UIStoreItemsPanel {
    DESCRIBED(UIStoreGoldPanel)

    Offers GetProperStoreItems() const override { return StoreOfferedItems::GetGoldOffers(); }
};

// Packs of Diamonds.
class UIStoreDiamondsPanel final : public UIStoreItemsPanel {
    DESCRIBED(UIStoreDiamondsPanel)

    Offers GetProperStoreItems() const override { return StoreOfferedItems::GetDiamondsOffers(); }
};

// Bundles.
class UIStoreSpecialItemsPanel final : public UIStoreItemsPanel {
    DESCRIBED(UIStoreSpecialItemsPanel)

    Offers GetProperStoreItems() const override { return StoreOfferedItems::GetSpecialOffers(); }
};

// A tab that shows what its template holds, as it stands.
class UIStoreOffersPanel final : public UIStoreItemsPanel {
    DESCRIBED(UIStoreOffersPanel)

public:
    void ShowPanel() override;
    bool HasOffers() const override { return true; }
};

} // namespace Shop
