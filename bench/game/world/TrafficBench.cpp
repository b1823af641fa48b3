/*
 * Measures the time and allocations of town traffic. BenchTraffic starts the core, builds the
 * town, writes the car limits into the configuration, and only then asks the manager for cars and
 * runs 500 steps. The benchmarks time whole frames, the cars' physics steps alone, or taking all
 * cars back and putting them out again.
 */
#include "bench/support/Allocations.h"
#include "bench/support/RunningCore.h"
#include "engine/scene/Template.h"
#include "game/common/performance/PerformanceConfigNode.h"
#include "game/world/roads/TrafficCrossing.h"
#include "game/world/traffic/TrafficCarBehaviour.h"
#include "game/world/traffic/TrafficManager.h"

#include "framework/core/config/Config.h"

namespace TrafficSystem {

using namespace engine;

namespace {

// The town's ground and lanes with so many cars spread over them.
class BenchTraffic {
public:
    explicit BenchTraffic(int count) {
        StartCoreOnce();
        for (const char* part : {"Town/Ground", "Town/Lanes"}) resources.Load<Template>(part)->Create(town);
        auto config = Core::Config()->GetDeserializedPropertyTree<TrafficSystemConfig>("CarTraffic");
        // The car limit stands both in the traffic configuration and in the performance tier, so
        // both get the same count, before Fill reads it.
        config->maxActiveBehaviours =
            Performance::PerformanceModule::Current().currentTier.emplace().maxTrafficCars = count;
        // Fill deals the cars out over five kinds in turn, so each pool gets a fifth: 5 for 25
        // cars, 50 for 250.
        for (TrafficBehaviourPoolData& kind : config->trafficBehaviourData)
            kind.defaultBehaviourPool = count / 5;
        TrafficCrossing::roomClock = [] { return GameTime(); };
        Fill();
        for (int step = 0; step < 500; ++step) Step();
    }
    // The clock and the manager are static and outlive this object, so they are reset here for the
    // next run in the same process.
    ~BenchTraffic() {
        TrafficCrossing::roomClock = nullptr;
        TrafficManager::DropInstance();
        town->DestroyNow();
        Frame::Run(0.02);
    }

    // Spreads the cars evenly over the spawn points: with 100 points and 25 cars, car 3 gets point
    // 12. With more cars than points, neighbours share one.
    static void Fill() {
        TrafficManager& manager = TrafficManager::Instance();
        std::size_t count = std::size_t(manager.Config()->maxActiveBehaviours);
        for (std::size_t i = 0; i < count; ++i)
            manager.SpawnTrafficBehaviour(int(i % 5),
                                          manager.SpawnPoints()[i * manager.SpawnPoints().size() / count]);
    }
    static void Step() {
        for (const Handle<TrafficCrossing>& crossing : TrafficCrossing::Crossings()) {
            if (!crossing->allwaysGreen) crossing->UpdateCrossing();
        }
        Frame::Run(0.02);
    }

private:
    // Members are initialized before the constructor's body runs, so the framework is prepared
    // here, before the scene is asked for an object.
    Handle<SceneObject> town = (PrepareFrameworkOnce(), scenes.Active()->Create("Town"));
};

// The rate is cars times iterations per second, and inverted it is the time of one car: 5 ms for a
// step of 250 cars shows as 20 µs.
void CountPerCar(benchmark::State& state) {
    using benchmark::Counter;
    state.counters["per car"] =
        Counter(double(state.range(0)), Counter::kIsIterationInvariantRate | Counter::kInvert);
}

// A whole frame with one step: wheels, bodies, sweeps and lights.
void TrafficStep(benchmark::State& state) {
    BenchTraffic traffic(int(state.range(0)));
    // Created after the traffic and destroyed before it, so neither building nor clearing the town
    // is counted.
    Allocations allocations(state);
    for (auto _ : state) traffic.Step();
    CountPerCar(state);
}
BENCHMARK(TrafficStep)->Arg(25)->Arg(250)->Iterations(1500)->Unit(benchmark::kMicrosecond); // 20 µs a car

// Speed, path and steering alone.
void TrafficThinking(benchmark::State& state) {
    BenchTraffic traffic(int(state.range(0)));
    std::vector<Handle<TrafficCarBehaviour>> cars = scenes.FindAll<TrafficCarBehaviour>();
    // The interval of about a billion keeps raycasts out of the measured time.
    for (const Handle<TrafficCarBehaviour>& car : cars) car->SetRaycastInterval(1 << 30);
    Allocations allocations(state);
    for (auto _ : state) {
        for (const Handle<TrafficCarBehaviour>& car : cars) car->OnPhysicsStep();
    }
    CountPerCar(state);
}
BENCHMARK(TrafficThinking)->Arg(25)->Arg(250)->Iterations(1500)->Unit(benchmark::kMicrosecond); // 4 µs a car

// All are taken back and put out again.
void TrafficFill(benchmark::State& state) {
    BenchTraffic traffic(25);
    Allocations allocations(state);
    for (auto _ : state) {
        TrafficManager::Instance().DisableAllBehaviours();
        traffic.Fill();
    }
}
BENCHMARK(TrafficFill)->Iterations(50)->Unit(benchmark::kMillisecond); // 2 ms

} // namespace

} // namespace TrafficSystem
