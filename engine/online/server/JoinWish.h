#pragma once

#include "engine/online/link/Endpoint.h"
#include "engine/online/server/LobbyFilter.h"
#include "engine/online/wire/WireReader.h"

namespace engine::online {

// Application, version and region: those who can meet.
using Realm = std::array<std::string, 3>;
// A realm, and the name of a room in it.
using RoomKey = std::pair<Realm, std::string>;
// Friends who were parted have several rooms of one name, and leave the lighter for the heavier. What counts
// is whether somebody there can't leave, then how many play.
using RoomWeight = std::pair<bool, std::int32_t>;
constexpr RoomWeight LightestRoom{false, 1}; // of those in which somebody plays
// Ties an answer of the directory to its question.
using Ticket = std::uint64_t;

// What a random join looks for.
struct RoomSearch {
    // From the last fields of a message: lobby, query, capacity, avoided room. None unless they are sound.
    static std::optional<RoomSearch> Read(WireReader&);

    std::string lobby = {};
    std::string query = {};
    LobbyFilter filter = {}; // of the query
    int capacity = 0;
    std::string avoided = {};
    Time since{}; // when it has failed
    // Where others play. Of two who are each alone only one finds the other, so that they don't change
    // places.
    bool isForCompany = false;
};

// One of the requests for a room.
struct JoinWish {
    // None unless its fields are sound.
    static std::optional<JoinWish> Read(Request, WireReader&);

    bool IsByName() const { return request >= Request::JoinOrCreate && request <= Request::Reopen; }
    bool MayCreate() const { return request == Request::JoinOrCreate || request == Request::Reopen; }

    Request request;
    std::optional<RoomSearch> search = {};
    std::string name = {};
    RoomOptions options = {};

    Ticket ticket = 0;
    bool seeksSpace = false;             // any server that is not full will do
    std::optional<Endpoint> missed = {}; // where he has just been sent in vain
};

} // namespace engine::online
