#include "engine/online/link/Listener.h"

namespace engine::online {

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
        client->guest = &server.Admit(link, link.PeerKey(), now);
    }
    server.Read(*client->guest, now);
    for (const Datagram& datagram : datagrams) server.ReadDatagram(*client->guest, datagram.View(), now);
}

Listener::Client* Listener::Accept(const Endpoint& from, ByteView packet, Time now) {
    Endpoint household = from.Household();
    auto counted = linksOfHouseholds.find(household);
    bool hasRoom = std::ssize(clients) < server.MostGuests() &&
                   (from.IsLoopback() || counted == linksOfHouseholds.end() ||
                    counted->second < limits::PlayersPerAddress);
    std::unique_ptr<Link> link = gate.Knock(from, packet, hasRoom, now);
    if (!link) return nullptr;
    ++linksOfHouseholds[household];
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
        if (--linksOfHouseholds[household] == 0) linksOfHouseholds.erase(household);
        return true;
    });
}

std::optional<Time> Listener::NextTimer() const {
    return clients.empty() ? server.NextTurn() : nextLook;
}

void Listener::CloseAll(Time now) {
    for (auto& [id, client] : clients) client.link->Close(Cause::DisconnectByServerLogic, now);
    LookAfterLinks(now);
}

} // namespace engine::online
