/*
 * Joins the rain and snow systems, the wheel spray and the wipers to the game's events. A loaded
 * vehicle shows both systems and leaving hides them, while the rain system's begin and stop events
 * switch spray and wipers together. The day's changes are passed on as static events.
 */
#include "game/world/weather/WeatherManager.h"

#include "engine/scene/SceneObject.h"
#include "framework/core/logging/Log.h"
#include "game/common/GameplayEvents.h"
#include "game/vehicles/PlayersCar.h"
#include "game/vehicles/entities/Car.h"
#include "game/vehicles/entities/CompoundVehicle.h"
#include "game/world/weather/DayNightCycle.h"
#include "game/world/weather/RainSystem.h"
#include "game/world/weather/RainWheelsParticles.h"

namespace Lotmark::Weather {

using namespace engine;
using Nembrio::Log;

DESCRIBE(WeatherManager) {
    c.Base<Component>().FIELD(dayNightCycle).FIELD(rainSystem).FIELD(snowSystem).FIELD(wheelParticles);
    c.METHOD(StopRain);
}

void WeatherManager::OnCreated() {
    // The first manager keeps the place; a later one doesn't replace it while it is set.
    if (!instance) instance = this;
    GameplayEvents::VehicleLoaded.Add(this, &WeatherManager::InitializeSystems);
    GameplayEvents::Left.Add(this, &WeatherManager::HideSystems);
    // The vehicle events are joined before this return, so that snow is still shown and hidden
    // where there is no rain system.
    if (!rainSystem) return;
    rainSystem->RainBegan.Add(this, &WeatherManager::StartRain);
    rainSystem->RainStopped.Add(this, &WeatherManager::StopRain);
}

void WeatherManager::InitializeSystems() {
    if (wheelParticles) wheelParticles->Initialize();
    ShowSystems(true);
    // A storm already under way won't announce its beginning again for this car, so spray and
    // wipers are started here.
    if (rainSystem && rainSystem->stormPower > 0) StartRain();
}

void WeatherManager::ShowSystems(bool areShown) {
    for (const Handle<RainSystem>& system : {rainSystem, snowSystem}) {
        if (system) system->Object().SetActive(areShown);
    }
}

void WeatherManager::OnTimeOfDayChanged() {
    TimeOfDayChanged.Raise();
    Log::Info("TimeOfDayChanged");
}

void WeatherManager::OnDayNightCycleInitialized() {
    DayNightCycleInitialized.Raise();
    isDayNightInitialized = true;
    Log::Info("DayNightCycleInitialized");
}

void WeatherManager::StartFalling(RainSystem& system) {
    system.SetStormTime(0);
    system.StartRain(0);
}

void WeatherManager::StartRain() {
    if (wheelParticles) wheelParticles->StartParticles();
    SetWipers(true);
}

void WeatherManager::StopRain() {
    if (wheelParticles) wheelParticles->StopParticles();
    SetWipers(false);
}

void WeatherManager::SetWipers(bool areOn) {
    Handle<CompoundVehicle> vehicle = PlayersCar::Vehicle();
    // With no vehicle, or with one that has no Car, nothing is switched.
    if (Handle<Car> car = vehicle ? vehicle->Get<Car>() : nullptr) car->SetWipers(areOn);
}

} // namespace Lotmark::Weather
