#include "bench/support/Allocations.h"
#include "bench/support/CpuTime.h"
#include "bench/support/RunningCore.h"
#include "engine/input/DeviceEvents.h"
#include "engine/physics/BoxCollider.h"
#include "engine/physics/MeshCollider.h"
#include "engine/scene/Frame.h"
#include "engine/scene/Scene.h"
#include "game/vehicles/physics/CarBuilder.h"
#include "game/vehicles/physics/CarDynamics.h"
#include "game/vehicles/physics/wheels/Skidmarks.h"

namespace Kordyn {

namespace {

using namespace engine;

// 2500 pieces of road of 200 triangles each, and a house beside every one.
void BuildTown() {
    StartCoreOnce();
    scenes.SetActive(scenes.Create("Town"));
    scenes.Active()->Create("Marks")->Add<Skidmarks>();
    std::vector<Mesh::Part> slabs;
    for (int i = 0; i < 100; ++i) {
        Vector3 place = {float(i % 10) * 2, 0, float(i / 10) * 2};
        slabs.push_back({Mesh::Quad(), Matrix4::Pose(place, Quaternion::Euler(90, 0, 0), {2, 2, 1})});
    }
    Ref<Mesh> road = Mesh::Combine(slabs);
    for (int i = 0; i < 2500; ++i) {
        Handle<SceneObject> piece = scenes.Active()->Create("Road");
        piece->SetLayer(Layers::Find("Chanks"));
        piece->Transform().SetPosition({float(i % 50) * 20, 0, float(i / 50) * 20});
        piece->Add<MeshCollider>()->SetMesh(road);
        piece->CreateChild("House")->Add<BoxCollider>()->SetCentre({0, 3, 0}); // cars pass below
    }
}

void StartOnce() {
    static std::once_flag built;
    std::call_once(built, BuildTown);
}

// At most 20 µs a car, and no allocation.
// Frames of one step with 20 cars that circle at the limit of their grip. The counters are µs for each car:
// its own hooks with their rays, and the same with the step of the world.
void TwentyCars(benchmark::State& state) {
    constexpr int cars = 20;
    StartOnce();
    for (int i = 0; i < cars; ++i)
        CarBuilder::CreateNewCar()->Transform().SetPosition(
            {float(i % 5 + 1) * 160, 0.4f, float(i / 5 + 1) * 200});
    DeviceEvents::GamepadAxis("righttrigger", 0.6f);
    DeviceEvents::GamepadAxis("leftx", 1);
    for (int i = 0; i < 750; ++i) Frame::Run(0.02);

    static double start = 0, hooks = 0, whole = 0;
    Frame::Add(Frame::BeforeStep, 1000, [] { start = CpuMicroseconds(); });
    Frame::Add(Frame::StepBegin, -1000, [] { hooks += CpuMicroseconds() - start; });
    Frame::Add(Frame::StepEnd, 1000, [] { whole += CpuMicroseconds() - start; });
    {
        Allocations allocations(state);
        for (auto _ : state) Frame::Run(0.02);
    }
    state.counters["hooks"] = hooks / cars / double(state.iterations());
    state.counters["with world"] = whole / cars / double(state.iterations());
    state.counters["m/s"] = scenes.Find<CarDynamics>()->velo;
}
BENCHMARK(TwentyCars)
    ->Unit(benchmark::kMicrosecond)
    ->Iterations(2000); // ends before the first automatic save

// A car of a kind that was there before: made, and its wheels set up.
void SpawnCar(benchmark::State& state) {
    StartOnce();
    for (auto _ : state) {
        Handle<SceneObject> car = CarBuilder::CreateNewCar();
        car->Get<CarDynamics>()->OnStarted();
        car->DestroyNow();
    }
}
BENCHMARK(SpawnCar)->Unit(benchmark::kMicrosecond);

} // namespace

} // namespace Kordyn
