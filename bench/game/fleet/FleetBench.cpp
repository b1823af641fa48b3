#include "bench/game/Driving.h"
#include "bench/support/Allocations.h"
#include "bench/support/CpuTime.h"
#include "engine/input/DeviceEvents.h"
#include "game/vehicles/entities/CompoundVehicle.h"
#include "game/vehicles/physics/CarDynamics.h"

namespace Lotmark {

namespace {

using namespace engine;

// A vehicle whose model is loaded: made, given its profile, and its wheels set up. At most 5 ms.
void SpawnVehicle(benchmark::State& state, const char* id) {
    DriveOff(true);
    Ref<Template> kind = resources.Load<Template>(LevelLoader::VehiclePath(id));
    for (auto _ : state) {
        Handle<SceneObject> root = kind->Create();
        for (const auto& dynamics : root->GetAllBelow<Kordyn::CarDynamics>()) dynamics->OnStarted();
        root->DestroyNow();
    }
}
BENCHMARK_CAPTURE(SpawnVehicle, hatch, "hatch")->Unit(benchmark::kMicrosecond);
BENCHMARK_CAPTURE(SpawnVehicle, truck, "truck")->Unit(benchmark::kMicrosecond);

// The player's vehicle at full throttle down the test ground. The counters are µs for a step: the hooks of
// all components, at most 20 and 40 with a trailer, and the same with the step of the world.
void StepVehicle(benchmark::State& state, const char* id) {
    DriveOff(true);
    GameplayState& game = *GameplayState::Instance();
    game.levelLoader->LoadVehicle(id);
    FinishLoading();
    game.Vehicle()->PlaceAt({100, 0, 220}, {});
    DeviceEvents::GamepadAxis("righttrigger", 1);
    for (int i = 0; i < 500; ++i) Frame::Run(0.02);

    static double start, hooks, whole;
    static std::once_flag measuring;
    std::call_once(measuring, [] {
        Frame::Add(Frame::BeforeStep, 1000, [] { start = CpuMicroseconds(); });
        Frame::Add(Frame::StepBegin, -1000, [] { hooks += CpuMicroseconds() - start; });
        Frame::Add(Frame::StepEnd, 1000, [] { whole += CpuMicroseconds() - start; });
    });
    hooks = whole = 0;
    {
        Allocations allocations(state);
        for (auto _ : state) Frame::Run(0.02);
    }
    DeviceEvents::GamepadAxis("righttrigger", 0);
    state.counters["hooks"] = hooks / double(state.iterations());
    state.counters["with world"] = whole / double(state.iterations());
    state.counters["m/s"] = game.Vehicle()->Velocity();
}
BENCHMARK_CAPTURE(StepVehicle, hatch, "hatch")->Unit(benchmark::kMicrosecond)->Iterations(800);
BENCHMARK_CAPTURE(StepVehicle, truck, "truck")->Unit(benchmark::kMicrosecond)->Iterations(800);

} // namespace

} // namespace Lotmark
