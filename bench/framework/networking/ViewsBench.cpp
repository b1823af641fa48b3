/*
 * Measures what the networking layer adds to an empty frame, to a snapshot and to the physics step
 * of many views. The view benchmarks share one set of views, made on first use and kept for the
 * rest of the process, and making it also enters the room. Nothing here leaves that room again, so
 * the unconnected case of EmptyFrame has to run before any other benchmark has connected.
 */
#include "bench/support/Allocations.h"
#include "bench/support/RunningCore.h"
#include "engine/online/RoomClient.h"
#include "framework/networking/IConnection.h"
#include "framework/networking/NetworkingView.h"

namespace Nembrio::Networking {
namespace {

using namespace engine;

void PlayOffline() {
    PrepareFrameworkOnce();
    if (connection()) return;
    allowConnectAfterGameStart = true;
    // Connecting makes progress while frames run, so the loop below drives them and does not end
    // until a room is entered.
    ConnectUsingVeltran("app", "bench");
    while (connectionState() != ConnectionStatus::InRoom) Frame::Run(0.02);
    StartGame();
}

// 150 scene objects.
const std::vector<NetworkingView*>& Views() {
    static std::vector<NetworkingView*> views;
    if (!views.empty()) return views;
    PlayOffline();
    folders.content.push_back("tests/framework/networking/content");
    for (int i = 0; i < 150; ++i)
        views.push_back(NetworkInstantiate("Boxes/Predicted", {}, {}, true)->Get<NetworkingView>().Get());
    Frame::Run(0.02);
    return views;
}

// The difference between the two is what the layer costs.
void EmptyFrame(benchmark::State& state) {
    state.range() ? PlayOffline() : PrepareFrameworkOnce();
    Allocations allocations(state);
    for (auto _ : state) Frame::Run(1 / 60.0);
}
BENCHMARK(EmptyFrame)->ArgName("connected")->Arg(0)->Arg(1);

void WriteAndReadOneSnapshot(benchmark::State& state) {
    NetworkingView& view = *Views().front();
    online::Values snapshot;
    // One write goes ahead of the counting, so that what the first write alone sets up stays out
    // of the result.
    view.WriteSnapshot(snapshot);
    Allocations allocations(state);
    for (auto _ : state) {
        snapshot.clear();
        view.WriteSnapshot(snapshot);
        view.ReadSnapshot(snapshot);
    }
}
BENCHMARK(WriteAndReadOneSnapshot);

// An offline room has no second player, so his views are written into its table.
void StepOf150Views(benchmark::State& state) {
    const std::vector<NetworkingView*>& views = Views();
    auto& room = const_cast<online::Room&>(*Client()->Current());
    // Every view gets an entry on each run, so nothing is left over from the run before. With the
    // argument 75, views 0 to 74 belong to player 2 and 75 to 149 to owner 0; with 0, all belong
    // to owner 0.
    for (std::size_t i = 0; i < views.size(); ++i)
        room.owners[views[i]->viewID()] = int(i) < state.range() ? 2 : 0;
    Allocations allocations(state);
    for (auto _ : state) {
        for (NetworkingView* view : views) view->OnPhysicsStep();
    }
}
BENCHMARK(StepOf150Views)->ArgName("remote")->Arg(0)->Arg(75);

} // namespace
} // namespace Nembrio::Networking
