/*
 * Runs room tests against several server processes that are joined by a cluster of NATS nodes.
 * StartAll brings up the nodes, then the servers, and waits until a room can be made on each
 * server. After that At sends a player to a chosen server, and TimeUntil measures how long a
 * server needs until something works. The outsider is a connection to the same NATS without the
 * servers' key, used to look into the cluster from the side.
 */
#pragma once

#include "engine/base/JsonValue.h"
#include "server/Bus.h"
#include "tests/engine/online/RoomTest.h"
#include "tests/support/NatsNodes.h"

namespace engine::online {

// Three nodes of NATS and some servers, each a process. All of it keeps to the wall clock.
class ClusterTest : public RoomTest {
protected:
    ClusterTest() {
        stage = Stage::Served;
        // All servers are given this one file, so it has to be there before the first of them
        // starts.
        KeyPair::OfFile(KeyFile()); // with NATS no server makes one
    }

    // The log is named after the count before the new server joins, so the first writes to 0.log.
    // The returned reference stays good when more servers are added at the end, as a deque doesn't
    // move its elements then.
    ServerProcess& AddServer(const Lines& more = {}, int port = 0) {
        Lines arguments = nodes.Arguments();
        arguments.insert(arguments.end(), more.begin(), more.end());
        return servers.emplace_back(KeyFile(), Path(), port, arguments, LogFile(servers.size()));
    }
    void StartAll(int count = 2) {
        nodes.StartAll();
        for (int i = 0; i < count; ++i) AddServer();
        for (const ServerProcess& server : servers) AwaitClaims(server.Address());
    }
    static Path KeyFile() { return folders.data / "server.key"; }
    static Path LogFile(std::size_t server) { return folders.data / (std::to_string(server) + ".log"); }

    TestPlayer& At(const ServerAddress& server, TestPlayer& player, const ConnectSettings& settings = {}) {
        // Has to be set before Connect, which takes no server as an argument.
        chosenServer = server;
        return Connect(player, settings);
    }
    TestPlayer& At(int server) { return At(servers[server].Address(), Add()); }
    bool GetsInto(const std::string& name, TestPlayer& player, const RoomOptions& options = {}) {
        player.JoinOrCreate(name, options);
        return GetsIn(player);
    }
    bool FindsAny(TestPlayer& player, const std::string& lobby = {}, const RoomFilter& filter = {}) {
        player.JoinRandom(lobby, filter);
        return GetsIn(player);
    }

    // How long it takes until a new connection to this server succeeds with what it tries.
    Time TimeUntil(const ServerAddress& server, const std::function<bool(TestPlayer&)>& succeeds) {
        Time start = Now();
        TestPlayer& player = Add();
        // A failed try lets 50 ms pass and counts as false, so the result can exceed the true time
        // by about one such pause. The same player connects anew for each try.
        Await([&] { return succeeds(At(server, player)) || (Run(50ms), false); });
        Time taken = Now() - start;
        player.Disconnect();
        return taken;
    }
    Time AwaitClaims(const ServerAddress& server) {
        return TimeUntil(server, [&](TestPlayer& player) {
            // A fresh name for each try, so a room left by an earlier try can't be mistaken for
            // success.
            return GetsInto(NewGuid().Text(), player, {.visible = false});
        });
    }

    // Somebody who is let into NATS, and has not the servers' key.
    server::Bus& Outsider() {
        // Made on the first call and shared afterwards, with a null pointer in place of the key.
        if (!outsider)
            outsider.emplace(server::BusSettings{nodes.Urls(), nodes.Login(), nodes.Authority()}, nullptr);
        Await([&] { return outsider->IsUp(); });
        return *outsider;
    }
    std::int64_t NamesInBucket() {
        Outsider().Subscribe("count");
        // NATS keeps a key-value bucket in a stream named "KV_" and the bucket's name. The reply
        // to this request comes on the subject "count", so the subscription must stand first. If
        // the reply holds no such number, the result is -1.
        Outsider().Publish({"$JS.API.STREAM.INFO.KV_room-names", "count"});
        std::vector<server::Bus::Message> replies;
        Await([&] { return !(replies = Outsider().Take()).empty(); });
        return JsonValue::Read(AsText(replies.front().bytes))["state"]["messages"].Integer(-1);
    }

    static void ExpectWithin(const char* what, Time taken, Time limit) {
        // The time is printed even when it is within the limit. Both values are cut to whole
        // milliseconds, so 100.9 ms still passes a limit of 100.
        std::cout << what << ": " << taken / 1ms << " ms" << std::endl;
        EXPECT_LE(taken / 1ms, limit / 1ms) << what;
    }

    // Declared before the servers and the outsider, so it is destroyed after them and they don't
    // lose NATS while they shut down.
    NatsNodes nodes{folders.data / "nats"};
    std::deque<ServerProcess> servers;
    std::optional<server::Bus> outsider;
};

} // namespace engine::online
