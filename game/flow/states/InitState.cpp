/*
 * Replaces the framework's loading window with the game's own when the state is created. Once the
 * state is activated, it reads from the configuration which state comes next and passes that name
 * to the benchmark's run.
 */
#include "game/flow/states/InitState.h"

#include "engine/base/Log.h"
#include "framework/core/Core.h"
#include "framework/core/config/Config.h"
#include "framework/core/services/IStateService.h"
#include "framework/core/services/IUIService.h"
#include "framework/ui/dialogs/ILoadingWindow.h"
#include "game/common/benchmark/Benchmark.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(InitializationConfigNode) {
    c.Base<Nembrio::Config::ConfigNode>().FIELD(stateAfterInitState);
}
DESCRIBE(InitState) {
    c.Base<Nembrio::States::State>();
}

Ref<InitializationConfigNode> InitializationConfigNode::Config() {
    return Core::Config()->GetDeserializedPropertyTree<InitializationConfigNode>(key);
}

// The plain window has not shown yet. It serves where the framework runs without the game.
void InitState::OnCreated() {
    State::OnCreated();
    // The old window is looked up by its interface, so this happens before another loading window
    // is registered.
    Core::UI()->UnloadAndUnregisterWindow(Core::UI()->GetWindow<Nembrio::UI::ILoadingWindow>());
    Core::UI()->LoadAndRegisterWindow("UI/Windows/UILoadingWindow");
}

void InitState::OnActivated(const Ref<State>& previousActiveState) {
    State::OnActivated(previousActiveState);
    // An activation without a ready core ends with a log line, and one during shutdown starts
    // nothing, so no new state is begun while the states are being closed.
    if (!Core::IsInitialized()) return LogInfo("Core not initialized");
    if (!Core::States()->IsShuttingDown())
        Benchmarking::Benchmark::RunBenchmarking(InitializationConfigNode::Config()->stateAfterInitState);
}

} // namespace Lotmark
