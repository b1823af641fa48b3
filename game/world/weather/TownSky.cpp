/*
 * Describes the fields of the open town's sky, tells whether that sky is the one in use, and
 * fetches its record by the key "TownSky".
 */
#include "game/world/weather/TownSky.h"

#include "game/common/Moment.h"
#include "game/progression/goals/SavedRecord.h"
#include "game/world/weather/LevelWeather.h"
#include "game/world/weather/RoomSky.h"

namespace Weather {

using Lotmark::Weather::LevelWeather;
using Lotmark::Weather::RoomSky;

DESCRIBE(TownSky) {
    c.FIELD(hour).FIELD(stormClock).FIELD(hasStormClock);
}

bool TownSky::IsShown() {
    // One current level weather or shared room sky is enough to make this false.
    return Lotmark::Moment::isOpenWorld && !LevelWeather::Current() && !RoomSky::IsShared();
}

engine::Ref<TownSky> TownSky::Kept() {
    return Lotmark::SavedRecord<TownSky>("TownSky");
}

} // namespace Weather
