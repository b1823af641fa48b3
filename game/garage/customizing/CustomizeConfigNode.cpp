#include "game/garage/customizing/CustomizeConfigNode.h"

namespace Lotmark::Garage {

DESCRIBE(CustomizePartRarity) {
    c.Base<Item>().FIELD(id).FIELD(nameLocaleKey);
}

DESCRIBE(CustomizeConfigNode) {
    c.Base<Nembrio::Config::ConfigNode>().FIELD(rarities);
}

} // namespace Lotmark::Garage
