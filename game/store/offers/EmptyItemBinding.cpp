/*
 * Describes a store item binding that adds no fields to its base.
 */
#include "game/store/offers/EmptyItemBinding.h"

namespace Shop {

DESCRIBE(EmptyItemBinding) {
    c.Base<OlvexStore::IStoreItemBinding>();
}

} // namespace Shop
