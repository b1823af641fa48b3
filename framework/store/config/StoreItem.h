#pragma once

#include "engine/reflect/Describe.h"
#include "framework/core/config/ExternalUpdates.h"
#include "framework/core/services/IStoreService.h"

namespace OlvexStore {

// What comes with a pack.
struct DependentItem {
    std::string itemID;
    int itemCount = 1;
};

struct ItemCurrencyCost {
    int cost = 0;
    std::string currencyID;
};

struct BindingParameter {
    std::string name;
    std::string value;
};

// An item as the configuration lists it.
class StoreItem : public engine::Described, public Nembrio::Store::IStoreItem, public Nembrio::IKeyedEntry {
    DESCRIBED(StoreItem)

public:
    std::string itemID; // of an in-app item also its product id
    std::string nameLocalizedStringKey;
    std::string descriptionLocalizedStringKey;
    int valueInCents = 0; // its real price, for the analytics
    bool isInapp = false;
    bool isConsumable = false;
    std::uint32_t initialAmount = 0;    // the count follows it until the store changes it for the first time
    bool autoconsumeOnPurchase = false; // never held: each unit goes to the binding at once
    std::vector<DependentItem> dependentItems;
    std::vector<ItemCurrencyCost> itemsCurrencyCosts;
    std::string bindingClassName; // full name of an IStoreItemBinding
    std::vector<BindingParameter> bindingParameters;

    std::string EntryKey() const override { return itemID; }
    const std::string& ItemID() const override { return itemID; }
    const std::string& ItemNameLocaleKey() const override { return nameLocalizedStringKey; }
    const std::string& ItemDescriptionLocaleKey() const override { return descriptionLocalizedStringKey; }
    int ValueInCents() const override { return valueInCents; }
    bool IsInapp() const override { return isInapp; }
    bool IsConsumable() const override { return isConsumable; }
    bool AutoconsumeOnPurchase() const override { return autoconsumeOnPurchase; }
    std::vector<std::string> DependentItemIDs() const override;
    int GetCurrencyCost(std::string_view currencyID) const override;
    int GetDependentItemCount(std::string_view dependentID) const override;

    // Each finds the first, or none.
    const ItemCurrencyCost* FindCost(std::string_view currencyID) const;
    const DependentItem* FindDependent(std::string_view dependentID) const;
    const BindingParameter* FindParameter(std::string_view name) const;
};

} // namespace OlvexStore
