/*
 * Keeps one room: its state, the seats of its players and the traffic of its views. What a guest
 * asks for is checked against the rights and the limits, then applied, and then put into the
 * outboxes of those it concerns; RoomServer delivers from there. A seat belongs to a key and
 * outlasts the link, so seat.guest is null while its player is away. Whoever is master owes
 * answers to newcomers, and the waiting list tells when to replace him. A room without active
 * players has no master, and its time to End runs.
 */
#include "engine/online/server/ServedRoom.h"

#include "engine/online/Stays.h"

#include <algorithm>
#include <tuple>
#include <utility>

namespace engine::online {

using std::chrono::milliseconds;

namespace {
constexpr Time OwedAnswerTime = std::chrono::seconds(6); // of a master
}

// A capacity of 0 or less means the limit, and a larger one is cut to it. The properties move from
// the options into the state, where subject 0 stands for the room, and are counted there. With
// emptySince set, the room's time runs until the first player is admitted.
ServedRoom::ServedRoom(Relay& relay, std::string name, const Maker& maker, RoomOptions given, int turn,
                       Time now)
    : maker(maker), relay(relay), turn(turn), emptySince(now) {
    state.name = std::move(name);
    state.options = std::move(given);
    RoomOptions& options = state.options;
    state.capacity =
        options.capacity > 0 ? std::min(options.capacity, limits::PlayersPerRoom) : limits::PlayersPerRoom;
    state.visible = options.visible;
    for (auto& [key, value] : std::exchange(options.properties, {}))
        state.SetProperty(0, key, std::move(value));
    options.emptyRoomLife = std::clamp(options.emptyRoomLife, 0, limits::EmptyRoomLife);
    options.seatTime = std::clamp(options.seatTime, 0, limits::SeatTime);
    propertySize = PropertySize(state.properties);
    relay.propertySize += propertySize;
}

// Gives back to the sum that all rooms share what the room and its seats still hold.
ServedRoom::~ServedRoom() {
    relay.propertySize -= propertySize;
    for (const auto& [actor, seat] : seats) relay.propertySize -= seat.propertySize;
}

// Kept seats take up space: a room for 4 with 2 playing and 2 away is full. Actor numbers are not
// used twice, so they can run out as well.
bool ServedRoom::TakesNewcomers() const {
    return state.open && std::ssize(seats) < state.capacity && lastActor < limits::LastActor;
}

bool ServedRoom::Matches(const RoomSearch& search) const {
    // A searched capacity of 0 fits any room.
    return TakesNewcomers() && state.visible && state.options.lobby == search.lobby &&
           (search.capacity == 0 || search.capacity == state.capacity) &&
           search.filter.Matches(state.properties, state.options.filterKeys);
}

// Only active players count, also for the wish to stay: of three with one away, the number is 2.
RoomWeight ServedRoom::Weight() const {
    auto stays = [](const auto& entry) {
        const RoomPlayer& player = entry.second;
        auto told = player.properties.find(StaysKey);
        return player.active && told != player.properties.end() && told->second == Value(true);
    };
    return {std::ranges::any_of(state.players, stays), state.ActivePlayers()};
}

// 0 stands for nobody, so no player may have that number.
Actor ServedRoom::ActorOf(const PublicKey& key) const {
    auto found = std::ranges::find_if(seats, [&](const auto& seat) { return seat.second.key == key; });
    return found == seats.end() ? 0 : found->first;
}

Guest* ServedRoom::GuestWith(const PublicKey& key) const {
    Actor actor = ActorOf(key);
    return actor ? seats.at(actor).guest : nullptr;
}

// A known key gets its old number back. The caller has made sure that he may come in and that
// nobody else is linked to the seat.
void ServedRoom::Admit(Guest& guest) {
    Actor actor = ActorOf(guest.key);
    if (actor == 0) actor = ++lastActor;
    state.players[actor].active = true;
    if (state.master == 0) state.master = actor;
    // Sent before the seat has its guest, so he doesn't get it himself. He learns the same from
    // the state in Joined.
    Announce(actor, Presence::Active);

    Seat& seat = seats[actor];
    seat.key = guest.key;
    seat.guest = &guest;
    // Grows with each admission, also of one who comes back. LongestActive ranks by it, and
    // TakeSnapshot tells by it whether ticks have started anew.
    seat.arrival = ++arrivals;
    guest.room = this;
    guest.actor = actor;
    guest.outbox.AddMessage(relay.Compose(Notice::Joined, actor, state));
}

// The seat loses its guest first, so he is neither chosen as master nor sent anything more. The
// next master is settled before the departure is announced, since that message names him.
void ServedRoom::Release(Guest& guest, bool keepSeat, Time now) {
    Actor actor = std::exchange(guest.actor, 0);
    guest.room = nullptr;
    Seat& seat = seats.at(actor);
    seat.guest = nullptr;
    seat.keptUntil = now + milliseconds(state.options.seatTime);
    state.players[actor].active = false;
    waiting.erase(actor);
    if (state.master == actor) {
        state.master = LongestActive();
        waiting.erase(state.master);
        // The new master gets the full time to answer, whatever the old one left undone.
        for (auto& [other, wait] : waiting) wait.since = now;
    }
    if (state.master == 0) {
        emptySince = now;
        state.owners.clear();
        views.clear();
    }
    // One who takes over from his own open link needs the seat for a moment, also where none are kept.
    if (keepSeat && (state.options.seatTime > 0 || guest.isReplaced))
        Announce(actor, Presence::Inactive);
    else
        GiveUpSeat(actor);
}

// The iterator moves on before GiveUpSeat erases the seat, or it would point to nothing. Send only
// ever raises isCrowded, so this is where it falls again.
void ServedRoom::Expire(Time now) {
    for (auto next = seats.begin(); next != seats.end();) {
        const auto& [actor, seat] = *next++;
        if (!seat.guest && now >= seat.keptUntil) GiveUpSeat(actor);
    }
    isCrowded = std::ranges::any_of(seats, [](const auto& seat) {
        return seat.second.guest && seat.second.guest->Waiting() > limits::Crowd;
    });
    if (std::ranges::any_of(waiting,
                            [now](const auto& wait) { return now - wait.second.since > OwedAnswerTime; }))
        ReplaceSilentMaster(now);
}

// A master who hangs, or means to, would keep every newcomer out. One who waits has little of the room, so he
// takes it over only when the next master is silent too.
void ServedRoom::ReplaceSilentMaster(Time now) {
    // Stays with the seat, so he ranks last even after leaving and coming back.
    seats.at(state.master).wasSilent = true;
    Actor next = 0;
    for (auto& [actor, wait] : waiting)
        if (std::exchange(wait.isSecond, true) && next == 0) next = actor;
    if (next == 0) next = LongestActive();
    for (auto& [actor, wait] : waiting) wait.since = now;
    // Nobody ranks before him, as when all the others have been silent too. He gets another term.
    if (next == state.master) return;
    state.master = next;
    waiting.erase(next);
    Send(relay.Compose(Notice::Master, next, next));
}

void ServedRoom::NoteAnswer(const Guest& guest, Actor target, const std::string& call,
                            const Rights::Rule& rule, Time now) {
    if (guest.actor != state.master) {
        // Asking again doesn't restart the clock, since try_emplace keeps the first entry.
        if (!rule.answer.empty()) waiting.try_emplace(guest.actor, Wait{now});
    } else if (relay.rights.IsAnswer(call)) {
        // An answer to one player settles only his wait, one to everybody settles all.
        target > 0 ? void(waiting.erase(target)) : waiting.clear();
    }
}

// None while there is a master. A room that emptied at second 10 with a life of 5000 ms ends at
// 15.
std::optional<Time> ServedRoom::End() const {
    if (state.master != 0) return {};
    return emptySince + milliseconds(state.options.emptyRoomLife);
}

// Scene views that are no object go with their maker, or the next masters would find no free ids.
void ServedRoom::GiveUpSeat(Actor actor) {
    // Gathered first, since the loop after it erases from the map that this one walks through.
    std::vector<ViewId> bare;
    for (const auto& [view, traffic] : views)
        if (traffic.maker == actor && IsSceneView(view) && !traffic.hasObject) bare.push_back(view);
    for (ViewId view : bare) {
        Write end{Write::Kind::DestroyView, view};
        end.ApplyTo(state);
        views.erase(view);
        Send(relay.Compose(Notice::Write, actor, end));
    }
    // Before the seat goes, as it holds the number.
    relay.propertySize -= seats.at(actor).propertySize;
    seats.erase(actor);
    state.RemovePlayer(actor);
    std::erase_if(views, [actor](const auto& view) { return CreatorOf(view.first) == actor; });
    Announce(actor, Presence::Gone);
}

// Names the master each time, so a change that comes with a departure needs no message of its own.
void ServedRoom::Announce(Actor actor, Presence presence) {
    Send(relay.Compose(Notice::Presence, actor, presence, state.master));
}

// Before those who wait for the room's state, and those who did not give it.
Actor ServedRoom::LongestActive() const {
    // Compared from left to right, and false comes before true. So one who arrived fifth but
    // neither waits nor was silent goes before a waiting second, and he before a silent first. 0
    // if nobody is here.
    auto rank = [this](Actor actor) {
        const Seat& seat = seats.at(actor);
        return std::tuple(seat.wasSilent, waiting.contains(actor), seat.arrival);
    };
    Actor longest = 0;
    for (const auto& [actor, seat] : seats)
        if (seat.guest && (longest == 0 || rank(actor) < rank(longest))) longest = actor;
    return longest;
}

// A target of 0 or less means everybody but except. A positive one reaches that player only, and
// nobody if he is away.
void ServedRoom::Send(ByteView message, Actor target, Actor except) {
    for (const auto& [actor, seat] : seats)
        if (seat.guest && actor != except && (target <= 0 || actor == target)) {
            seat.guest->outbox.AddMessage(message);
            isCrowded |= seat.guest->Waiting() > limits::Crowd;
            ++relay.deliveries;
        }
}

// The order matters: BookProperty changes the sums, so it comes after every other check, and it
// reads the old value, so it comes before ApplyTo. The writer gets the write back like everybody
// else.
bool ServedRoom::TakeWrite(Guest& guest, const Write& write) {
    if (!write.Fits(state)) return relay.Drop(DropReason::Outdated);
    if (!MayWrite(guest.actor, write)) return relay.Drop(DropReason::NoRight);
    if (write.kind == Write::Kind::Property && !BookProperty(guest.actor, write))
        return relay.Drop(DropReason::TooLarge);
    write.ApplyTo(state);
    if (write.kind == Write::Kind::AddView) views[write.subject].maker = guest.actor;
    if (write.kind == Write::Kind::DestroyView) views.erase(write.subject);
    if (write.kind == Write::Kind::Transfer) {
        Actor& grantee = views.at(write.subject).grantee;
        // A grant to 3 is used up when 3 makes the transfer himself or the view is handed to him.
        // If it goes to 4 by another's hand, the grant stays.
        if (grantee == guest.actor || grantee == write.value.Or(0)) grantee = 0;
    }
    Send(relay.Compose(Notice::Write, guest.actor, write));
    return true;
}

// For a property the subject tells the rule: the writer himself, another player, or 0 for the
// room. Fits must have passed before.
bool ServedRoom::MayWrite(Actor writer, const Write& write) const {
    using enum Rights::Operation;
    auto may = [&](Rights::Operation operation, std::optional<ViewId> view = {}) {
        return Rights::Allows(relay.rights.WhoMay(operation), state, writer, view);
    };
    switch (write.kind) {
    case Write::Kind::Open: return may(Open);
    case Write::Kind::Visible: return may(Visible);
    case Write::Kind::Property:
        if (write.subject == writer) return may(OwnProperty);
        if (write.subject != 0)
            return Rights::Allows(relay.rights.WhoMayWriteOthers(write.key, write.value), state, writer);
        return Rights::Allows(relay.rights.WhoMayWriteRoom(write.key, write.value), state, writer);
    case Write::Kind::AddView:
        // Ids of the scene are for the master alone. Anybody else adds only ids out of his own
        // range.
        if (IsSceneView(write.subject))
            return writer == state.master && SceneViewsOf(writer) < limits::SceneViews;
        return CreatorOf(write.subject) == writer && OwnViewsOf(writer) < limits::OwnViews;
    case Write::Kind::Transfer:
        return may(Transfer, write.subject) ||
               (views.at(write.subject).grantee == writer && write.value == Value(writer));
    case Write::Kind::DestroyView: return may(Destroy, write.subject);
    }
    return false;
}

// Ids come in blocks by actor. If a block had 1000, actor 3 would own 3000 to 3999, and the two
// bounds in the sorted map enclose just those.
int ServedRoom::OwnViewsOf(Actor actor) const {
    return int(std::distance(views.lower_bound(actor * ViewsPerActor),
                             views.lower_bound((actor + 1) * ViewsPerActor)));
}

// The scene has the block below the first actor's, so its ids don't tell who made them; the maker
// is looked up instead.
int ServedRoom::SceneViewsOf(Actor actor) const {
    return int(std::count_if(views.begin(), views.lower_bound(ViewsPerActor),
                             [actor](const auto& view) { return view.second.maker == actor; }));
}

// Counts the write against the limits; false, and nothing changes, if it exceeds one.
bool ServedRoom::BookProperty(Actor writer, const Write& write) {
    std::size_t before = PropertySize(write.key, state.Property(write.subject, write.key));
    std::size_t after = PropertySize(write.key, write.value);
    bool isRooms = write.subject == 0;
    std::size_t& total = isRooms ? propertySize : seats.at(write.subject).propertySize;
    if (total - before + after > (isRooms ? limits::RoomProperties : limits::PlayerProperties)) return false;
    // Asked only of a write that grows, so that one can still shrink or remove a property when the
    // sum of all rooms is used up.
    if (after > before && relay.propertySize + after - before > limits::AllProperties) return false;
    if (isRooms) {
        // What a master writes costs the others nothing. If they hold 100 and one of them turns
        // their property of 40 into one of 60, the share is 120. If the master overwrites that one
        // instead, it is 60 and the key is no longer theirs. A key that was the master's adds its
        // full size.
        std::size_t counted = writer == state.master ? 0 : after;
        std::size_t share =
            propertySizeOfNonMasters - (keysOfNonMasters.contains(write.key) ? before : 0) + counted;
        if (share > limits::RoomPropertiesOfNonMasters) return false;
        propertySizeOfNonMasters = share;
        keysOfNonMasters.erase(write.key);
        if (counted > 0) keysOfNonMasters.insert(write.key);
    }
    total = total - before + after;
    relay.propertySize = relay.propertySize - before + after;
    return true;
}

// He must be active and not master already. He is taken off the waiting list, since nobody else
// owes him an answer now.
bool ServedRoom::TakeMaster(Guest& guest, Actor master) {
    if (!Rights::Allows(relay.rights.WhoMay(Rights::Operation::SetMaster), state, guest.actor, {}, master))
        return relay.Drop(DropReason::NoRight);
    const RoomPlayer* player = state.Player(master);
    if (!player || !player->active || master == state.master) return relay.Drop(DropReason::Outdated);
    state.master = master;
    waiting.erase(master);
    Send(relay.Compose(Notice::Master, guest.actor, master));
    return true;
}

bool ServedRoom::TakeCall(Guest& guest, Actor target, const std::string& name, const Values& values,
                          ByteView encoded, Time now) {
    const Rights::Rule* rule = relay.rights.ForCall(name, ValueAt(values, 0));
    // Where the first value is an id, it has helped to find the rule and isn't one of the
    // arguments. A missing rule goes through to Passes, which refuses it, so afterwards it can be
    // dereferenced.
    if (!Passes(guest, rule, std::span(values).subspan(rule && rule->hasId ? 1 : 0), now)) return false;
    NoteAnswer(guest, target, name, *rule, now);
    Send(relay.Compose(Notice::Call, guest.actor, WireWriter::Encoded{encoded}), target, guest.actor);
    return true;
}

bool ServedRoom::TakeEvent(Guest& guest, Actor target, std::uint8_t code, const Value& value,
                           ByteView encoded, Time now) {
    if (!Passes(guest, relay.rights.ForEvent(code), {&value, 1}, now)) return false;
    Send(relay.Compose(Notice::Event, guest.actor, WireWriter::Encoded{encoded}), target,
         target < 0 ? guest.actor : 0);
    return true;
}

// The allowance is asked for last, so a call refused for another reason uses none of it. Each
// guest has one per limited rule, made at his first call. Marks on the view are set only once
// everything has passed.
bool ServedRoom::Passes(Guest& guest, const Rights::Rule* rule, std::span<const Value> values, Time now) {
    if (!rule) return relay.Drop(DropReason::NoRight);
    if (!rule->Accepts(values)) return relay.Drop(DropReason::WrongKind);
    std::optional<ViewId> view = rule->view.NumberIn(values);
    std::optional<Actor> named = rule->actor.NumberIn(values);
    if (!Rights::Allows(rule->who, state, guest.actor, view, named)) return relay.Drop(DropReason::NoRight);
    if (rule->isLimited &&
        !guest.limitedCalls.try_emplace(rule, Guest::OneASecond()).first->second.TakeOne(now))
        return relay.Drop(DropReason::TooOften);
    if (rule->announcesView && view && views.contains(*view)) views.at(*view).hasObject = true;
    // Lets the named player take the view later through MayWrite; without a name, an earlier grant
    // is withdrawn.
    if (rule->grantsView && view && views.contains(*view)) views.at(*view).grantee = named.value_or(0);
    return true;
}

bool ServedRoom::TakeSnapshot(Guest& guest, std::uint64_t tick, ViewId view, Group group, ByteView values,
                              Time now) {
    auto found = views.find(view);
    if (found == views.end()) return relay.Drop(DropReason::Outdated);
    if (!Rights::Allows(relay.rights.WhoMay(Rights::Operation::Snapshot), state, guest.actor, view))
        return relay.Drop(DropReason::NoRight);
    ViewTraffic& traffic = found->second;
    std::uint64_t arrival = seats.at(guest.actor).arrival;
    // Ticks have to rise only within one arrival. After 50, both 49 and 50 are dropped; but once
    // the sender has come back, or another player sends for the view, 1 is taken. This goes before
    // the allowance, so late ones use none of it.
    if (traffic.arrival == arrival && tick <= traffic.tick) return relay.Drop(DropReason::Outdated);
    if (!traffic.snapshots.TakeOne(now)) return relay.Drop(DropReason::TooOften);
    traffic.arrival = arrival;
    traffic.tick = tick;

    static constexpr std::array Header{std::uint8_t(DatagramKind::Snapshots)};
    // Composed once for all who get it. The sender is left out, and so is anyone who doesn't
    // receive the group.
    ByteView record = relay.ComposeSnapshot(view, guest.actor, values);
    for (const auto& [actor, seat] : seats)
        if (seat.guest && seat.guest != &guest && seat.guest->groups[group]) {
            seat.guest->outbox.AddRecord(Header, record);
            ++relay.deliveries;
        }
    return true;
}

} // namespace engine::online
