/*
 * Remembers the component enabled last, and gives it out only while it is active and its scene is
 * loaded.
 */
#include "game/world/weather/LevelWeather.h"

#include "engine/scene/Scene.h"

namespace Lotmark::Weather {

using namespace engine;

DESCRIBE(LevelWeather) {
    c.Base<Component>().FIELD(time).FIELD(stormPower);
}

Handle<LevelWeather> LevelWeather::Current() {
    return newest && newest->IsActive() && newest->Scene().IsLoaded() ? newest : nullptr;
}

} // namespace Lotmark::Weather
