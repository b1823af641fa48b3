#pragma once

#include "engine/reflect/Describe.h"

namespace Weather {

// The hour and the storm of the open town, as they are saved. They wait there while the player is in a
// mission, a garage, another car or away.
class TownSky final : public engine::Described {
    DESCRIBED(TownSky)

public:
    float hour = -1;      // of the DayNightCycle; less than 0 before the first day
    float stormClock = 0; // seconds, of the RainSystem
    bool hasStormClock = false;

    static bool IsShown(); // no level or room has another
    static engine::Ref<TownSky> Kept();
};

} // namespace Weather
