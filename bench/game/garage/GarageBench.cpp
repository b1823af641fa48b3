#include "bench/game/Driving.h"
#include "engine/scene/Scene.h"
#include "game/garage/cars/GarageCarList.h"
#include "game/garage/scene/GarageModule.h"
#include "game/garage/scene/GarageUtils.h"

#include <benchmark/benchmark.h>

#include <malloc.h>

namespace Lotmark::Garage {

using namespace engine;

namespace {

// Answers how many milliseconds it took until the hall could be seen.
double FinishHall(std::string_view scene) {
    auto began = std::chrono::steady_clock::now();
    auto isOpen = [scene] {
        return GarageCarList::Instance() && GarageCarList::Instance()->Scene().Name() == scene &&
               !LoadingCover::IsUp();
    };
    while (!isOpen()) Frame::Run(1 / 60.0);
    double taken =
        std::chrono::duration<double, std::milli>(std::chrono::steady_clock::now() - began).count();
    for (int frame = 0; frame < 60; ++frame) Frame::Run(1 / 60.0);
    return taken;
}

// Town, garage, dealer and back. What is left after the last visit is compared with the second.
void GarageVisits(benchmark::State& state) {
    DriveOff(false);
    double toOverview = 0, toDealer = 0, components = 0, bytes = 0;
    int visits = 0;
    for (auto _ : state) {
        GarageUtils::OpenGarage(*GarageModule::GetGarageInfo("MainGarage"));
        toOverview = std::max(toOverview, FinishHall("MainGarage"));
        GarageUtils::GoToGarageDealer();
        toDealer = std::max(toDealer, FinishHall("MainGarageDealer"));
        GarageUtils::ReturnToGameFromCarDealer();
        FinishLoading();

        Core::States()->SwitchState("menu"); // counted in the hall: the streets are never twice the same
        FinishHall("MainGarage");
        double componentsNow = double(scenes.FindAll<Component>(true).size());
        double bytesNow = double(mallinfo2().uordblks + mallinfo2().hblkhd);
        if (++visits == 2) components = componentsNow, bytes = bytesNow;
        state.counters["more components"] = componentsNow - components;
        state.counters["more kB"] = (bytesNow - bytes) / 1000;
        GarageUtils::ReturnToGameFromGarage();
        FinishLoading();
    }
    state.counters["slowest ms to overview"] = toOverview;
    state.counters["slowest ms to dealer"] = toDealer;
}
BENCHMARK(GarageVisits)->Iterations(20)->Unit(benchmark::kMillisecond);

} // namespace

} // namespace Lotmark::Garage
