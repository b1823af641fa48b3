/*
 * Converts km/h into whole numbers in the player's unit, to the nearest unit for speeds and to
 * round figures for limits.
 */
#pragma once

#include "game/common/properties/SharedProperties.h"
#include "game/vehicles/physics/CarMaths.h"

namespace TrafficSystem {

// Speeds in the player's unit.
struct SpeedUnitSettings {
    static constexpr float unitToKm = Kordyn::kmhPerMetreASecond;
    static constexpr float kmhToMph = 0.6213712f;

    static engine::Ref<Nembrio::SmartProperty<bool>> IsMphUnit() {
        return Lotmark::SharedProperties::UsesMph();
    }

    static int InPlayersUnit(float kmh) {
        // In mph, 50 km/h is 31.07 and gives 31.
        return int(std::lround(IsMphUnit()->Value() ? kmh * kmhToMph : kmh));
    }
    // As signs say it: round figures, in mph too.
    static int LimitInPlayersUnit(int kmh) { return IsMphUnit()->Value() ? LimitInMph(kmh) : kmh; }

private:
    static int LimitInMph(int kmh) {
        constexpr int speedLimitConversionTable[] = {0, 5, 10, 20, 25, 30, 35, 45, 50, 55, 60};
        // The tens from 0 to 100 come from the table: 50 gives 30.
        if (kmh >= 0 && kmh <= 100 && kmh % 10 == 0) return speedLimitConversionTable[kmh / 10];
        // Other values go to the nearest five: 120 km/h is 74.6 mph, 14.9 fives, hence 75.
        return 5 * int(std::lround(float(kmh) * kmhToMph / 5));
    }
};

} // namespace TrafficSystem
