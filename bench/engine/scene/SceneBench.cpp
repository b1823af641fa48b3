/*
 * Measures what a frame costs with many hooks, coroutines, moving transforms or event handlers,
 * and what it costs to create objects from a template or a scene text. Apart from the event
 * benchmark, each starts from FreshRoot, because the engine's list of scenes is global and
 * outlives a benchmark. RunFrames serves the benchmarks that only let frames pass, and reports the
 * allocations counted by the replaced operator new. Where objects must be removed again inside the
 * loop, the timer is paused for it.
 */
#include "engine/base/Clock.h"
#include "engine/base/Files.h"
#include "engine/scene/Frame.h"
#include "engine/scene/Template.h"

#include <benchmark/benchmark.h>
#include <cstdlib>
#include <ctime>
#include <new>

namespace {

std::size_t allocations = 0;

} // namespace

// A replacement must stand in the global namespace, which is why the unnamed one is closed around
// it. It counts for the whole program, and the library's default array form ends up here too.
// Memory comes from malloc, so both forms of delete below must give it back with free.
[[gnu::noinline]] void* operator new(std::size_t size) {
    ++allocations;
    if (void* memory = std::malloc(size)) return memory;
    throw std::bad_alloc();
}
[[gnu::noinline]] void operator delete(void* memory) noexcept {
    std::free(memory);
}
[[gnu::noinline]] void operator delete(void* memory, std::size_t) noexcept {
    std::free(memory);
}

namespace {

using namespace engine;

class Spinner : public Component {
    DESCRIBED(Spinner)

public:
    float speed = 1;
    Handle<SceneObject> other;
    float angle = 0;
    void OnFrame() override { angle += speed * FrameTime(); }

    Routine Spin() {
        while (true) {
            angle += 1;
            co_await NextFrame();
        }
    }
    // RunFrames advances by 0.001 a frame, so this wait would need 1e12 frames to end: the routine
    // stays asleep for the whole benchmark.
    Routine Sleep() { co_await Seconds(1e9); }
};
DESCRIBE(Spinner) {
    c.Name("Bench.Spinner").Base<Component>();
    c.FIELD(speed).FIELD(other);
}

class Marker : public Component {
    DESCRIBED(Marker)

public:
    int number = 0;
};
DESCRIBE(Marker) {
    c.Name("Bench.Marker").Base<Component>();
    c.FIELD(number);
}

// An empty scene in place of what the benchmark before left.
Handle<SceneObject> FreshRoot() {
    static const bool isReady = [] {
        Registry::AddModule("bench", "", "Bench");
        Registry::DescribeAll();
        folders.content = {std::filesystem::temp_directory_path() / "scene-bench"};
        return true;
    }();
    benchmark::DoNotOptimize(isReady);
    for (Handle<Scene> scene : scenes.Loaded()) scenes.Unload(scene);
    // This frame runs between unloading and creating, so it is over before the new root exists.
    Frame::Run(0);
    return scenes.Create("Bench")->Create("Root");
}

void RunFrames(benchmark::State& state) {
    for (int i = 0; i < 3; ++i) Frame::Run(0.001); // hooks start, memory finds its size
    std::size_t before = allocations;
    for (auto _ : state) Frame::Run(0.001);
    // The sum of all iterations, not an average. The right side is evaluated before the left, so
    // the map entry made for the counter isn't counted.
    state.counters["allocations"] = double(allocations - before);
}

void FrameHooks10000(benchmark::State& state) {
    Handle<SceneObject> root = FreshRoot();
    for (int i = 0; i < 10000; ++i) root->CreateChild("Spinner")->Add<Spinner>();
    RunFrames(state);
}
BENCHMARK(FrameHooks10000)->Unit(benchmark::kMicrosecond);

void RoutinesResumed1000(benchmark::State& state) {
    Handle<Spinner> spinner = FreshRoot()->Add<Spinner>();
    for (int i = 0; i < 1000; ++i) spinner->Start(spinner->Spin());
    RunFrames(state);
}
BENCHMARK(RoutinesResumed1000)->Unit(benchmark::kMicrosecond);

void RoutinesSleeping10000(benchmark::State& state) {
    Handle<Spinner> spinner = FreshRoot()->Add<Spinner>();
    for (int i = 0; i < 10000; ++i) spinner->Start(spinner->Sleep());
    RunFrames(state);
}
BENCHMARK(RoutinesSleeping10000)->Unit(benchmark::kMicrosecond);

void WorldPoses10000(benchmark::State& state) {
    Handle<SceneObject> root = FreshRoot();
    std::vector<Transform*> moved;
    for (int i = 0; i < 100; ++i) {
        Handle<SceneObject> group = root->CreateChild("Group");
        for (int j = 0; j < 100; ++j) moved.push_back(&group->CreateChild("Object")->Transform());
    }
    float x = 0;
    for (auto _ : state) {
        x += 1;
        // All are moved before the first pose is read, and x differs from the iteration before, so
        // no pose can be reused from there.
        for (Transform* transform : moved) transform->SetLocalPosition({x, 0, 0});
        for (Transform* transform : moved) benchmark::DoNotOptimize(transform->World());
    }
}
BENCHMARK(WorldPoses10000)->Unit(benchmark::kMicrosecond);

void RaiseTo10Handlers(benchmark::State& state) {
    Event<int> event;
    int sum = 0;
    // Holds the subscriptions until the function ends. It is declared after sum, which the
    // handlers refer to, and so is destroyed before it.
    std::vector<Subscription> kept;
    for (int i = 0; i < 10; ++i) kept.push_back(event.Add([&sum](int value) { sum += value; }));
    for (auto _ : state) event.Raise(1);
    benchmark::DoNotOptimize(sum);
}
BENCHMARK(RaiseTo10Handlers);

// Gives each object a Spinner and a Marker; the Marker states its number for odd i and keeps the
// default for even i. A count of 45 gives 90 components, and with the "Car" around them and 14
// plain objects the template below has 60 objects.
std::string Objects(int count) {
    std::string xml;
    for (int i = 0; i < count; ++i) {
        xml += "<object name=\"Child\" position=\"1 2 3\"><Spinner speed=\"2\" other=\".\"/>";
        xml += i % 2 ? "<Marker number=\"5\"/></object>" : "<Marker/></object>";
    }
    return xml;
}

// 60 objects with a transform, and 90 components more.
void TemplateOf60Objects(benchmark::State& state) {
    Handle<SceneObject> root = FreshRoot();
    Ref<Template> made = Template::FromText("<template><object name=\"Car\">" + Objects(45) + [] {
        std::string plain;
        for (int i = 0; i < 14; ++i) plain += "<object/>";
        return plain;
    }() + "</object></template>");
    for (auto _ : state) {
        // Only the creation is timed. The copy is destroyed and a frame run while the timer is
        // paused, so copies don't pile up under the root.
        Handle<SceneObject> object = made->Create(root);
        state.PauseTiming();
        object->DestroyNow();
        Frame::Run(0);
        state.ResumeTiming();
    }
}
BENCHMARK(TemplateOf60Objects)->Unit(benchmark::kMicrosecond);

// Of this thread: other programs don't count.
double ProcessorMilliseconds() {
    timespec time;
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
    // 2 s and 500,000,000 ns give 2000 + 500 = 2500 ms.
    return double(time.tv_sec) * 1e3 + double(time.tv_nsec) * 1e-6;
}

// Reports the longest frame while a large scene is built beside the running one, and the one in which it
// wakes.
void SceneOf20000Objects(benchmark::State& state) {
    FreshRoot();
    // FreshRoot must have run by now, since it sets the content folder that this writes to and
    // that Load then reads from.
    WriteText(folders.content[0] / "Large.scene.xml", "<scene>" + Objects(20000) + "</scene>");
    double building = 0, waking = 0;
    for (auto _ : state) {
        Answer<Handle<Scene>> scene = scenes.Load("Large", LoadMode::Beside, LoadPriority::Low);
        while (!scene.IsDone()) {
            double start = ProcessorMilliseconds();
            Frame::Run(0);
            // Whether a frame was the last is known only after it ran, so its time is assigned
            // here: to waking if the scene is now done, otherwise to building. Both keep their
            // maximum over all iterations. With frames of 2, 3 and 9 ms, of which the last
            // completes the scene, building is 3 and waking 9.
            double& longest = scene.IsDone() ? waking : building;
            longest = std::max(longest, ProcessorMilliseconds() - start);
        }
        state.PauseTiming();
        scenes.Unload(scene.Value());
        Frame::Run(0);
        state.ResumeTiming();
    }
    state.counters["building_ms"] = building;
    state.counters["waking_ms"] = waking;
}
BENCHMARK(SceneOf20000Objects)->Unit(benchmark::kMillisecond)->Iterations(3);

} // namespace
