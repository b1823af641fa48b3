#pragma once

#include "engine/scene/Component.h"

namespace Nembrio::UI {
class Label;
}

namespace Shop {

// Shows what a store item costs in the default currency; -1 when it has no such price.
class DisplayStoreItemCurrencyCost final : public engine::Component {
    DESCRIBED(DisplayStoreItemCurrencyCost)

public:
    engine::Handle<Nembrio::UI::Label> label; // none: the one on the same object
    std::string displayFormatLocaleKey;       // a text with the cost as {0}; empty: the bare number

    const std::string& ItemID() const { return itemID; }
    void SetItemID(std::string id);
    void Refresh();

    void OnCreated() override { Refresh(); }

private:
    std::string itemID;
};

} // namespace Shop
