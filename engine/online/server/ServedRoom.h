#pragma once

#include "engine/online/server/Relay.h"

#include <algorithm>
#include <set>

namespace engine::online {

// One room on the server: gives seats, checks what its players send, and passes it on in one order.
class ServedRoom {
public:
    struct Maker {
        PublicKey key;
        Endpoint household;
    };

    ServedRoom(Relay&, std::string name, const Maker&, RoomOptions, int turn, Time now);
    ~ServedRoom();
    ServedRoom(const ServedRoom&) = delete;

    const Maker maker;

    const Room& State() const { return state; }
    int Turn() const { return turn; }

    const std::string& Lobby() const { return state.options.lobby; }
    bool isListed = false; // the directory counts it among those of its lobby that have a free seat

    bool TakesNewcomers() const;
    bool Matches(const RoomSearch&) const;
    RoomWeight Weight() const;
    // Friends may come until then, so nobody is to be led from here to strangers.
    void ExpectFriends(Time until) { friendsComeUntil = std::max(friendsComeUntil, until); }
    bool ExpectsFriends(Time now) const { return now < friendsComeUntil; }
    bool HasSeatFor(const PublicKey& key) const { return ActorOf(key) != 0; }
    // Who sits there now, if anybody.
    Guest* GuestWith(const PublicKey&) const;

    // To the seat that is kept for his key, or else to a new one.
    void Admit(Guest&);
    void Release(Guest&, bool keepSeat, Time now);
    // Gives up the seats whose time is over, and takes the room from a master who owes an answer for too
    // long.
    void Expire(Time now);
    // Somebody here can't keep up with what the others say.
    bool IsCrowded() const { return isCrowded; }
    // None while somebody is active.
    std::optional<Time> End() const;
    bool HasEnded(Time now) const { return End().value_or(Time::max()) <= now; }

    // Each is dropped and counted unless the sender has the right. Encoded are the fields behind the target.
    bool TakeWrite(Guest&, const Write&);
    bool TakeMaster(Guest&, Actor);
    bool TakeCall(Guest&, Actor target, const std::string& name, const Values&, ByteView encoded, Time now);
    bool TakeEvent(Guest&, Actor target, std::uint8_t code, const Value&, ByteView encoded, Time now);
    bool TakeSnapshot(Guest&, std::uint64_t tick, ViewId, Group, ByteView values, Time now);

private:
    struct Seat {
        PublicKey key;
        Guest* guest = nullptr; // null while it is only kept
        Time keptUntil{};
        std::uint64_t arrival = 0; // the lowest has been active longest
        std::size_t propertySize = 0;
        bool wasSilent = false; // as master
    };
    struct Wait {
        Time since;
        bool isSecond = false; // the last master did not answer him either
    };
    struct ViewTraffic {
        Allowance snapshots{15, 5};
        std::uint64_t arrival = 0; // of him who sent the newest snapshot, whose tick follows
        std::uint64_t tick = 0;
        Actor grantee = 0; // may take the view once
        Actor maker = 0;
        bool hasObject = false; // the others were told what it is
    };

    Actor ActorOf(const PublicKey&) const;
    void Announce(Actor, Presence);
    void GiveUpSeat(Actor);
    Actor LongestActive() const;
    void ReplaceSilentMaster(Time now);
    void NoteAnswer(const Guest&, Actor target, const std::string& call, const Rights::Rule&, Time now);

    bool MayWrite(Actor, const Write&) const;
    int OwnViewsOf(Actor) const;
    int SceneViewsOf(Actor) const;
    bool BookProperty(Actor writer, const Write&);
    bool Passes(Guest&, const Rights::Rule*, std::span<const Value>, Time now);
    void Send(ByteView message, Actor target = 0, Actor except = 0);

    Relay& relay;
    Room state;
    int turn;
    std::map<Actor, Seat> seats;
    std::map<ViewId, ViewTraffic> views;
    std::map<Actor, Wait> waiting; // for an answer of the master
    bool isCrowded = false;
    Actor lastActor = 0;
    std::uint64_t arrivals = 0;
    Time emptySince;
    Time friendsComeUntil{};

    std::size_t propertySize;
    std::size_t propertySizeOfNonMasters = 0;
    std::set<std::string> keysOfNonMasters;
};

} // namespace engine::online
