#pragma once

#include "engine/base/Event.h"
#include "engine/base/OnlyOne.h"
#include "engine/scene/Component.h"

namespace Weather {
class RainSystem;
}

namespace Lotmark::Weather {

using ::Weather::RainSystem;
class DayNightCycle;
class RainWheelsParticles;

// The hub of day and weather. Its storms run from the player's first car until he leaves for a garage.
class WeatherManager final : public engine::Component, public engine::OnlyOne<WeatherManager> {
    DESCRIBED(WeatherManager)

public:
    inline static engine::Event<> TimeOfDayChanged;
    inline static engine::Event<> DayNightCycleInitialized;

    // Each may be none.
    engine::Handle<DayNightCycle> dayNightCycle;
    engine::Handle<RainSystem> rainSystem;
    engine::Handle<RainSystem> snowSystem;
    engine::Handle<RainWheelsParticles> wheelParticles;

    bool IsDayNightInitialized() const { return isDayNightInitialized; }
    void OnTimeOfDayChanged();
    void OnDayNightCycleInitialized();

    void StartFalling(RainSystem& system); // its storm begins now
    void StopRain();                       // ends the spray, and rests the wipers

    void OnCreated() override;

private:
    void InitializeSystems();
    void ShowSystems(bool areShown);
    void HideSystems() { ShowSystems(false); }
    void StartRain();
    void SetWipers(bool areOn); // of the player's car

    bool isDayNightInitialized = false;
};

} // namespace Lotmark::Weather
