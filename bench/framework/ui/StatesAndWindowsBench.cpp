/*
 * Measures the UI service with many windows open, and the state service while it switches between
 * two states. The window benchmarks use a fixture that registers visible windows and takes them
 * out again, so that one count does not leak into the next. The state benchmark adds two states to
 * the configuration and runs frames until each switch is over.
 */
#include "bench/support/Allocations.h"
#include "bench/support/RunningCore.h"
#include "framework/core/config/Config.h"
#include "framework/core/services/IStateService.h"
#include "framework/core/services/IUIService.h"
#include "framework/ui/states/State.h"
#include "framework/ui/states/StatesConfigNode.h"
#include "framework/ui/windows/FreeWindow.h"
#include "framework/ui/windows/StandardWindow.h"

namespace Nembrio {

// Adds nothing to its base. The configuration below refers to it by the text "Nembrio.EmptyState",
// so a new name or namespace has to be changed there too.
class EmptyState : public States::State {
    DESCRIBED(EmptyState)
};
DESCRIBE(EmptyState) {
    c.Base<States::State>();
}

namespace {

// So many visible windows, of which only the last is a standard one.
class OpenWindows {
public:
    explicit OpenWindows(std::int64_t count) {
        StartCoreOnce();
        // Starts at 1 because the standard window is part of the count: 5 gives four free windows
        // and one standard.
        for (std::int64_t i = 1; i < count; ++i) Open<UI::FreeWindow>();
        Open<UI::StandardWindow>();
        for (int i = 0; i < 10; ++i) engine::Frame::Run(0.02);
    }
    ~OpenWindows() {
        for (const engine::Handle<UI::Window>& window : windows)
            Core::UI()->UnloadAndUnregisterWindow(window);
        engine::Frame::Run(0.02);
    }

private:
    // The key comes from the number of windows so far and is set before the window is registered.
    // Each fixture begins at "Window0" again, so the keys are unique only because the destructor
    // unregisters the previous ones.
    template <class T>
    void Open() {
        engine::Handle<T> window = engine::scenes.Active()->Create("Window")->Add<T>();
        window->SetKey("Window" + std::to_string(windows.size()));
        Core::UI()->RegisterWindow(window);
        window->SetSourceScene("");
        window->ShowWithoutTransition();
        windows.push_back(window);
    }

    std::vector<engine::Handle<UI::Window>> windows;
};

void GetWindowByClass(benchmark::State& state) {
    OpenWindows windows(state.range(0));
    Allocations allocations(state);
    for (auto _ : state) benchmark::DoNotOptimize(Core::UI()->GetWindow<UI::StandardWindow>());
}
BENCHMARK(GetWindowByClass)->Arg(5)->Arg(200); // the same for both, no allocation

void QuietFrameWithWindows(benchmark::State& state) {
    OpenWindows windows(200);
    Allocations allocations(state);
    for (auto _ : state) engine::Frame::Run(0); // time stands still, so that no automatic save falls due
}
BENCHMARK(QuietFrameWithWindows); // no allocation

// From one state to another with the same scene, without the fades of the loading window.
void SwitchWithSharedScenes(benchmark::State& state) {
    StartCoreOnce();
    // The handle is kept to the end, where it tells whether the scene survived all the switches.
    engine::Handle<engine::Scene> shared = engine::scenes.Create("Shared");
    auto config = Core::Config()->GetDeserializedPropertyTree<States::StatesConfigNode>("states");
    for (const char* identifier : {"one", "two"}) {
        States::StateData& data = config->states.emplace_back();
        data.type = "Nembrio.EmptyState";
        data.identifier = identifier;
        data.scenes = {"Shared"};
        data.showLoadingWindow = false;
    }
    int switches = 0;
    int frames = 0;
    for (auto _ : state) {
        // Odd switches go to "one" and even ones to "two", so no switch asks for the state that is
        // already active.
        Core::States()->SwitchState(++switches % 2 ? "one" : "two");
        // Counts the frames of all switches together; the counter below divides them into frames
        // per switch.
        for (; Core::States()->IsSwitchingState(); ++frames) engine::Frame::Run(0.02);
    }
    if (!shared) state.SkipWithError("the shared scene was unloaded");
    state.counters["frames"] = double(frames) / switches;
}
// A fixed number of iterations spares the trial runs that the library otherwise makes to find one.
// Each such run would append both states to the configuration again.
BENCHMARK(SwitchWithSharedScenes)->Unit(benchmark::kMillisecond)->Iterations(200);

} // namespace

} // namespace Nembrio
