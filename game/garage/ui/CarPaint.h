#pragma once

#include "game/player/profile/RoomPlayer.h"

#include <string>

namespace engine {
class Image;
}

namespace Lotmark::Garage {

// Shows the paint that a player has chosen, over the picture of his car.
class CarPaint {
public:
    static void Show(engine::Image& paint, const std::string& carID, const RoomPlayer& owner);
};

} // namespace Lotmark::Garage
