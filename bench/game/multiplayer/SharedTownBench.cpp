/*
 * Compares whole frames of a town whose shared cars and people are removed, are run by us, or
 * whose cars are played back as another player's. The constructor drives off, starts both managers
 * and runs 6000 frames; the destructor empties the town and stops them. For the guest's figure
 * HandOver must come first: it records the cars' snapshots and gives the cars to another owner,
 * and RunAsGuest then feeds the snapshots back, one round every fifth frame.
 */
#include "bench/game/Driving.h"
#include "bench/support/Allocations.h"
#include "engine/online/RoomClient.h"
#include "framework/networking/Networking.h"
#include "game/common/performance/PerformanceConfigNode.h"
#include "game/multiplayer/cars/RoomCars.h"
#include "game/multiplayer/world/MultiplayerNavMeshManager.h"
#include "game/multiplayer/world/MultiplayerTrafficCarController.h"
#include "game/multiplayer/world/MultiplayerTrafficManager.h"
#include "game/world/roads/TrafficCrossing.h"

namespace Lotmark::Multiplayer {

namespace {

using namespace engine;
namespace Networking = Nembrio::Networking;

// The 25 cars and 80 people that a room shares, in the open world of an offline one, whose master we are.
class RoomsTown {
public:
    RoomsTown() {
        DriveOff(false);
        Performance::PerformanceConfigNode::SetTier("High");
        // Shared by all crossings, so it would outlast this town if the destructor did not clear
        // it.
        TrafficSystem::TrafficCrossing::roomClock = &Networking::timestamp;
        traffic->Initialize();
        people->Initialize();
        Run(6000);
    }
    ~RoomsTown() {
        Empty();
        traffic->Deinitialize();
        people->Deinitialize();
        TrafficSystem::TrafficCrossing::roomClock = nullptr;
        Run(2);
    }

    static void Run(int frames) {
        while (frames-- > 0) Frame::Run(Clock::StepTime());
    }
    void Empty() {
        for (const auto& [id, view] : Networking::viewsList()) {
            if (view->isScene()) Networking::Client()->Destroy(id);
        }
    }

    // Lets the cars drive for so long, and then drive the same way again as copies of another player's.
    void HandOver(int frames) {
        const double start = Networking::timestamp();
        for (int frame = 0; frame < frames; ++frame, Run(1)) {
            if (frame % stepsBetween != 0) continue;
            // The cars of a round are stored one after another, without their ids. RunAsGuest
            // finds them again by order alone, so the cars must change neither in number nor in
            // order until it is done.
            for (const auto& car : RoomCars::TrafficCars())
                car->view->WriteSnapshot(snapshots.emplace_back());
        }
        lag = float(Networking::timestamp() - start);
        auto& room = const_cast<online::Room&>(*Networking::Client()->Current());
        for (const auto& car : RoomCars::TrafficCars()) room.owners[car->view->viewID()] = another;
    }
    void RunAsGuest() {
        if (step++ % stepsBetween == 0) {
            for (const auto& car : RoomCars::TrafficCars()) {
                // Counted up even for an empty snapshot, or the cars after it would get each
                // other's.
                online::Values& snapshot = snapshots.at(next++);
                car->UpdateVisibilityTime(); // or we would take it back, being the master
                if (snapshot.empty()) continue;
                // Moves the time at the front from the recording to the replay: written at 100
                // with a lag of 30, it is read as 130.
                snapshot.front() = snapshot.front().Or(0.0f) + lag;
                car->view->ReadSnapshot(snapshot);
            }
        }
        Run(1);
    }

private:
    static constexpr int stepsBetween = 5; // two snapshots
    static constexpr online::Actor another = 2;

    Ref<TrafficSystem::Multiplayer::MultiplayerTrafficManager> traffic =
        Make<TrafficSystem::Multiplayer::MultiplayerTrafficManager>();
    Ref<NavMeshPedestrians::MultiplayerNavMeshManager> people =
        Make<NavMeshPedestrians::MultiplayerNavMeshManager>();
    std::vector<online::Values> snapshots;
    std::size_t next = 0;
    int step = 0;
    float lag = 0; // seconds
};

// Serves as the number of iterations and of recorded frames. 1500 frames record 300 rounds, and
// 1500 calls of RunAsGuest read 300; further calls would run past the end, where at() throws.
constexpr int frames = 1500;

// Whole frames without drawing. The first is what the others are compared with.
void FrameWithoutRoomsTown(benchmark::State& state) {
    RoomsTown town;
    town.Empty();
    town.Run(100);
    Allocations allocations(state);
    for (auto _ : state) town.Run(1);
}
BENCHMARK(FrameWithoutRoomsTown)->Iterations(frames)->Unit(benchmark::kMicrosecond);

void FrameOfRoomsMaster(benchmark::State& state) {
    RoomsTown town;
    Allocations allocations(state);
    for (auto _ : state) town.Run(1);
}
BENCHMARK(FrameOfRoomsMaster)->Iterations(frames)->Unit(benchmark::kMicrosecond); // 1 ms more

void FrameOfRoomsGuest(benchmark::State& state) {
    RoomsTown town;
    town.HandOver(frames);
    Allocations allocations(state);
    for (auto _ : state) town.RunAsGuest();
}
BENCHMARK(FrameOfRoomsGuest)->Iterations(frames)->Unit(benchmark::kMicrosecond); // 0.6 ms more

} // namespace

} // namespace Lotmark::Multiplayer
