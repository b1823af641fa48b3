/*
 * Hands itself to the day-night cycle as its debug clock, if the cycle asks for one, and then
 * draws whatever hour and sun colour Show is given.
 */
#include "game/world/weather/DayNightDebugClock.h"

#include "engine/ui/Image.h"
#include "framework/ui/controls/Slider.h"
#include "game/world/weather/DayNightCycle.h"
#include "game/world/weather/WeatherManager.h"

namespace Lotmark::Weather {

using namespace engine;

DESCRIBE(DayNightDebugClock) {
    c.Base<Component>().FIELD(fillArea);
}

void DayNightDebugClock::OnCreated() {
    if (!fillArea) fillArea = GetBelow<Image>();
    Handle<WeatherManager> hub = WeatherManager::Instance();
    // The weather manager may have been set up before this component was created. Then SetUp runs
    // at once, otherwise it waits for the event.
    if (hub && hub->IsDayNightInitialized()) return SetUp();
    WeatherManager::DayNightCycleInitialized.Add(this, &DayNightDebugClock::SetUp);
}

void DayNightDebugClock::SetUp() {
    Handle<DayNightCycle> cycle = WeatherManager::Instance()->dayNightCycle;
    if (cycle && cycle->useDebugClock) cycle->SetClock(this);
}

void DayNightDebugClock::Show(float timeOfDay, const Color& sunColor) {
    if (auto slider = Get<Nembrio::UI::Slider>()) slider->SetValue(timeOfDay * 100);
    if (fillArea) fillArea->SetColor(sunColor);
}

} // namespace Lotmark::Weather
