/*
 * Finds a room for each guest, here or on another server, and opens and closes rooms. Join stores
 * a wish; if this server can't decide alone, AskOthers puts a question to the directory under a
 * ticket, and TakeAnswer finds the guest again by it. The wish ends in a Redirect, in Settle,
 * which admits him or tells him that it failed, or in his being thrown out. A guest already in a
 * room uses the same wish and ticket to look for company. A room's key in the map is the name it
 * is found by; LoseName changes it while the name in the room's state stays.
 */
#include "engine/online/server/RoomServer.h"

#include "engine/base/Guid.h"
#include "engine/online/WhyAlone.h"

#include <algorithm>
#include <utility>

namespace engine::online {

using namespace std::chrono_literals;

namespace {

constexpr Time FailedSearchLife = 5s; // a Create within it still looks for such a room
// Less than the time between two looks for company, or two who can't reach each other would never get any.
constexpr Time LongestWayToFriends = 15s;
constexpr Time LongestReunion = 1min; // of those whom one loss has parted
// With at most PlayersPerServer players, at least half of so many rooms are empty, so Open finds
// one to close.
constexpr std::size_t MostRooms = 2 * limits::PlayersPerServer;

// For somebody who is alone in a room of that name.
bool HasCompanyFor(const std::string& roomOfLoner, const Room& room) {
    // Of two loners only one may move, or they would swap rooms and be alone again. With rooms "a"
    // and "b", the one in "b" is sent to "a", never the other way round.
    int players = room.ActivePlayers();
    return players > 1 || (players == 1 && room.name < roomOfLoner);
}

} // namespace

void RoomServer::UseDirectory(Directory& given) {
    directory = &given;
    directory->SetHasSpace(!IsFull());
}

// A failed search serves only the very next join. Coming back with a join after a Redirect means
// that the other server didn't take him, so the directory is told, and the next question names
// that server as missed.
bool RoomServer::Join(Guest& guest, Request request, WireReader& in, Time now) {
    std::optional<RoomSearch> failed = std::exchange(guest.failedSearch, {});
    std::optional<Endpoint> missed = std::exchange(guest.sentTo, {});
    if (missed) {
        ++moves.failed;
        directory->NoteMove(*missed, false, now);
    }
    guest.wish.reset();
    // Who has not read his last rooms gets no further one.
    if (!guest.joins.TakeOne(now) || guest.behindSince) return relay.Drop(DropReason::TooOften);
    guest.wish = JoinWish::Read(request, in);
    if (!guest.wish) return false;
    guest.wish->missed = missed;
    // Two who found nothing in the same moment would otherwise each sit in a room of their own.
    if (request == Request::Create && failed && now - failed->since <= FailedSearchLife)
        guest.wish->search = std::move(failed);
    // A seat has become free since he came, so from now on he counts as a player. The two changes
    // belong together, since IsFull subtracts the passers.
    if (guest.passingSince && !IsFull()) {
        guest.passingSince.reset();
        --passers;
    }
    if (!directory || !AskOthers(guest, now)) Settle(guest, !directory, now);
    return true;
}

// False if this server alone decides.
bool RoomServer::AskOthers(Guest& guest, Time now) {
    using enum Directory::Question::Kind;
    // One who only passes can't be seated here, so his questions never claim a name, and a fitting
    // room on this server doesn't stop him from asking. A named room that is here and held by this
    // server needs no question.
    const JoinWish& wish = *guest.wish;
    RoomKey key{*guest.realm, wish.name};
    bool isPassing = guest.passingSince.has_value();
    if (wish.IsByName()) {
        if (Named(key, now) && directory->Holds(key, now)) return false;
        bool mayOpen = wish.MayCreate() && !isPassing;
        Ask(guest, {!mayOpen ? Name : wish.request == Request::Reopen ? Heir : NameOrClaim, key}, now);
    } else if (wish.request == Request::JoinRandom) {
        if (!isPassing && Fullest(key.first, *wish.search, now)) return false;
        Ask(guest, {Seat, key, wish.search}, now);
    } else {
        if (!isPassing) return false;
        Ask(guest, {Space}, now);
    }
    return true;
}

// The ticket is in the wish before the question goes out, so an answer would find him even if it
// came from within the call. A new ticket replaces the old one, whose answer then finds nobody.
void RoomServer::Ask(Guest& guest, Directory::Question question, Time now) {
    guest.wish->ticket = ++lastTicket;
    // Keeps TakeAnswer from asking for space a second time.
    guest.wish->seeksSpace = question.kind == Directory::Question::Kind::Space;
    question.missed = guest.wish->missed;
    directory->Ask(lastTicket, std::move(question), now);
}

// A guest in a room can only be waiting for news of company. A passer for whom nothing was found
// is asked about once more, now for any server with space; if that fails too, Settle throws him
// out. isOurs tells whether this server may open a room under the name he wants.
void RoomServer::TakeAnswer(Ticket ticket, const Directory::Answer& answer, Time now) {
    auto guest = std::ranges::find_if(
        guests, [ticket](const Guest& each) { return each.wish && each.wish->ticket == ticket; });
    if (guest == guests.end()) return;
    if (guest->room) return TakeCompany(*guest, answer.elsewhere.has_value(), now);
    if (const std::optional<Endpoint>& server = answer.elsewhere) {
        guest->wish.reset();
        guest->sentTo = server;
        guest->sentSince = now;
        ++moves.sent;
        guest->outbox.AddMessage(
            relay.Compose(Notice::Redirect, 0, server->HostText(), std::int32_t(server->port)));
    } else if (guest->passingSince && !guest->wish->seeksSpace) {
        Ask(*guest, {Directory::Question::Kind::Space}, now);
    } else {
        Settle(*guest, answer.isOurs, now);
    }
}

// Friends who were parted come first.
bool RoomServer::SeekCompany(Guest& guest, Time now) {
    // Shares its allowance with the joins.
    if (!guest.joins.TakeOne(now)) return relay.Drop(DropReason::TooOften);
    const Room& room = guest.room->State();
    if (!room.visible) return true;
    if (!directory) return SeekSeat(guest, now), true;
    RoomKey key{*guest.realm, room.name};
    // False where LoseName has taken the name away, since the state still tells the old one. Then
    // a room that holds the name here and has a seat is where his friends are, and no other server
    // need be asked.
    bool hasName = Named(key, now) == guest.room;
    RoomWeight weight = hasName ? guest.room->Weight() : LightestRoom;
    if (!hasName && WeightOf(key, now) >= weight) return LeadToFriends(guest, now), true;
    guest.wish = JoinWish{Request::SeekCompany};
    Ask(guest, {.kind = Directory::Question::Kind::Twin, .room = std::move(key), .weight = weight}, now);
    return true;
}

void RoomServer::SeekSeat(Guest& guest, Time now) {
    const ServedRoom& room = *guest.room;
    // Kept seats count as players too: he isn't alone while somebody may come back.
    if (room.State().players.size() > 1) return;
    RoomSearch search{.lobby = room.Lobby(), .avoided = room.State().name, .isForCompany = true};
    guest.wish = JoinWish{Request::SeekCompany, search};
    if (!directory || Fullest(*guest.realm, search, now))
        TakeCompany(guest, Fullest(*guest.realm, search, now), now);
    else
        Ask(guest, {Directory::Question::Kind::Seat, {*guest.realm, ""}, search}, now);
}

// A wish without a search was about a twin, a room of the same name. If there is none, he goes on
// to look for strangers, which sets a new wish. Strangers are not offered while the room still
// expects friends.
void RoomServer::TakeCompany(Guest& guest, bool isThere, Time now) {
    bool isTwin = !std::exchange(guest.wish, {})->search;
    if (isTwin)
        isThere ? LeadToFriends(guest, now) : SeekSeat(guest, now);
    else if (isThere && !guest.room->ExpectsFriends(now))
        guest.outbox.AddMessage(relay.Compose(Notice::Company, 0));
}

RoomWeight RoomServer::WeightOf(const RoomKey& key, Time now) {
    ServedRoom* room = IsFull() ? nullptr : Named(key, now);
    return room && room->TakesNewcomers() ? room->Weight() : RoomWeight();
}

void RoomServer::ExpectFriends(const RoomKey& key, Time now) {
    if (ServedRoom* room = Named(key, now)) room->ExpectFriends(now + LongestWayToFriends);
}

// He asks for his room again, so its name must not lead here any more. Those who stay follow when they are
// free.
void RoomServer::LeadToFriends(Guest& guest, Time now) {
    RoomKey key{*guest.realm, guest.room->State().name};
    if (Named(key, now) == guest.room)
        LoseName(key);
    else
        ExpectFriends(key, now);
    guest.outbox.AddMessage(relay.Compose(Notice::Friends, 0));
}

// Answers his wish with what this server has.
void RoomServer::Settle(Guest& guest, bool mayTakeName, Time now) {
    // Whoever still passes when it comes to settling has found no server with space.
    if (guest.passingSince) return ThrowOut(guest, now, Cause::MaxCcuReached);
    JoinWish wish = std::move(*guest.wish);
    guest.wish.reset();
    ServedRoom* room = Choose(guest, wish, mayTakeName, now);
    if (!room) {
        guest.failedSearch = std::move(wish.search);
        if (guest.failedSearch) guest.failedSearch->since = now;
        return guest.outbox.AddMessage(relay.Compose(Notice::JoinFailed, 0));
    }
    // The same key is already in the room over another link. That one is marked as replaced before
    // he is thrown out, or a room that keeps no seats would give his up, and Admit would make him
    // a new player instead of the old one.
    if (Guest* former = room->GuestWith(guest.key)) {
        former->isReplaced = true;
        ThrowOut(*former, now, Cause::PlaysElsewhere);
    }
    if (wish.request == Request::Reopen) room->ExpectFriends(now + LongestReunion);
    room->Admit(guest);
    UpdateListing(*guest.realm, *room, now);
}

// Without a name he gets a found room, or a new one under a fresh Guid unless he only wanted to
// join. With a name, one who may not create needs HasSeatFor; one who may can also come as a
// newcomer. A room that exists but won't have him is never replaced by a second one of that name.
ServedRoom* RoomServer::Choose(const Guest& guest, JoinWish& wish, bool mayTakeName, Time now) {
    const Realm& realm = *guest.realm;
    if (!wish.IsByName()) {
        ServedRoom* found = wish.search ? Fullest(realm, *wish.search, now) : nullptr;
        if (found || wish.request == Request::JoinRandom) return found;
        if (std::string reason = WhyAlone(realm); !reason.empty())
            wish.options.properties[WhyAloneKey] = Value(std::move(reason));
        return Open(guest, {realm, NewGuid().Text()}, std::move(wish.options), false, now);
    }
    RoomKey key{realm, wish.name};
    if (ServedRoom* room = Named(key, now))
        return room->HasSeatFor(guest.key) || (wish.MayCreate() && room->TakesNewcomers()) ? room : nullptr;
    bool isClaimed = wish.request == Request::JoinOrCreate;
    return wish.MayCreate() && mayTakeName
               ? Open(guest, std::move(key), std::move(wish.options), isClaimed, now)
               : nullptr;
}

// Rooms compare by the first and last part of the realm; the middle one is the version. Players of
// the same realm elsewhere, or in a room here that takes nobody, give "full", which goes before
// "version". Rooms without active players don't count.
std::string RoomServer::WhyAlone(const Realm& realm) const {
    if (directory && directory->PlayersElsewhere(realm) > 0) return "full";
    bool isOtherVersion = directory && directory->PlayersElsewhere({realm[0], "", realm[2]}) > 0;
    for (const auto& [key, room] : rooms) {
        const Realm& theirs = key.first;
        if (theirs[0] != realm[0] || theirs[2] != realm[2] || room->State().ActivePlayers() == 0) continue;
        if (theirs == realm && !room->TakesNewcomers()) return "full";
        isOtherVersion |= theirs != realm;
    }
    return isOtherVersion ? "version" : "";
}

// With 3 players here in the same version, 2 here in another and 5 elsewhere, the answer is 10.
std::int32_t RoomServer::CountPlayers(const Realm& realm) const {
    std::int32_t count = directory ? directory->PlayersElsewhere({realm[0], "", realm[2]}) : 0;
    for (const auto& [theirs, players] : Players())
        if (theirs[0] == realm[0] && theirs[2] == realm[2]) count += players;
    return count;
}

// Guests outside rooms are not counted. A realm with nothing but empty rooms still gets an entry,
// of 0.
std::map<Realm, int> RoomServer::Players() const {
    std::map<Realm, int> players;
    for (const auto& [key, room] : rooms) players[key.first] += room->State().ActivePlayers();
    return players;
}

// An ended room stays in the map until its turn comes, but nobody may find it any more.
ServedRoom* RoomServer::Named(const RoomKey& key, Time now) {
    auto found = rooms.find(key);
    return found == rooms.end() || found->second->HasEnded(now) ? nullptr : found->second.get();
}

// The map is sorted by realm and then by name, so the rooms of a realm lie together, from the
// empty name on. With rooms of 2, 5 and 5 players the first with 5 wins. The cheap comparison of
// sizes goes first and spares most of the matching.
ServedRoom* RoomServer::Fullest(const Realm& realm, const RoomSearch& search, Time now) {
    ServedRoom* fullest = nullptr;
    for (auto next = rooms.lower_bound({realm, {}}); next != rooms.end() && next->first.first == realm;
         ++next) {
        ServedRoom& room = *next->second;
        if (fullest && room.State().players.size() <= fullest->State().players.size()) continue;
        if (search.isForCompany && !HasCompanyFor(search.avoided, room.State())) continue;
        if (room.State().name != search.avoided && !room.HasEnded(now) && room.Matches(search))
            fullest = &room;
    }
    return fullest;
}

bool RoomServer::HasSeat(const Realm& realm, const RoomSearch& search, Time now) {
    return !IsFull() && Fullest(realm, search, now);
}

// Of the rooms that he, or his household, has opened, the one that has been empty longest goes for a new one.
// False if he holds enough.
bool RoomServer::MakeWay(const Guest& guest) {
    auto isEnough = [&](int most, auto isHis) {
        int count = 0;
        auto oldest = rooms.end();
        for (auto room = rooms.begin(); room != rooms.end(); ++room) {
            if (!isHis(room->second->maker)) continue;
            ++count;
            std::optional<Time> end = room->second->End();
            // End decides: a room that emptied at second 3 and lasts 2 more goes before one that
            // emptied at 0 and lasts 10. Only rooms with an End get here, so the one in oldest can
            // be dereferenced.
            if (end && (oldest == rooms.end() || *end < *oldest->second->End())) oldest = room;
        }
        if (count < most) return false;
        if (oldest == rooms.end()) return true;
        Close(oldest);
        return false;
    };
    using Maker = ServedRoom::Maker;
    // The count by household is left out for loopback, which is also what Admit assumes when it is
    // given none.
    return !isEnough(limits::RoomsPerKey, [&](const Maker& maker) { return maker.key == guest.key; }) &&
           (guest.household.IsLoopback() || !isEnough(limits::RoomsPerAddress, [&](const Maker& maker) {
                return maker.household == guest.household;
            }));
}

// Null if he holds enough rooms.
ServedRoom* RoomServer::Open(const Guest& guest, RoomKey key, RoomOptions options, bool isClaimed, Time now) {
    // MakeWay goes first, since a room that it closes gives its properties back to the sum
    // compared here.
    if (!MakeWay(guest) || relay.propertySize + PropertySize(options.properties) > limits::AllProperties)
        return nullptr;
    // Empty rooms last as long as their makers like, so the one that asks for most has to make way.
    if (rooms.size() >= MostRooms && !rooms.contains(key)) {
        // A room in use has no End, and an empty optional is less than any time. So the largest is
        // without one only if no room is empty, and then none is closed.
        auto last = std::ranges::max_element(rooms, {}, [](const auto& room) { return room.second->End(); });
        if (last->second->End()) Close(last);
    }
    std::unique_ptr<ServedRoom>& room = rooms[key];
    if (room) List(key.first, *room, false); // it has just ended, and hands its name on
    // Deals the rooms out evenly over the round: the first gets turn 1, then 2, 3, 0 and 1 again.
    turnOfNewestRoom = (turnOfNewestRoom + 1) % TurnsPerRound;
    room = std::make_unique<ServedRoom>(relay, key.second, ServedRoom::Maker{guest.key, guest.household},
                                        std::move(options), turnOfNewestRoom, now);
    if (directory) directory->AddRoom(key, isClaimed);
    return room.get();
}

// The listing is taken back while the room still exists. No guest may be in it, since he would
// keep a pointer to it; so callers throw them out first or pick rooms without a master.
RoomServer::Rooms::iterator RoomServer::Close(Rooms::iterator room) {
    List(room->first.first, *room->second, false);
    if (directory) directory->RemoveRoom(room->first);
    return rooms.erase(room);
}

// Nobody has waited for a server that hung for so long, and others may have opened its rooms anew.
void RoomServer::GiveUpRooms(Time now) {
    for (Guest& guest : guests)
        if (guest.room) ThrowOut(guest, now);
    for (auto next = rooms.begin(); next != rooms.end();) next = Close(next);
}

// Moves the map's node to a new key. The room itself stays where it is, so the pointers of its
// guests hold. Needs a directory.
void RoomServer::LoseName(const RoomKey& key) {
    auto room = rooms.extract(key);
    if (!room) return;
    directory->RemoveRoom(room.key());
    room.key().second = NewGuid().Text();
    rooms.insert(std::move(room));
}

void RoomServer::UpdateListing(const Realm& realm, ServedRoom& room, Time now) {
    List(realm, room, !IsFull() && !room.HasEnded(now) && room.State().visible && room.TakesNewcomers());
}

void RoomServer::List(const Realm& realm, ServedRoom& room, bool hasSeat) {
    // Counts only a change, so a room adds 1 once and takes it back once, however often its
    // listing is updated.
    if (directory && std::exchange(room.isListed, hasSeat) != hasSeat)
        directory->CountOpenRoom(realm, room.Lobby(), hasSeat ? 1 : -1);
}

} // namespace engine::online
