/*
 * Dials several servers at once, keeps the first link that opens, and carries the client's
 * parcels, messages and snapshots over it. The driver feeds ReceivePacket and Advance, which move
 * the links along and tell the next timer; the client's calls touch the same state under one lock
 * and wake the driver when there is something new to do. A move to another server runs as a second
 * link with a clock of its own, which takes the first one's place when both are ready. Once a
 * cause of the end is set, no later one replaces it.
 */
#include "engine/online/link/LinkCarrier.h"

#include <algorithm>

namespace engine::online {

using namespace std::chrono_literals;

namespace {
constexpr Time AnswerTime = 5s;
constexpr Time ClockTime = 5s; // more, for a server that has answered to tell its time
constexpr Time PartingTime = 3s;
constexpr Time PassageTime = 3s;
} // namespace

void LinkCarrier::Dial(const std::vector<Server>& servers, const KeyPair& key, const PacketSink& sink,
                       std::function<void()> wakeDriver) {
    std::lock_guard guard(lock);
    if (end) return;
    // It is called with the lock held, so it must not call back into this carrier: the mutex is
    // not recursive.
    wake = std::move(wakeDriver);
    dial = [this, key, sink](const Server& to) { return Link::Dial(to.endpoint, to.key, key, sink, Now()); };
    for (const Server& server : servers) {
        // Without a key, only a private address is dialled. Any other is skipped, and if nothing
        // could be dialled, NoteEndedAttempts below ends the carrier with this cause at once.
        if (server.key || server.endpoint.IsPrivate())
            attempts.push_back({server, dial(server)});
        else
            failure = Cause::SecurityExceptionOnConnect;
    }
    NoteEndedAttempts();
}

void LinkCarrier::Fail(Cause cause) {
    std::lock_guard guard(lock);
    EndAll(cause, Now());
}

void LinkCarrier::EndAll(Cause cause, Time now) {
    if (!end) end = cause;
    GiveUpPassage(now);
    for (Attempt& attempt : attempts) attempt.link->Close(cause, now);
}

void LinkCarrier::NoteEndedAttempts() {
    // During a passage the present link may end without ending the carrier, because the new one
    // can still take its place. If the passage fails, the next call here finds that end.
    if (end || passage) return;
    if (Link* link = Chosen()) {
        end = link->End();
        return;
    }
    std::erase_if(attempts, [this](const Attempt& attempt) {
        // A plain failure to connect never overwrites a more specific cause, so that one still
        // shows after the other servers have merely not answered.
        if (attempt.link->End().value_or(Cause::ExceptionOnConnect) != Cause::ExceptionOnConnect)
            failure = *attempt.link->End();
        return attempt.link->End().has_value();
    });
    if (attempts.empty()) end = failure;
}

void LinkCarrier::ReceivePacket(ByteView packet) {
    std::optional<Link::Id> id = Link::IdIn(packet);
    std::lock_guard guard(lock);
    Time now = Now();
    // The passage is tried first and fails alone: a bad packet there costs only the move, while
    // one on the chosen link ends everything.
    if (passage && passage->attempt.link->OwnId() == id) {
        if (!TakePacket(passage->attempt, passage->clock, packet, now)) GiveUpPassage(now);
        return;
    }
    auto attempt =
        std::ranges::find_if(attempts, [&](const Attempt& each) { return each.link->OwnId() == id; });
    // A server that has forgotten the link no longer knows its id.
    if (attempt == attempts.end() && id && isChosen) attempt = attempts.begin();
    if (attempt == attempts.end()) return;
    if (!TakePacket(*attempt, serverClock, packet, now)) return EndAll(Cause::InternalReceiveException, now);
    // Comes last, because Choose erases from the attempts and so invalidates the iterator.
    if (!isChosen && attempt->link->WasOpened()) Choose(*id, now);
}

bool LinkCarrier::TakePacket(Attempt& attempt, online::ServerClock& measured, ByteView packet, Time now) {
    // A server with several addresses may answer from another than the one that was asked.
    return std::ranges::all_of(
        attempt.link->Receive(attempt.server.endpoint, packet, now),
        [&](const Datagram& datagram) { return TakeDatagram(datagram.View(), measured, now); });
}

void LinkCarrier::Choose(Link::Id id, Time now) {
    std::erase_if(attempts, [&](const Attempt& attempt) {
        if (attempt.link->OwnId() != id) attempt.link->Close(Cause::ExceptionOnConnect, now);
        return attempt.link->OwnId() != id;
    });
    isChosen = true;
    serverClock.MeasureAnew(now);
}

bool LinkCarrier::TakeDatagram(ByteView datagram, online::ServerClock& measured, Time now) {
    WireReader in(datagram);
    DatagramKind kind{};
    if (!in.Read(kind)) return false;
    if (Time asked{}, servers{}; kind == DatagramKind::Probe && in.ReadLast(asked, servers)) {
        measured.NoteAnswer(asked, servers, now);
        return true;
    }
    if (kind != DatagramKind::Snapshots) return false;
    while (!in.Rest().empty())
        if (!TakeSnapshot(in, now)) return false;
    return true;
}

bool LinkCarrier::TakeSnapshot(WireReader& in, Time now) {
    Snapshot snapshot;
    ByteView values;
    WireReader::CheckedValues checked;
    // The values are checked whole before they are held, so a malformed snapshot never reaches the
    // shelf. Those read earlier from the same datagram stay there, though the false answer ends
    // the link or the passage.
    if (!in.Read(snapshot.view, snapshot.sender, snapshot.order, values) ||
        values.size() > limits::Snapshot || !WireReader(values).ReadLast(checked))
        return false;
    snapshot.arrival = now;
    snapshot.Hold(values);
    snapshots.Put(snapshot);
    return true;
}

void LinkCarrier::Probe(Link& link, online::ServerClock& measured, Time now) {
    if (measured.NextProbe().value_or(Time::max()) > now) return;
    measured.NoteProbe(now);
    probe.Clear();
    probe.AddRecord({}, writer.Encode(DatagramKind::Probe, now));
    link.Send(probe, now);
}

std::optional<Time> LinkCarrier::Advance() {
    std::lock_guard guard(lock);
    Time now = Now();
    for (Attempt& attempt : attempts) attempt.link->Advance(now);
    if (isChosen) Probe(*Chosen(), serverClock, now);
    if (passage) AdvancePassage(now);
    NoteEndedAttempts();
    if (isChosen && !partingEnd && now - lastVisit > longestFrame.load())
        EndAll(Cause::DisconnectByClientTimeout, now);
    // Parting stops as soon as the backlog is empty, or at the deadline with words still waiting.
    // Chosen() is not null here, since Close sets a deadline only when a link is chosen.
    if (partingEnd && !end && (now >= *partingEnd || Chosen()->Backlog() == 0))
        EndAll(Cause::DisconnectByServerLogic, now);
    if (end) return {};

    Time next = std::min(partingEnd.value_or(Time::max()), serverClock.NextProbe().value_or(Time::max()));
    for (const Attempt& attempt : attempts)
        if (!attempt.link->End()) next = std::min(next, attempt.link->NextTimer());
    if (passage)
        next = std::min({next, passage->deadline, passage->attempt.link->NextTimer(),
                         passage->clock.NextProbe().value_or(next)});
    return next;
}

bool LinkCarrier::IsParting() {
    std::lock_guard guard(lock);
    return partingEnd && !end;
}

Carrier::Status LinkCarrier::CurrentStatus() {
    std::lock_guard guard(lock);
    // Opened means that the server's time is known, not just that the handshake is done. Counted
    // from the start, silence ends the carrier at 5 s, and a chosen link that still has no time
    // ends it at 10 s.
    bool wasOpened = serverClock.Lead().has_value();
    // Here and not with the driver, whom the look-up of a name may hold up for longer.
    if (!wasOpened && !end && Now() - started >= AnswerTime + (isChosen ? ClockTime : 0s)) {
        EndAll(failure, Now());
        wake();
    }
    return {wasOpened, end, move};
}

std::string LinkCarrier::Region() {
    std::lock_guard guard(lock);
    return isChosen ? attempts.front().server.region : "";
}

void LinkCarrier::Visit() {
    std::lock_guard guard(lock);
    lastVisit = Now();
}

void LinkCarrier::Send(const Parcel& parcel) {
    std::lock_guard guard(lock);
    if (!isChosen) return;
    Chosen()->Send(parcel, Now());
    wake();
}

bool LinkCarrier::Receive(Bytes& message, SnapshotShelf& shelf) {
    std::lock_guard guard(lock);
    snapshots.MoveTo(shelf);
    if (!isChosen) return false;
    MessageQueue& incoming = Chosen()->Incoming();
    bool hasTaken = incoming.Take(message);
    if (hasTaken && !incoming.Front()) wake(); // the server may wait for room
    return hasTaken;
}

void LinkCarrier::MoveTo(const Endpoint& endpoint) {
    std::lock_guard guard(lock);
    move = Move::Failed;
    if (!isChosen || end) return;
    Server server{attempts.front().server.region, endpoint, Chosen()->PeerKey()};
    passage = Passage{{server, dial(server)}, Now() + PassageTime};
    move = Move::Underway;
    wake();
}

void LinkCarrier::AdvancePassage(Time now) {
    Link& link = *passage->attempt.link;
    link.Advance(now);
    if (link.End() || now >= passage->deadline) return GiveUpPassage(now);
    if (!link.WasOpened()) return;
    // An open link is not enough: the swap waits for a measured clock, so that ServerClock does
    // not fall back to a zero lead on arrival.
    if (!passage->clock.Lead()) {
        passage->clock.MeasureAnew(now);
        return Probe(link, passage->clock, now);
    }
    // The old link is closed before its slot is overwritten, and the shelf is emptied because what
    // lies there may come from the old server.
    Chosen()->Close(Cause::DisconnectByServerLogic, now);
    attempts.front() = std::move(passage->attempt);
    serverClock = passage->clock;
    snapshots.Clear();
    passage.reset();
    move = Move::Arrived;
}

void LinkCarrier::GiveUpPassage(Time now) {
    if (!passage) return;
    passage->attempt.link->Close(Cause::ExceptionOnConnect, now);
    passage.reset();
    move = Move::Failed;
}

void LinkCarrier::Close() {
    std::lock_guard guard(lock);
    GiveUpPassage(Now());
    // With words still waiting, the link stays open for 3 s at most. A second Close does not
    // extend that: called at 10 s and again at 12 s, the deadline stays at 13 s.
    if (isChosen && Chosen()->Backlog() > 0)
        partingEnd = partingEnd.value_or(Now() + PartingTime);
    else
        EndAll(Cause::DisconnectByServerLogic, Now());
    wake();
}

Time LinkCarrier::ServerClock() {
    std::lock_guard guard(lock);
    return Now() + serverClock.Lead().value_or(Time());
}

Time LinkCarrier::RoundTrip() {
    std::lock_guard guard(lock);
    return isChosen ? Chosen()->RoundTrip() : Time();
}

void LinkCarrier::FetchTime() {
    std::lock_guard guard(lock);
    if (!isChosen) return;
    serverClock.MeasureAnew(Now());
    wake();
}

} // namespace engine::online
