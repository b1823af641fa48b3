/*
 * Describes the fields of an upgradable part on top of Item's.
 */
#include "game/garage/crafting/UpgradePartType.h"

namespace Lotmark::Garage {

DESCRIBE(UpgradePartType) {
    c.Base<Item>().FIELD(id).FIELD(propertyPrefix).FIELD(nameLocaleKey).FIELD(image);
}

} // namespace Lotmark::Garage
