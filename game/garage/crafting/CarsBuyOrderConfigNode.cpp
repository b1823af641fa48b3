/*
 * Registers the two lists of the buying order for reflection.
 */
#include "game/garage/crafting/CarsBuyOrderConfigNode.h"

namespace Lotmark::Garage {

DESCRIBE(CarsBuyOrderConfigNode) {
    c.Base<Nembrio::Config::ConfigNode>().FIELD(ID).FIELD(carOrder);
}

} // namespace Lotmark::Garage
