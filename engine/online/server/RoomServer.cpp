#include "engine/online/server/RoomServer.h"

#include "engine/base/Guid.h"

#include <algorithm>
#include <utility>

namespace engine::online {

using namespace std::chrono_literals;

namespace {

constexpr int MessagesAtOnce = 64;    // so that one who has saved up holds up nobody
constexpr Time FailedSearchLife = 5s; // a Create within it still looks for such a room
constexpr std::size_t MostRooms = 2 * limits::PlayersPerServer;

bool IsJoin(Request request) {
    return request >= Request::JoinRandom && request <= Request::Rejoin;
}

bool HasEnded(const ServedRoom& room, Time now) {
    return room.End().value_or(Time::max()) <= now;
}

} // namespace

Guest& RoomServer::Admit(Channel& channel, const PublicKey& key) {
    return guests.emplace_back(channel, key);
}

void RoomServer::Dismiss(Guest& guest, Time now) {
    while (Read(guest, now)) {
    } // his last words
    if (guest.room) guest.room->Release(guest, true, now);
    guests.remove_if([&](const Guest& other) { return &other == &guest; });
}

void RoomServer::ThrowOut(Guest& guest, Time now) {
    guest.isThrownOut = true;
    guest.outbox.Clear();
    if (guest.room) guest.room->Release(guest, true, now);
    guest.channel.Close(Cause::DisconnectByServerLogic, now);
}

void RoomServer::Advance(Time now) {
    std::int64_t due = now / TurnLength;
    turnsRun = std::max(turnsRun, due - TurnsPerRound);
    while (turnsRun < due) RunTurn(int(++turnsRun % TurnsPerRound), now);
}

std::optional<Time> RoomServer::NextTurn() const {
    if (guests.empty() && rooms.empty()) return {};
    return (turnsRun + 1) * TurnLength;
}

void RoomServer::RunTurn(int turn, Time now) {
    std::erase_if(rooms, [&](const auto& entry) {
        ServedRoom& room = *entry.second;
        if (room.Turn() != turn) return false;
        room.Expire(now);
        return HasEnded(room, now);
    });
    auto hasTurn = [turn](const Guest& guest) { return (guest.room ? guest.room->Turn() : 0) == turn; };
    for (Guest& guest : guests)
        if (hasTurn(guest)) Read(guest, now);
    for (Guest& guest : guests)
        if (hasTurn(guest)) Deliver(guest, now);
}

void RoomServer::Deliver(Guest& guest, Time now) {
    if (guest.isThrownOut) return;
    if (guest.channel.Backlog() + guest.outbox.messages.size() > limits::Unread) return ThrowOut(guest, now);
    guest.channel.Send(guest.outbox, now);
    guest.outbox.Clear();
}

bool RoomServer::Read(Guest& guest, Time now) {
    MessageQueue& incoming = guest.channel.Incoming();
    int taken = 0;
    for (; taken < MessagesAtOnce && !guest.isThrownOut; ++taken) {
        std::optional<MessageQueue::Message> message = incoming.Front();
        if (!message || !guest.messages.HasAny(now) || !guest.bytes.HasAny(now)) break;
        guest.messages.Spend(1);
        guest.bytes.Spend(double(std::min(message->size, limits::MasterMessage)));
        ++guest.messagesRead;
        TakeMessage(guest, *message, now);
        incoming.Pop();
    }
    return taken > 0;
}

void RoomServer::TakeMessage(Guest& guest, const MessageQueue::Message& message, Time now) {
    WireReader in(message.bytes);
    Request request{};
    if (!in.Read(request) || request > Request::Event ||
        (request == Request::Hello) == guest.realm.has_value())
        return ThrowOut(guest, now);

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
        guest.groups[group] = receives || group == 0;
        return true;
    }
    if (IsJoin(request) == (guest.room != nullptr)) return relay.Drop(DropReason::Outdated);
    return IsJoin(request) ? Join(guest, request, in, now) : TakeRoomRequest(guest, request, in, now);
}

bool RoomServer::TakeRoomRequest(Guest& guest, Request request, WireReader& in, Time now) {
    ServedRoom& room = *guest.room;
    if (request == Request::Leave) {
        bool keepsSeat = false;
        if (!in.ReadLast(keepsSeat)) return false;
        room.Release(guest, keepsSeat, now);
        guest.outbox.AddMessage(relay.Compose(Notice::Left, 0));
        return true;
    }
    if (request == Request::Write) {
        Write write;
        return in.ReadLast(write) && room.TakeWrite(guest, write);
    }
    Actor target = 0;
    if (request == Request::SetMaster) return in.ReadLast(target) && room.TakeMaster(guest, target);
    in.Read(target);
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
    while (!in.Rest().empty() && !guest.isThrownOut) {
        ViewId view = 0;
        Group group = 0;
        ByteView values;
        if (!in.Read(view, group, values)) return;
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
    if (!in.ReadLast(asked) || !(guest.probes.TakeOne(now) || relay.Drop(DropReason::TooOften))) return;
    probeAnswer.Clear();
    probeAnswer.AddRecord({}, probeWriter.Encode(DatagramKind::Probe, asked, now));
    guest.channel.Send(probeAnswer, now);
}

bool RoomServer::Join(Guest& guest, Request request, WireReader& in, Time now) {
    std::optional<RoomSearch> failed = std::exchange(guest.failedSearch, {});
    if (!guest.joins.TakeOne(now)) return relay.Drop(DropReason::TooOften);
    ServedRoom* room = request == Request::JoinRandom ? ChooseRandom(guest, in, now)
                       : request == Request::Create
                           ? ChooseNew(guest, in, failed, now)
                           : ChooseNamed(guest, in, request == Request::JoinOrCreate, now);
    if (!room) return false;
    if (Guest* former = room->GuestWith(guest.key)) {
        former->isReplaced = true;
        ThrowOut(*former, now);
    }
    room->Admit(guest);
    return true;
}

ServedRoom* RoomServer::ChooseRandom(Guest& guest, WireReader& in, Time now) {
    std::string lobby;
    ByteView query;
    int capacity = 0;
    if (!in.ReadLast(lobby, query, capacity)) return nullptr;
    std::optional<LobbyFilter> filter = LobbyFilter::Parse(AsText(query));
    if (!filter) return nullptr;
    RoomSearch search{std::move(lobby), std::move(*filter), capacity, now};
    ServedRoom* room = Fullest(*guest.realm, search, now);
    if (!room) guest.failedSearch = std::move(search);
    return room;
}

// Two who found nothing in the same moment would otherwise each sit in a room of their own.
ServedRoom* RoomServer::ChooseNew(Guest& guest, WireReader& in, const std::optional<RoomSearch>& failed,
                                  Time now) {
    RoomOptions options;
    if (!in.ReadLast(options)) return nullptr;
    if (failed && now - failed->since <= FailedSearchLife)
        if (ServedRoom* arisen = Fullest(*guest.realm, *failed, now)) return arisen;
    return Open({*guest.realm, NewGuid().Text()}, std::move(options), now);
}

ServedRoom* RoomServer::ChooseNamed(Guest& guest, WireReader& in, bool mayCreate, Time now) {
    RoomKey key{*guest.realm, {}};
    RoomOptions options;
    if (!(mayCreate ? in.ReadLast(key.second, options) : in.ReadLast(key.second))) return nullptr;
    auto found = rooms.find(key);
    if (found == rooms.end() || HasEnded(*found->second, now))
        return mayCreate ? Open(std::move(key), std::move(options), now) : nullptr;
    ServedRoom& room = *found->second;
    return room.HasSeatFor(guest.key) || (mayCreate && room.TakesNewcomers()) ? &room : nullptr;
}

ServedRoom* RoomServer::Fullest(const Realm& realm, const RoomSearch& search, Time now) {
    ServedRoom* fullest = nullptr;
    for (auto next = rooms.lower_bound({realm, {}}); next != rooms.end() && next->first.first == realm;
         ++next) {
        ServedRoom& room = *next->second;
        if (fullest && room.State().players.size() <= fullest->State().players.size()) continue;
        if (!HasEnded(room, now) && room.Matches(search)) fullest = &room;
    }
    return fullest;
}

ServedRoom* RoomServer::Open(RoomKey key, RoomOptions options, Time now) {
    // Empty rooms last as long as their makers like, so the one that asks for most has to make way.
    if (rooms.size() >= MostRooms) {
        auto last = std::ranges::max_element(rooms, {}, [](const auto& room) { return room.second->End(); });
        if (last->second->End()) rooms.erase(last);
    }
    turnOfNewestRoom = (turnOfNewestRoom + 1) % TurnsPerRound;
    auto room = std::make_unique<ServedRoom>(relay, key.second, std::move(options), turnOfNewestRoom, now);
    return (rooms[std::move(key)] = std::move(room)).get();
}

} // namespace engine::online
