/*
 * Describes the binding as an IStoreItemBinding and adds no fields.
 */
#include "game/common/util/EmptyItemBinding.h"

namespace Shop {

DESCRIBE(EmptyItemBinding) {
    c.Base<OlvexStore::IStoreItemBinding>();
}

} // namespace Shop
