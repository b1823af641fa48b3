#include "bench/game/Driving.h"
#include "bench/support/Allocations.h"
#include "framework/core/services/ITarselHostService.h"
#include "game/missions/scoring/ComfortRules.h"

namespace Lotmark {

using namespace engine;

namespace {

// The host's frame with the level's clock, without the rules (0) and with all nine (1).
void HostFrameWithComfortRules(benchmark::State& state) {
    DriveOff(false);
    for (const Ref<BasePoints>& rule : ComfortRules::All()) rule->Enable(state.range(0) != 0);
    Allocations counted(state);
    for (auto _ : state) Core::TarselHost()->Update.Raise();
}
BENCHMARK(HostFrameWithComfortRules)->Arg(0)->Arg(1)->Unit(benchmark::kMicrosecond)->Iterations(4000);

} // namespace

} // namespace Lotmark
