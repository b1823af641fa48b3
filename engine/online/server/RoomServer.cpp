/*
 * Takes what guests send, checks it and hands it to their rooms, then hands back what waits for
 * them. Advance drives it in turns of 5 ms, four to a round; a room and its guests belong to one
 * of the four. In a turn RunTurn looks after the rooms, then reads from the guests, then delivers,
 * so what one sends can reach the others of his room in the same turn. Datagrams come in through
 * ReadDatagram, outside these turns. ThrowOut only marks a guest and closes his channel; he stays
 * in the list until Dismiss erases him.
 */
#include "engine/online/server/RoomServer.h"

#include <algorithm>
#include <utility>

namespace engine::online {

using namespace std::chrono_literals;

namespace {

constexpr int MessagesAtOnce = 64; // so that one who has saved up holds up nobody
constexpr int CrowdedPrice = 32;   // of a byte, where somebody in the room can't keep up
constexpr Time Patience = 10s;     // with one who reads nothing, or next to it
constexpr Time LongestHang = 10s;  // that a player puts up with
constexpr int MostPassers = 100;
constexpr Time PassingTime = 10s;
constexpr Time LongestMove = 4s; // to another server; who falls silent is missed later
// At 5 ms a turn this makes 100 ms.
constexpr int TurnsOfARest = 20; // between two looks at the directory, while nobody is here

bool IsJoin(Request request) {
    // Holds only while the joins stand side by side in the enum, from JoinRandom to Reopen.
    return request >= Request::JoinRandom && request <= Request::Reopen;
}

} // namespace

int RoomServer::MostGuests() const {
    return mostPlayers + (directory ? MostPassers : 0);
}

Guest& RoomServer::Admit(Channel& channel, const PublicKey& key, Time now, const Endpoint& household) {
    // Asked before he is in the list, or he would count himself: with 99 of 100 players here, the
    // hundredth would be taken for one too many.
    bool isPassing = directory && IsFull();
    Guest& guest = guests.emplace_back(channel, key, household);
    if (isPassing) guest.passingSince = now;
    passers += isPassing;
    return guest;
}

// His last words may be a Leave that gives up his seat; if they aren't, Release keeps it. One who
// goes soon after a Redirect counts as having arrived there. The reference is dead afterwards.
void RoomServer::Dismiss(Guest& guest, Time now) {
    while (Read(guest, now)) continue; // his last words
    if (guest.room) guest.room->Release(guest, true, now);
    if (guest.sentTo && now - guest.sentSince < LongestMove) directory->NoteMove(*guest.sentTo, true, now);
    passers -= guest.passingSince.has_value();
    guests.remove_if([&](const Guest& other) { return &other == &guest; });
}

// Leaves him in the list, so loops over the guests may call this. The wish goes so that a late
// answer of the directory finds nobody, and sentTo so that Dismiss reports no move.
void RoomServer::ThrowOut(Guest& guest, Time now, Cause cause) {
    guest.wish.reset();
    guest.sentTo.reset();
    guest.isThrownOut = true;
    moves.refused += cause == Cause::MaxCcuReached;
    guest.outbox.Clear();
    if (guest.room) guest.room->Release(guest, true, now);
    guest.channel.Close(cause, now);
}

void RoomServer::Advance(Time now) {
    bool hasHung = now - std::exchange(lastAdvance, now) > LongestHang;
    if (directory && hasHung) GiveUpRooms(now);
    if (directory) directory->Advance(*this, now);
    std::int64_t due = now / TurnLength;
    // At most one round is made up for. At 100 ms, 20 turns are due; if only 3 have run, it goes
    // on from 16 and runs 17 to 20, so each room gets one turn instead of several in a row.
    turnsRun = std::max(turnsRun, due - TurnsPerRound);
    while (turnsRun < due) RunTurn(int(++turnsRun % TurnsPerRound), now);
}

std::optional<Time> RoomServer::NextTurn() const {
    if (!guests.empty() || !rooms.empty()) return (turnsRun + 1) * TurnLength;
    if (directory) return (turnsRun + TurnsOfARest) * TurnLength;
    return {};
}

// Guests without a room have turn 0. A guest's turn is looked up anew for delivery, so one who has
// just joined a room of another turn gets his messages in that turn.
void RoomServer::RunTurn(int turn, Time now) {
    for (auto next = rooms.begin(); next != rooms.end();) {
        ServedRoom& room = *next->second;
        if (room.Turn() == turn) {
            room.Expire(now);
            // After Expire, which may have freed a seat.
            UpdateListing(next->first.first, room, now);
        }
        // Close erases the room and gives the one after it, so the iterator must not be advanced
        // as well.
        next = room.Turn() == turn && room.HasEnded(now) ? Close(next) : std::next(next);
    }
    if (directory) directory->SetHasSpace(!IsFull());
    auto hasTurn = [turn](const Guest& guest) { return (guest.room ? guest.room->Turn() : 0) == turn; };
    for (Guest& guest : guests)
        if (hasTurn(guest)) Read(guest, now);
    for (Guest& guest : guests)
        if (hasTurn(guest)) Deliver(guest, now);
}

// The clock for one who lags starts at the first delivery that finds too much waiting, where
// value_or makes the wait 0. A single delivery that finds him caught up resets it.
void RoomServer::Deliver(Guest& guest, Time now) {
    if (guest.isThrownOut) return;
    if (guest.passingSince && now - *guest.passingSince > PassingTime)
        return ThrowOut(guest, now, Cause::MaxCcuReached);
    if (guest.Waiting() <= limits::Unread)
        guest.behindSince.reset();
    else if (now - guest.behindSince.value_or(now) > Patience)
        return ThrowOut(guest, now);
    else if (!guest.behindSince)
        guest.behindSince = now;
    guest.channel.Send(guest.outbox, now);
    guest.outbox.Clear();
}

bool RoomServer::Read(Guest& guest, Time now) {
    MessageQueue& incoming = guest.channel.Incoming();
    int taken = 0;
    // Stops at once when a message gets him thrown out. What the rate leaves unread stays in the
    // channel for a later turn.
    for (; taken < MessagesAtOnce && !guest.isThrownOut; ++taken) {
        std::optional<MessageQueue::Message> message = incoming.Front();
        if (!message || !guest.messages.HasAny(now) || !guest.bytes.HasAny(now)) break;
        guest.messages.Spend(1);
        bool isCrowded = guest.room && guest.room->IsCrowded();
        // A message of 100 bytes costs 3200 in a crowded room, since it goes out to people who
        // already have too much waiting.
        guest.bytes.Spend(double(std::min(message->size, limits::MasterMessage)) *
                          (isCrowded ? CrowdedPrice : 1));
        ++guest.messagesRead;
        TakeMessage(guest, *message, now);
        incoming.Pop();
    }
    return taken > 0;
}

// Hello has to come first and only once: the realm tells whether it has been. A request that fails
// in any way goes on to the answers at the end, so that a client who waits for one learns of it.
void RoomServer::TakeMessage(Guest& guest, const MessageQueue::Message& message, Time now) {
    WireReader in(message.bytes);
    Request request{};
    if (!in.Read(request) || request > Request::Count ||
        (request == Request::Hello) == guest.realm.has_value())
        return ThrowOut(guest, now);

    // Noted beforehand, since the request itself may take him out of the room.
    bool wasInRoom = guest.room;
    bool isMaster = wasInRoom && guest.room->State().master == guest.actor;
    bool isTooLarge = message.size > (isMaster ? limits::MasterMessage : limits::Message);
    if (isTooLarge ? relay.Drop(DropReason::TooLarge) : TakeRequest(guest, request, in, now)) return;

    Punish(guest, in.FaultFound(), now);
    if (request == Request::Hello && !guest.isThrownOut) ThrowOut(guest, now);
    if (request == Request::Write && wasInRoom) guest.outbox.AddMessage(relay.Compose(Notice::Refused, 0));
    if (IsJoin(request) && !wasInRoom) guest.outbox.AddMessage(relay.Compose(Notice::JoinFailed, 0));
}

void RoomServer::Punish(Guest& guest, WireReader::Fault fault, Time now) {
    if (fault == WireReader::Fault::NotFinite) relay.Drop(DropReason::NotFinite);
    if (fault == WireReader::Fault::TooLarge) relay.Drop(DropReason::TooLarge);
    if (fault == WireReader::Fault::Undecodable) ThrowOut(guest, now);
}

bool RoomServer::TakeRequest(Guest& guest, Request request, WireReader& in, Time now) {
    if (request == Request::Hello) {
        Realm& realm = guest.realm.emplace();
        return in.ReadLast(realm[0], realm[1], realm[2]);
    }
    if (request == Request::SetGroup) {
        Group group = 0;
        bool receives = false;
        if (!in.ReadLast(group, receives)) return false;
        // Group 0 can't be left.
        guest.groups[group] = receives || group == 0;
        return true;
    }
    // Joins and Count are for those outside a room, the rest for those inside. The two cross
    // easily, as when a write is still on its way while he is put out, so this costs him only the
    // request.
    if ((IsJoin(request) || request == Request::Count) == (guest.room != nullptr))
        return relay.Drop(DropReason::Outdated);
    if (request == Request::Count) {
        guest.outbox.AddMessage(relay.Compose(Notice::Count, 0, CountPlayers(*guest.realm)));
        return in.ReadLast();
    }
    return IsJoin(request) ? Join(guest, request, in, now) : TakeRoomRequest(guest, request, in, now);
}

bool RoomServer::TakeRoomRequest(Guest& guest, Request request, WireReader& in, Time now) {
    ServedRoom& room = *guest.room;
    if (request == Request::Leave) {
        bool keepsSeat = false;
        if (!in.ReadLast(keepsSeat)) return false;
        // He may still wait for an answer about company, which means nothing once he is out.
        guest.wish.reset();
        room.Release(guest, keepsSeat, now);
        guest.outbox.AddMessage(relay.Compose(Notice::Left, 0));
        return true;
    }
    if (request == Request::SeekCompany) return in.ReadLast() && SeekCompany(guest, now);
    if (request == Request::Write) {
        Write write;
        return in.ReadLast(write) && room.TakeWrite(guest, write);
    }
    Actor target = 0;
    if (request == Request::SetMaster) return in.ReadLast(target) && room.TakeMaster(guest, target);
    in.Read(target);
    // Taken before the rest is decoded, so the room can pass on the very bytes that came. Decoding
    // serves only to check them.
    ByteView encoded = in.Rest();
    if (request == Request::Call) {
        std::string name;
        Values values;
        return in.ReadLast(name, values) && room.TakeCall(guest, target, name, values, encoded, now);
    }
    std::uint8_t code = 0;
    Value value;
    return in.ReadLast(code, value) && room.TakeEvent(guest, target, code, value, encoded, now);
}

void RoomServer::ReadDatagram(Guest& guest, ByteView datagram, Time now) {
    Read(guest, now); // what came before it, such as the view that it is about
    if (guest.isThrownOut) return;
    WireReader in(datagram);
    DatagramKind kind{};
    in.Read(kind);
    if (kind > DatagramKind::Probe) return ThrowOut(guest, now);
    kind == DatagramKind::Probe ? AnswerProbe(guest, in, now) : TakeSnapshots(guest, in, now);
    if (!guest.isThrownOut) Punish(guest, in.FaultFound(), now);
}

void RoomServer::TakeSnapshots(Guest& guest, WireReader& in, Time now) {
    std::uint64_t messagesBefore = 0, tick = 0;
    in.Read(messagesBefore, tick);
    // Each view's record stands for itself: one that is dropped doesn't keep the next from being
    // taken.
    while (!in.Rest().empty() && !guest.isThrownOut) {
        ViewId view = 0;
        Group group = 0;
        ByteView values;
        if (!in.Read(view, group, values)) return;
        // A reader of its own, so a fault in these values isn't mixed up with one in the datagram
        // around them. The datagram was written after messagesBefore messages: with 5 there and 7
        // read, two later ones may have changed the view, so it is dropped; with 7 or more it
        // passes.
        WireReader check(values);
        WireReader::CheckedValues checked;
        if (values.size() > limits::Snapshot)
            relay.Drop(DropReason::TooLarge);
        else if (!check.ReadLast(checked))
            Punish(guest, check.FaultFound(), now);
        else if (!guest.room || messagesBefore < guest.messagesRead)
            relay.Drop(DropReason::Outdated);
        else
            guest.room->TakeSnapshot(guest, tick, view, group, values, now);
    }
}

// At once, since a wait for the turn would be taken for the way back.
void RoomServer::AnswerProbe(Guest& guest, WireReader& in, Time now) {
    Time asked{};
    // Decoded first, so a malformed probe uses up none of his allowance.
    if (!in.ReadLast(asked) || !(guest.probes.TakeOne(now) || relay.Drop(DropReason::TooOften))) return;
    probeAnswer.Clear();
    probeAnswer.AddRecord({}, probeWriter.Encode(DatagramKind::Probe, asked, now));
    guest.channel.Send(probeAnswer, now);
}

} // namespace engine::online
