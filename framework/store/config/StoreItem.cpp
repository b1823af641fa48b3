/*
 * Describes a store item and its parts for reflection, and searches its lists of costs, contents
 * and binding parameters. The searches share one linear helper.
 */
#include "framework/store/config/StoreItem.h"

namespace OlvexStore {

DESCRIBE(DependentItem) {
    c.FIELD(itemID).FIELD(itemCount);
}
DESCRIBE(ItemCurrencyCost) {
    c.FIELD(cost).FIELD(currencyID);
}
DESCRIBE(BindingParameter) {
    c.FIELD(name).FIELD(value);
}
DESCRIBE(StoreItem) {
    c.FIELD(itemID).FIELD(nameLocalizedStringKey).FIELD(descriptionLocalizedStringKey).FIELD(valueInCents);
    c.FIELD(isInapp).FIELD(isConsumable).FIELD(initialAmount).FIELD(autoconsumeOnPurchase);
    c.FIELD(dependentItems).FIELD(itemsCurrencyCosts).FIELD(bindingClassName).FIELD(bindingParameters);
}

namespace {

// The member pointer picks the text to compare, so one search serves three entry types. The result
// points into the list itself and holds only until that list is changed or destroyed.
template <class T>
const T* FirstWith(const std::vector<T>& list, std::string T::*field, std::string_view value) {
    auto found = std::ranges::find(list, value, field);
    return found == list.end() ? nullptr : &*found;
}

} // namespace

const ItemCurrencyCost* StoreItem::FindCost(std::string_view currencyID) const {
    return FirstWith(itemsCurrencyCosts, &ItemCurrencyCost::currencyID, currencyID);
}

const DependentItem* StoreItem::FindDependent(std::string_view dependentID) const {
    return FirstWith(dependentItems, &DependentItem::itemID, dependentID);
}

const BindingParameter* StoreItem::FindParameter(std::string_view name) const {
    return FirstWith(bindingParameters, &BindingParameter::name, name);
}

// Keeps the order of the list and any duplicates.
std::vector<std::string> StoreItem::DependentItemIDs() const {
    std::vector<std::string> ids;
    for (const DependentItem& dependent : dependentItems) ids.push_back(dependent.itemID);
    return ids;
}

// An item priced at 0 and one without a price look alike here; GetItemCost gives -1 for the second
// and also applies the remote value.
int StoreItem::GetCurrencyCost(std::string_view currencyID) const {
    const ItemCurrencyCost* price = FindCost(currencyID);
    return price ? price->cost : 0;
}

int StoreItem::GetDependentItemCount(std::string_view dependentID) const {
    const DependentItem* dependent = FindDependent(dependentID);
    return dependent ? dependent->itemCount : 0;
}

} // namespace OlvexStore
