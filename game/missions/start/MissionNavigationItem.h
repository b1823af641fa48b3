#pragma once

#include "game/world/map/GPSTargetNavigation.h"

namespace Lotmark {

// The marker of a mission, which keeps the mission's colour in every state.
class MissionNavigationItem : public GPSTargetNavigation {
    DESCRIBED(MissionNavigationItem)

public:
    void SetStateColor(const std::optional<NavigationPointState>&) override {}
};

} // namespace Lotmark
