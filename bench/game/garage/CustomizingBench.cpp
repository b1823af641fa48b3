#include "bench/game/Driving.h"
#include "engine/render/MeshHolder.h"
#include "engine/scene/Template.h"
#include "game/garage/customizing/CarCustomizer.h"

#include <benchmark/benchmark.h>

namespace Lotmark::Customization {

namespace {

using namespace engine;

// One step through the spoilers: at most 2 ms. Of all the bodies that were built, one is alive at the end.
void BrowseParts(benchmark::State& state) {
    StartCoreOnce(true);
    Handle<SceneObject> model = resources.Load<Template>("Cars/Templates/hatch/Common/Model")->Create();
    CarCustomizer& car = *model->Get<CarCustomizer>();
    std::vector<Handle<Mesh>> built;
    for (auto _ : state) {
        car.customCarSettings->Preview(PartType::SPOILER, int(built.size() % 3));
        car.CreateCar();
        car.UpdatePaint();
        built.push_back(car.Body->SharedMesh());
    }
    state.counters["alive"] =
        double(std::ranges::count_if(built, [](const auto& mesh) { return bool(mesh); }));
    model->DestroyNow();
}
BENCHMARK(BrowseParts)->Iterations(1000)->Unit(benchmark::kMicrosecond);

} // namespace

} // namespace Lotmark::Customization
