/*
 * Sorts packets by link id: a known one goes straight to its client, an unknown one must pass the
 * gate and wait in a queue. LookAfterLinks takes up to two from that queue at a time, opens their
 * links, advances those that need it and clears away the ended ones. A client becomes a guest of
 * the room server only once his link has opened.
 */
#include "engine/online/link/Listener.h"

namespace engine::online {

namespace {
constexpr Time SweepInterval = std::chrono::seconds(10);
constexpr Time GoodbyeTime = std::chrono::seconds(10); // who hears nothing for longer leaves by himself
// Each costs a millisecond, so a crowd at the door comes in bit by bit and holds up nobody inside.
constexpr int HandshakesATurn = 2;
constexpr std::size_t MostNewcomers = 1000; // who came behind them would have given up before his turn
} // namespace

void Listener::Receive(const Endpoint& from, ByteView packet, Time now) {
    std::optional<Link::Id> id = Link::IdIn(packet);
    if (!id) return;
    if (auto known = clients.find(*id); known != clients.end())
        Take(known->second, from, packet, now);
    else
        NoteNewcomer(from, packet, now);
}

void Listener::Take(Client& client, const Endpoint& from, ByteView packet, Time now) {
    Link& link = *client.link;
    std::span<const Datagram> datagrams = link.Receive(from, packet, now);
    if (!client.guest) {
        link.Advance(now); // a handshake that has begun waits for no turn
        if (!link.WasOpened()) return;
        // From here on, the packet that opened the link is read like any other, so words that came
        // with the end of the handshake are not left lying.
        client.guest = &server.Admit(link, link.PeerKey(), now, client.household);
    }
    server.Read(*client.guest, now);
    for (const Datagram& datagram : datagrams) server.ReadDatagram(*client.guest, datagram.View(), now);
}

void Listener::NoteNewcomer(const Endpoint& from, ByteView packet, Time now) {
    auto missed = goodbyes.find(Link::IdIn(packet).value());
    gate.TellOfEnd(from, packet, missed == goodbyes.end() ? ByteView() : missed->second.packet);
    if (newcomers.size() >= MostNewcomers) return;
    Endpoint household = from.Household();
    // Looks without creating an entry, so a sender who has not passed the gate adds nothing to the
    // map. The allowance, too, is taken only from one who has answered.
    auto known = households.find(household);
    if (known != households.end() && !known->second.handshakes.HasAny(now)) return; // he knocks again
    if (!gate.HasAnswered(from, packet, now)) return;
    households[household].handshakes.TakeOne(now);
    newcomers.push_back({from, {packet.begin(), packet.end()}});
}

void Listener::LetIn(const Newcomer& newcomer, Time now) {
    const auto& [from, packet] = newcomer;
    // An earlier newcomer's turn may have made this client by now; then the packet goes to his
    // link and takes up no second place.
    auto client = clients.find(Link::IdIn(packet).value());
    if (client == clients.end()) {
        Endpoint household = from.Household();
        Household& his = households[household];
        bool hasRoom = std::ssize(clients) < server.MostGuests() &&
                       (from.IsLoopback() || his.links < limits::PlayersPerAddress);
        std::unique_ptr<Link> link = gate.Open(from, packet, hasRoom, now);
        if (!link) return;
        ++his.links;
        Link::Id id = link->OwnId();
        client = clients.try_emplace(id, std::move(link), household).first;
    }
    Take(client->second, from, packet, now);
}

void Listener::Advance(Time now) {
    server.Advance(now);
    if (now >= nextLook) LookAfterLinks(now);
}

// The link of a guest sends in his room's turn, and in between only what that has left over.
void Listener::LookAfterLinks(Time now) {
    // The next multiple of a turn that lies strictly after now: were a turn 50 ms, 120 ms would
    // give 150 and 150 would give 200.
    nextLook = (now / RoomServer::TurnLength + 1) * RoomServer::TurnLength;
    for (int i = 0; i < HandshakesATurn && !newcomers.empty(); ++i, newcomers.pop_front())
        LetIn(newcomers.front(), now);
    std::erase_if(clients, [&](auto& entry) {
        auto& [link, household, guest] = entry.second;
        if (!guest || link->HasWaiting()) link->Advance(now);
        if (!link->End()) return false;
        if (guest) {
            server.Dismiss(*guest, now);
            if (!link->Goodbye().empty()) goodbyes[entry.first] = {link->Goodbye(), now};
        }
        --households[household].links;
        return true;
    });
    // A goodbye can outlast its 10 s until the next sweep: one from second 3 is kept at a sweep in
    // second 10, being 7 s old, and dropped in second 20.
    if (now < nextSweep) return;
    nextSweep = now + SweepInterval;
    std::erase_if(households, [](const auto& entry) { return entry.second.links == 0; });
    std::erase_if(goodbyes, [&](const auto& entry) { return now - entry.second.since >= GoodbyeTime; });
}

std::optional<Time> Listener::NextTimer() const {
    // Without clients or newcomers no link needs a look, so the room server alone sets the time.
    return clients.empty() && newcomers.empty() ? server.NextTurn() : nextLook;
}

void Listener::CloseAll(Time now) {
    for (auto& [id, client] : clients) client.link->Close(Cause::DisconnectByServerLogic, now);
    LookAfterLinks(now);
}

} // namespace engine::online
