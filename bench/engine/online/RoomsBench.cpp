/*
 * Measures an idle frame of a client in an offline room, and the way of one snapshot through a
 * server with eight guests. No network takes part: the client is told to be offline, and the
 * server gets channels that discard what is sent. Connecting and joining happen before the timed
 * loops.
 */
#include "bench/support/Allocations.h"
#include "engine/online/RoomClient.h"
#include "engine/online/server/RoomServer.h"

namespace engine::online {

namespace {

const Path DeliveredRights = "content/Online/rights.json";

void FrameOfAnOfflineRoom(benchmark::State& state) {
    RoomClient client;
    client.Connect({.offline = true, .rightsFile = DeliveredRights});
    client.Dispatch();
    client.Create({});
    // Dispatches until nothing is left, so that the events of joining do not fall into the timed
    // frames.
    while (client.Dispatch()) {
    }
    Allocations allocations(state);
    for (auto _ : state) {
        while (client.Dispatch()) {
        }
        client.Update();
    }
}
BENCHMARK(FrameOfAnOfflineRoom);

struct DeafChannel final : Channel {
    MessageQueue& Incoming() override { return incoming; }
    void Send(const Parcel&, Time) override {}
    // Tells the server that nothing is waiting, so no guest appears to lag behind.
    std::size_t Backlog() const override { return 0; }
    void Close(Cause, Time) override {}

    MessageQueue incoming{limits::Message};
};

// From the datagram that brings it to the parcels of the seven others.
void SnapshotInARoomOfEight(benchmark::State& state) {
    RoomServer server(Rights::Load(DeliveredRights));
    std::array<DeafChannel, 8> channels;
    WireWriter writer, values;
    Parcel entry;
    const std::string name;
    // One parcel serves all eight guests, as each says hello, enters the room of the same name and
    // adds a view.
    entry.AddMessage(writer.Encode(Request::Hello, name, name, name));
    entry.AddMessage(writer.Encode(Request::JoinOrCreate, name, RoomOptions()));
    entry.AddMessage(writer.Encode(Request::Write, Write{Write::Kind::AddView, FirstSceneView}));
    Time now{};
    std::vector<Guest*> guests;
    for (DeafChannel& channel : channels) {
        channel.incoming.Append(entry.messages);
        server.Read(*guests.emplace_back(&server.Admit(channel, {std::uint8_t(guests.size())})), now);
    }
    ByteView car = values.Encode(Values{1.0f, Vector3(), Quaternion(), Vector3(), Vector3()});
    std::uint64_t tick = 0;
    Allocations allocations(state);
    for (auto _ : state) {
        // The clock is simulated: each round is 100 ms later, however fast it runs. The tick grows
        // too, so that no snapshot is older than the last.
        now += std::chrono::milliseconds(100);
        server.ReadDatagram(
            *guests[0],
            writer.Encode(DatagramKind::Snapshots, std::uint64_t(3), ++tick, FirstSceneView, Group(0), car),
            now);
        for (Guest* guest : guests) server.Deliver(*guest, now);
    }
    // Up to eight outdated snapshots are tolerated. With more, the rounds did less work than the
    // result would claim.
    if (server.Dropped(DropReason::Outdated) > channels.size()) state.SkipWithError("snapshots were dropped");
}
BENCHMARK(SnapshotInARoomOfEight);

} // namespace

} // namespace engine::online
