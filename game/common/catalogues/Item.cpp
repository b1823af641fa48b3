/*
 * Gives catalogue items a shared reflection base and turns a store key into a name key, tolerating
 * an absent store.
 */
#include "game/common/catalogues/Item.h"

#include "framework/core/Core.h"
#include "framework/core/services/IStoreService.h"

namespace Lotmark {

DESCRIBE(Item) {}

std::string Item::NameKeyOfStoreItem(const std::string& storeKey) {
    auto item = Core::Store() ? Core::Store()->GetStoreItem(storeKey) : nullptr;
    return item ? item->ItemNameLocaleKey() : "";
}

} // namespace Lotmark
