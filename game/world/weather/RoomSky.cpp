/*
 * Computes hour and storm from the network's timestamp without keeping any state, so players with
 * equal timestamps and settings get equal skies.
 */
#include "game/world/weather/RoomSky.h"

#include "engine/base/Random.h"
#include "framework/networking/Networking.h"
#include "game/flow/states/GameplaySettings.h"
#include "game/world/weather/LevelWeather.h"

#include <cmath>

namespace Lotmark::Weather {

using namespace engine;
namespace Networking = Nembrio::Networking;

namespace {

// Stays at 0 or above for negative values too: -5 by 260 gives 255, where fmod would give -5.
double Remainder(double value, double divisor) {
    return value - std::floor(value / divisor) * divisor;
}

} // namespace

bool RoomSky::IsShared() {
    return GameplaySettings::IsInServerRoom() && !LevelWeather::Current() &&
           Networking::connectionState() == Networking::ConnectionStatus::InGame;
}

double RoomSky::Hour(double startingTime, double dayLength, double nightHaste) {
    // With a day length of 1200 and a haste of 2, the day takes 600 seconds and the night 300.
    // Second 750 is then 0.5 + 150 * 2 / 1200 = 0.75.
    const double day = dayLength / 2, night = day / nightHaste; // seconds
    double seconds = Remainder(startingTime * dayLength + Networking::timestamp(), day + night);
    return seconds < day ? seconds / dayLength : 0.5 + (seconds - day) * nightHaste / dayLength;
}

double RoomSky::SinceStormBegan(double delay, double randomDelay, double stormLength) {
    const double period = delay + randomDelay + stormLength, now = Networking::timestamp();
    // The number of the period is the seed, so everyone draws the same chance. With 60, 180 and 20
    // a period lasts 260 seconds. A chance of 0.5 starts the storm at 150, so second 100 gives
    // -50.
    Random chance(std::uint32_t(std::int64_t(std::floor(now / period))));
    return Remainder(now, period) - delay - double(chance.Value()) * randomDelay;
}

} // namespace Lotmark::Weather
