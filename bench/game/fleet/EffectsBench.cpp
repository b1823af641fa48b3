/*
 * Measures the effects of the player's car on their own, by calling their hooks directly and not
 * through the frame loop, so physics, camera and the rest of the game stay out of the result. The
 * car is first brought into a state where its effects have work to do, then a number of unmeasured
 * rounds follow before the timed ones.
 */
#include "bench/game/Driving.h"
#include "bench/support/Allocations.h"
#include "engine/input/DeviceEvents.h"
#include "engine/render/ParticleSystem.h"
#include "game/vehicles/PlayersCar.h"
#include "game/vehicles/effects/BrakeLights.h"
#include "game/vehicles/effects/CarBlinkers.h"
#include "game/vehicles/effects/HeadLights.h"
#include "game/vehicles/effects/RollingSounds.h"
#include "game/vehicles/effects/SkidParticles.h"
#include "game/vehicles/effects/SoundController.h"
#include "game/vehicles/entities/Car.h"
#include "game/vehicles/entities/CompoundVehicle.h"

namespace Lotmark {

namespace {

using namespace engine;

// A step and a frame of one car's sound, lights and particles while it blinks, has its head lights on and
// smokes from all wheels. At most 15 µs.
void CarEffects(benchmark::State& state) {
    DriveOff(true);
    Car& car = *PlayersCar::Vehicle()->Get<Car>();
    car.LeftBlinkers->SetValue(true);
    car.FrontLights->SetValue(2);
    // The trigger is held for 150 frames of 0.02 s, three seconds of the game, and then released
    // so that later benchmarks do not inherit it.
    DeviceEvents::GamepadAxis("righttrigger", 1);
    for (int i = 0; i < 150; ++i) Frame::Run(0.02);
    DeviceEvents::GamepadAxis("righttrigger", 0);

    const std::vector<Handle<Component>> effects = {car.SoundController(), car.Get<Kordyn::RollingSounds>(),
                                                    car.Get<Kordyn::CarBlinkers>(),
                                                    car.Get<Kordyn::BrakeLights>(), car.Get<HeadLights>()};
    const auto skids = car.Object().GetAllBelow<Kordyn::SkidParticles>();
    const auto systems = car.Object().GetAllBelow<ParticleSystem>();
    auto run = [&] {
        for (const Handle<Component>& effect : effects) {
            effect->OnPhysicsStep();
            effect->OnFrame();
        }
        // Smoke is requested in every round, so the particle systems advanced below always have
        // new particles.
        for (const auto& skid : skids) {
            skid->Play(0);
            skid->Emit(1, 40);
        }
        for (const auto& system : systems) system->Advance(0.02f);
    };
    // These rounds advance the particles by four seconds, so that what is set up for the first
    // ones is not counted.
    for (int i = 0; i < 200; ++i) run();
    Allocations allocations(state);
    for (auto _ : state) run();
}
BENCHMARK(CarEffects)->Unit(benchmark::kMicrosecond);

} // namespace

} // namespace Lotmark
