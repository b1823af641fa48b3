#pragma once

#include "game/garage/crafting/CraftingNode.h"

namespace Lotmark::Garage {

// The order in which cars are meant to be bought.
class CarsBuyOrderConfigNode : public CraftingNode<CarsBuyOrderConfigNode> {
    DESCRIBED(CarsBuyOrderConfigNode)

public:
    static constexpr std::string_view configKey = "CarsBuyOrderConfig";

    std::vector<std::string> ID; // the column of a sheet; the game does not read it
    std::vector<std::string> carOrder;
};

} // namespace Lotmark::Garage
