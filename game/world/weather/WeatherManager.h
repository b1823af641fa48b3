#pragma once

#include "engine/base/Event.h"
#include "engine/scene/Component.h"

namespace Weather {
class RainSystem;
}

namespace Lotmark::Weather {

using ::Weather::RainSystem;
class DayNightCycle;
class RainWheelsParticles;

// The hub of day and weather. Its storms run from the player's first car until he leaves for a garage.
class WeatherManager final : public engine::Component {
    DESCRIBED(WeatherManager)

public:
    static engine::Handle<WeatherManager> Instance() { return instance; } // none without a town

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

    inline static engine::Handle<WeatherManager> instance;
    bool isDayNightInitialized = false;
};

} // namespace Lotmark::Weather
