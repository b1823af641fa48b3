#pragma once

#include "engine/online/link/Endpoint.h"
#include "engine/online/server/JoinWish.h"

namespace engine::online {

class RoomServer;

// What a RoomServer knows of the others that act as one with it. All is called on its thread, and nothing may
// block.
class Directory {
public:
    struct Question {
        enum class Kind {
            Seat,        // who has a room that fits the search?
            Name,        // who has the room of this name?
            NameOrClaim, // the same, and if nobody has, may we have the name?
            Heir,        // who opens this lost room anew?
            Space,       // who can take a new room?
            Twin,        // who else has a room of this name that is not lighter, and has a free seat?
        };

        Kind kind;
        RoomKey room = {}; // for a seat only its realm counts
        std::optional<RoomSearch> search = {};
        std::optional<Endpoint> missed = {}; // where he has just been sent in vain
        RoomWeight weight = {};              // of the room that looks for its twin
    };
    struct Answer {
        std::optional<Endpoint> elsewhere = {};
        bool isOurs = false; // the name, if the room is added at once
    };

    virtual ~Directory() = default;

    // Each question gets an answer in a later Advance, also when nobody can be reached.
    virtual void Ask(Ticket, Question, Time now) = 0;
    // The only call in which it calls the server.
    virtual void Advance(RoomServer&, Time now) = 0;

    // A name that the server has chosen is not claimed.
    virtual void AddRoom(const RoomKey&, bool isClaimed) = 0;
    virtual void RemoveRoom(const RoomKey&) = 0;
    // Whether no other server can have taken the name of this room.
    virtual bool Holds(const RoomKey&, Time now) const = 0;

    // One room more, or one fewer, has a free seat in this lobby.
    virtual void CountOpenRoom(const Realm&, const std::string& lobby, int change) = 0;
    virtual void SetHasSpace(bool) = 0;
    // Who play on the other servers; an empty version stands for all.
    virtual int PlayersElsewhere(const Realm&) const = 0;
    // What became of a player who was sent there.
    virtual void NoteMove(const Endpoint&, bool hasArrived, Time now) = 0;
};

} // namespace engine::online
