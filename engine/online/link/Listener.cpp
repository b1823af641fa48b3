#include "engine/online/link/Listener.h"

namespace engine::online {

namespace {
constexpr Time SweepInterval = std::chrono::seconds(10);
}

void Listener::Receive(const Endpoint& from, ByteView packet, Time now) {
    std::optional<Link::Id> id = Link::IdIn(packet);
    if (!id) return;
    auto known = clients.find(*id);
    Client* client = known == clients.end() ? Accept(from, packet, now) : &known->second;
    if (!client) return;
    Link& link = *client->link;
    std::span<const Datagram> datagrams = link.Receive(from, packet, now);
    if (!client->guest) {
        link.Advance(now); // a handshake waits for no turn
        if (!link.WasOpened()) return;
        client->guest = &server.Admit(link, link.PeerKey(), now, client->household);
    }
    server.Read(*client->guest, now);
    for (const Datagram& datagram : datagrams) server.ReadDatagram(*client->guest, datagram.View(), now);
}

Listener::Client* Listener::Accept(const Endpoint& from, ByteView packet, Time now) {
    Endpoint household = from.Household();
    auto known = households.find(household);
    bool isKnown = known != households.end();
    if (isKnown && !known->second.handshakes.HasAny(now)) return nullptr; // he knocks again
    bool hasRoom = std::ssize(clients) < server.MostGuests() &&
                   (from.IsLoopback() || !isKnown || known->second.links < limits::PlayersPerAddress);
    std::unique_ptr<Link> link = gate.Knock(from, packet, hasRoom, now);
    if (!link) return nullptr;
    Household& his = households[household];
    ++his.links;
    his.handshakes.TakeOne(now);
    Link::Id id = link->OwnId();
    return &(clients[id] = {std::move(link), household});
}

void Listener::Advance(Time now) {
    server.Advance(now);
    if (now >= nextLook) LookAfterLinks(now);
}

// The link of a guest sends in his room's turn, and in between only what that has left over.
void Listener::LookAfterLinks(Time now) {
    nextLook = (now / RoomServer::TurnLength + 1) * RoomServer::TurnLength;
    std::erase_if(clients, [&](auto& entry) {
        auto& [link, household, guest] = entry.second;
        if (!guest || link->HasWaiting()) link->Advance(now);
        if (!link->End()) return false;
        if (guest) server.Dismiss(*guest, now);
        --households[household].links;
        return true;
    });
    if (now < nextSweep) return;
    nextSweep = now + SweepInterval;
    std::erase_if(households, [](const auto& entry) { return entry.second.links == 0; });
}

std::optional<Time> Listener::NextTimer() const {
    return clients.empty() ? server.NextTurn() : nextLook;
}

void Listener::CloseAll(Time now) {
    for (auto& [id, client] : clients) client.link->Close(Cause::DisconnectByServerLogic, now);
    LookAfterLinks(now);
}

} // namespace engine::online
