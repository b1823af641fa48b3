#pragma once

#include "game/world/map/NavigationItem.h"

namespace Lotmark {

// A dot on a street: a piece of the route, or a traffic car.
class GPSNavigationItem final : public NavigationItem {
    DESCRIBED(GPSNavigationItem)

public:
    engine::Color myColor = engine::Color::White();

    void SetDefaultColor();
    void SetColorWithAlpha(bool transparent);
};

} // namespace Lotmark
