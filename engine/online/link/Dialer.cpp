/*
 * Connects a carrier to room servers on a thread of its own. DialServers hands the carrier back
 * while that thread looks up the addresses, dials, and then alternates between timers and packets
 * until the carrier has no next time. A list of weak pointers lets AwaitGoodbyes find the carriers
 * that are still parting, without keeping them alive.
 */
#include "engine/online/link/Dialer.h"

#include "engine/base/Log.h"
#include "engine/online/link/LinkCarrier.h"
#include "engine/online/link/UdpSocket.h"

#include <algorithm>
#include <thread>

namespace engine::online {

using namespace std::chrono_literals;

namespace {

std::mutex dialledLock;
std::vector<std::weak_ptr<LinkCarrier>> dialled;

// Without his file a player can still play; he only cannot get a seat back.
KeyPair PlayerKey(const Path& file) {
    try {
        return KeyPair::OfFile(file);
    } catch (const std::runtime_error& error) {
        LogWarning(error.what());
        return KeyPair::New();
    }
}

void DriveCarrier(LinkCarrier& carrier, const std::vector<RegionServer>& named, const Path& keyFile) {
    std::vector<LinkCarrier::Server> servers;
    for (const auto& [region, address] : named)
        for (const Endpoint& endpoint : Endpoint::LookUp(address.host, address.port))
            servers.push_back({region, endpoint, address.key});
    // One server elsewhere is enough to bind to every address. An IPv6 loopback also counts as
    // elsewhere here, since the local socket is bound to the IPv4 one.
    bool staysHere = std::ranges::all_of(servers, [](const LinkCarrier::Server& server) {
        return server.endpoint.IsV4() && server.endpoint.IsLoopback();
    });
    // Shared, since the client's thread sends through it for as long as it has the carrier.
    auto socket = std::make_shared<UdpSocket>(staysHere ? Endpoint::Loopback() : Endpoint());
    carrier.Dial(
        servers, PlayerKey(keyFile),
        [socket](const Endpoint& to, ByteView packet) { socket->Send(to, packet); },
        [socket] { socket->Wake(); });
    // Advance names the time of its next work, and the wait lasts no longer than that. The carrier
    // can cut it short through the wake function.
    while (std::optional<Time> next = carrier.Advance()) {
        socket->Wait(next);
        socket->Receive([&](const Endpoint&, ByteView packet) { carrier.ReceivePacket(packet); });
    }
}

} // namespace

std::shared_ptr<Carrier> DialServers(std::vector<RegionServer> servers, Path keyFile) {
    auto carrier = std::make_shared<LinkCarrier>(SteadyNow);
    if (servers.empty()) {
        // The caller still gets a carrier, and learns of the failure from it as he would of a
        // later one.
        carrier->Fail(Cause::InvalidRegion);
        return carrier;
    }
    // The thread shares ownership, so the carrier outlives a client who lets go of it early. An
    // exception must not leave the thread, as that would end the program.
    std::thread([carrier, servers = std::move(servers), keyFile = std::move(keyFile)] {
        try {
            DriveCarrier(*carrier, servers, keyFile);
        } catch (const std::exception& error) {
            LogWarning(std::string("No link to a room server: ") + error.what());
            carrier->Fail(Cause::ExceptionOnConnect);
        }
    }).detach();

    std::lock_guard guard(dialledLock);
    std::erase_if(dialled, [](const auto& other) { return other.expired(); });
    dialled.push_back(carrier);
    return carrier;
}

void AwaitGoodbyes() {
    std::lock_guard guard(dialledLock);
    // One deadline serves all carriers: if the first takes 0.7 s, 0.3 s remain for the others.
    Time latest = SteadyNow() + 1s;
    for (const auto& each : dialled)
        for (auto carrier = each.lock(); carrier && carrier->IsParting() && SteadyNow() < latest;)
            std::this_thread::sleep_for(2ms);
}

} // namespace engine::online
