#include "bench/game/Driving.h"
#include "bench/support/Allocations.h"
#include "framework/core/services/ITarselHostService.h"
#include "game/progression/daily/DailyMissions.h"
#include "game/progression/milestones/SideMilestonesPanel.h"
#include "game/rewind/recorders/KordynStateRecorder.h"
#include "game/vehicles/PlayersCar.h"
#include "game/vehicles/entities/CompoundVehicle.h"

namespace Lotmark {

using namespace engine;

namespace {

// What a frame does for twelve milestones, the HUD's panel and a distance mission while no count changes. All
// others who are called each frame by the host are in the figure too.
void GoalsInAFrame(benchmark::State& state) {
    DriveOff(true);
    for (int frame = 0; frame < 120; ++frame) Frame::Run(1 / 60.0);
    DailyMissions::DailyMissions::GetMission("DailyMissions.DailyDriveDistance")->StartMission();
    auto panel = scenes.Find<Milestones::SideMilestonesPanel>();
    auto recorder = PlayersCar::Vehicle()->Get<KordynStateRecorder>();
    const KordynStateRecord sample;
    Frame::Run(0); // no time passes below, or the timers of others would come due
    Allocations allocations(state);
    for (auto _ : state) {
        Core::TarselHost()->Update.Raise();
        recorder->ObjectStateSet.Raise(sample);
        panel->OnFrame();
    }
}
BENCHMARK(GoalsInAFrame)->Unit(benchmark::kMicrosecond);

} // namespace

} // namespace Lotmark
