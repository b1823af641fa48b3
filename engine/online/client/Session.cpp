/*
 * Carries a client's connection from the greeting to its end. Requests gather in an outbox that
 * goes out on a beat, or at once offline. Dispatch pulls: it fetches from the carrier until a
 * notice waits, then raises one. A message first lets earlier snapshots through, then changes the
 * room copy, and its notices wait in a queue, so handlers see the new state. Whether there is a
 * room copy decides if a message is read as one of the lobby or of the room; one that doesn't fit
 * or can't be read ends the connection.
 */
#include "engine/online/client/Session.h"

#include "engine/online/client/LostRoom.h"

#include <limits>
#include <utility>

namespace engine::online {

using namespace std::chrono_literals;

namespace {

constexpr Time SendInterval = 50ms;
constexpr Time SnapshotInterval = 100ms;
constexpr int RedirectRetries = 3;

// Keeps to the beat where frames come late, and makes up for none that were missed.
bool BeatIsDue(Time& next, Time interval, Time now) {
    if (now < next) return false;
    // Steps by whole intervals past now: due at 100 with an interval of 50 and asked at 230, next
    // becomes 250.
    next += ((now - next) / interval + 1) * interval;
    return true;
}

} // namespace

void Session::Post(ByteView message) {
    outbox.AddMessage(message);
    ++messagesAsked;
    if (carrier->IsOffline()) Flush();
}

void Session::AskToWrite(Write write, bool showsAtOnce) {
    // Asked first, as the move below empties write. Expected writes stand in the order of their
    // requests, on which TakeAnswer relies when it settles the oldest.
    Ask(Request::Write, write);
    copy->Expect(std::move(write), showsAtOnce);
}

void Session::Update(float rotationPrecision) {
    carrier->Visit();
    Time now = carrier->Now();
    if (BeatIsDue(nextSnapshots, SnapshotInterval, now)) views.TakeSnapshots(now, rotationPrecision);
    if (BeatIsDue(nextSend, SendInterval, now)) Flush();
}

void Session::Flush() {
    // What is posted meanwhile stays in the outbox. EndMove drops it if the new server is reached.
    if (state == ClientState::ConnectingToServer || state == ClientState::Disconnected || isMoving) return;
    views.Pack(outbox, messagesAsked);
    if (!outbox.IsEmpty()) carrier->Send(outbox);
    outbox.Clear();
}

std::int32_t Session::ServerTime() {
    if (state == ClientState::ConnectingToServer || state == ClientState::Disconnected) return 0;
    // The count has 64 bits and wraps only when it is narrowed: 2147483648 ms shows as
    // -2147483648.
    lastServerTime = std::max<std::int64_t>(lastServerTime, carrier->ServerClock() / 1ms);
    auto wrapped = std::int32_t(lastServerTime);
    return wrapped == 0 ? 1 : wrapped;
}

void Session::ExitRoom() {
    copy.reset();
    notices.clear();
    views.EndAll();
}

void Session::Close() {
    // Must come before the change of state, after which Flush sends nothing.
    Flush();
    state = ClientState::Disconnected;
    isDismissed = true;
    notices.clear();
    carrier->Close();
}

bool Session::Dispatch() {
    while (notices.empty())
        if (!Fetch()) return false;
    // Taken out of the queue before it is raised, since its handler may dispatch again or clear
    // the queue.
    PendingNotice notice = std::move(notices.front());
    notices.pop_front();
    // Put back afterwards, so a Dispatch inside a handler doesn't lose the sender of the outer
    // notice.
    Actor outer = std::exchange(sender, notice.sender);
    notice.raise();
    sender = outer;
    return true;
}

// Takes one step and is true if there was one, even if it queued no notice; Dispatch then asks
// again. The carrier's end counts only when no message is left to read.
bool Session::Fetch() {
    if (state == ClientState::Disconnected) return false;
    Carrier::Status status = carrier->CurrentStatus(); // first, so that no message before its end is missed
    Bytes message;
    if (state == ClientState::ConnectingToServer && status.wasOpened)
        Open();
    else if (isMoving && status.move != Carrier::Move::Underway)
        EndMove(status.move == Carrier::Move::Arrived);
    else if (state != ClientState::ConnectingToServer && !isMoving &&
             carrier->Receive(message, views.arrived)) {
        if (!TakeMessage(message)) Fail(Cause::InternalReceiveException);
    } else if (status.end)
        Fail(*status.end);
    else {
        if (copy) views.DeliverBefore(std::numeric_limits<Order>::max(), sender);
        return false;
    }
    return true;
}

void Session::Open() {
    state = ClientState::InLobby;
    Greet();
    Tell(0, client.Connected);
}

// Also used after a move, as the groups switched on must be told to the new server too. Group 0 is
// left out, since it doesn't start switched off.
void Session::Greet() {
    Ask(Request::Hello, settings.application, settings.version, carrier->Region());
    for (std::size_t group = 1; group < views.receivedGroups.size(); ++group)
        if (views.receivedGroups[group]) Ask(Request::SetGroup, Group(group), true);
}

// Nothing that was counted by the former server holds at the new one: messages, order, time.
void Session::EndMove(bool hasArrived) {
    isMoving = false;
    if (hasArrived) {
        outbox.Clear();
        messagesAsked = 0;
        lastServerTime = 0;
        views.EndAll();
        Greet();
    }
    // The join is asked again in either case: of the new server, or of the old one if the move
    // failed. isMoving is already false, or Flush would hold it back.
    Post(joinRequest);
    Flush();
}

void Session::FailJoin() {
    state = ClientState::InLobby;
    Tell(0, *joinFailure);
}

void Session::Fail(Cause cause) {
    state = ClientState::Disconnected;
    carrier->Close();
    // Must come before ExitRoom, which drops the copy that this reads.
    if (copy && !carrier->IsOffline()) RememberRoom();
    // Clears the queue as well, so no older notice is raised before Disconnected.
    ExitRoom();
    if (!isDismissed) Tell(0, client.Disconnected, cause);
}

void Session::RememberRoom() {
    lostRoom = {copy->Confirmed().name, copy->Confirmed().OptionsOfHeir(), SteadyNow()};
}

bool Session::TakeMessage(ByteView message) {
    WireReader in(message);
    Notice notice{};
    Actor from = 0;
    Order order = 0;
    if (!in.Read(notice, from, order)) return false;
    // A snapshot's observer may disconnect or leave in here, so state and copy are looked at only
    // afterwards.
    if (copy) views.DeliverBefore(order, sender);
    if (state == ClientState::Disconnected) return true;
    if (!copy) return TakeLobbyNotice(notice, from, order, in);
    if (copy->Confirmed().Player(from)) views.NoteMessage(from, order);
    return TakeRoomNotice(notice, from, in);
}

bool Session::TakeLobbyNotice(Notice notice, Actor from, Order order, WireReader& in) {
    if (notice == Notice::Count) {
        std::int32_t players = 0;
        if (!in.ReadLast(players)) return false;
        Tell(0, client.PlayersCounted, players);
        return true;
    }
    if (state == ClientState::Leaving) {
        if (notice != Notice::Left) return true; // still of the room that he has left
        state = ClientState::InLobby;
        Tell(0, client.Left);
        return in.ReadLast();
    }
    if (state != ClientState::Joining) return false;
    if (notice == Notice::Redirect) return TakeRedirect(in);
    if (notice == Notice::JoinFailed) {
        FailJoin();
        return in.ReadLast();
    }
    Room room;
    // The stamp of this notice is his own number in the room. A room that breaks the rules counts
    // like an unreadable message.
    if (notice != Notice::Joined || !in.ReadLast(room) || !copy.emplace(std::move(room), from).IsSound())
        return false;
    state = ClientState::Joined;
    views.BeginAt(order);
    Tell(from, client.Joined);
    for (const auto& [key, value] : copy->Confirmed().properties)
        Tell(0, client.PropertyChanged, 0, key, value);
    return true;
}

bool Session::TakeRedirect(WireReader& in) {
    std::string host;
    std::int32_t port = 0;
    // A port such as 70000 fails here instead of being cut to 4464.
    if (!in.ReadLast(host, port) || !std::in_range<std::uint16_t>(port)) return false;
    std::optional<Endpoint> server = Endpoint::OfNumbers(host, std::uint16_t(port));
    if (!server) return false;
    // Too many redirects end as a failed join, and he is back in the lobby with his connection.
    isMoving = redirects++ <= RedirectRetries;
    isMoving ? carrier->MoveTo(*server) : FailJoin();
    return true;
}

bool Session::TakeRoomNotice(Notice notice, Actor from, WireReader& in) {
    Actor master = 0;
    if (notice == Notice::Refused) return in.ReadLast() && TakeAnswer();
    if (notice == Notice::Company) {
        Tell(0, client.CompanyFound);
        return in.ReadLast();
    }
    if (notice == Notice::Friends) {
        RememberRoom(); // they may have gone when he comes
        Tell(0, client.FriendsFound);
        return in.ReadLast();
    }
    // Handled before the check for a known player below, since a newcomer isn't in the copy yet.
    if (notice == Notice::Presence) {
        Presence presence{};
        return in.ReadLast(presence, master) && TakePresence(from, presence, master);
    }
    if (!copy->Confirmed().Player(from)) return false;
    switch (notice) {
    case Notice::Master:
        if (!in.ReadLast(master) || !copy->SetMaster(master)) return false;
        Tell(from, client.MasterChanged, master);
        return true;
    case Notice::Write: {
        Write write;
        return in.ReadLast(write) && TakeWrite(from, write);
    }
    case Notice::Call: {
        std::string name;
        Values values;
        if (!in.ReadLast(name, values)) return false;
        Tell(from, client.Called, std::move(name), std::move(values));
        return true;
    }
    case Notice::Event: {
        std::uint8_t code = 0;
        Value value;
        if (!in.ReadLast(code, value)) return false;
        Tell(from, client.Raised, code, std::move(value));
        return true;
    }
    default: return false;
    }
}

bool Session::TakePresence(Actor actor, Presence presence, Actor master) {
    const Room& room = copy->Confirmed();
    bool isNew = !room.Player(actor);
    Actor formerMaster = room.master;
    // A copy, as SetPresence may change the owners and room refers to the live state. The notices
    // below need to know who had what before.
    std::map<ViewId, Actor> formerOwners = room.owners;
    if (!copy->SetPresence(actor, presence, master)) return false;

    if (presence == Presence::Gone) {
        views.Forget(actor);
        for (auto [view, owner] : formerOwners)
            if (CreatorOf(view) == actor) TellViewEnded(actor, view);
        for (auto [view, owner] : formerOwners)
            if (IsSceneView(view) && owner == actor) Tell(actor, client.OwnerChanged, view, 0, actor);
        Tell(actor, client.PlayerLeft, actor);
    } else {
        Tell(actor, isNew ? client.PlayerJoined : client.ActivityChanged, actor);
    }
    if (master != formerMaster) Tell(actor, client.MasterChanged, master);
    return true;
}

bool Session::TakeWrite(Actor writer, const Write& write) {
    ViewId view = write.subject;
    // Looked up before Confirm, like the former owner, since Confirm may add, remove or hand over
    // the view.
    bool wasShown = write.IsAboutView() && copy->Shown().owners.contains(view);
    auto former = copy->Confirmed().owners.find(view);
    Actor formerOwner = former == copy->Confirmed().owners.end() ? 0 : former->second;
    if (!copy->Confirm(write, writer)) return false;
    bool isOwn = writer == copy->me;
    // After Confirm, so that settling shows the newly confirmed value and not the one before it.
    if (isOwn && !TakeAnswer()) return false;

    if (write.kind == Write::Kind::Property)
        Tell(writer, client.PropertyChanged, write.subject, write.key, write.value);
    if (write.kind == Write::Kind::Transfer && wasShown)
        Tell(writer, client.OwnerChanged, view, write.value.Or(0), formerOwner);
    if (isOwn || !wasShown) return true;
    if (write.kind == Write::Kind::DestroyView) TellViewEnded(writer, view);
    // Another has got the id that this client took while he thought himself master.
    if (write.kind == Write::Kind::AddView) notices.push_back({writer, [this, view] { views.End(view); }});
    return true;
}

bool Session::TakeAnswer() {
    const Write* oldest = copy->OldestUnanswered();
    if (!oldest) return false;
    ViewId view = oldest->IsAboutView() ? oldest->subject : 0;
    bool wasShown = copy->Shown().owners.contains(view);
    copy->SettleOldest();
    // A refused AddView drops out of shown when it is settled, and that is told like a
    // destruction.
    if (wasShown && !copy->Shown().owners.contains(view)) TellViewEnded(0, view);
    return true;
}

void Session::TellViewEnded(Actor from, ViewId view) {
    notices.push_back({from, [this, view] {
                           // Asked when the notice is raised and not when it is queued, as an
                           // observer may come or go in between.
                           if (!views.End(view)) client.UnobservedViewDestroyed.Raise(view);
                       }});
}

} // namespace engine::online
