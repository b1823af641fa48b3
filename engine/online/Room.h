#pragma once

#include "engine/online/Value.h"

#include <map>

namespace engine::online {

using Actor = std::int32_t;  // a player's id in his room, from 1; 0 stands for the room itself
using ViewId = std::int32_t; // 2 to 999 for the scene's views, actor x 1000 + 1 to 999 for a player's own
using Group = std::uint8_t;  // snapshots are sent and received by group; 0 is always on
using Properties = std::map<std::string, Value, std::less<>>;

constexpr ViewId ViewsPerActor = 1000;
constexpr ViewId FirstSceneView = 2;

constexpr Actor CreatorOf(ViewId view) {
    return view / ViewsPerActor;
}
constexpr bool IsSceneView(ViewId view) {
    return view >= FirstSceneView && view < ViewsPerActor;
}

// What a new room is like.
struct RoomOptions {
    std::string lobby = {};                   // random joins look into one lobby; empty is the default one
    bool visible = true;                      // to random joins
    int capacity = 0;                         // 0: as many as the server allows
    int emptyRoomLife = 0;                    // ms that it lasts with nobody active
    int seatTime = 0;                         // ms that the seat of a lost player is kept
    Properties properties = {};               // those that it starts with
    std::vector<std::string> filterKeys = {}; // the properties that filters see

    bool operator==(const RoomOptions&) const = default;
};

// Which rooms a random join accepts.
struct RoomFilter {
    std::string query = {};   // C0 = 3 AND C1 IN ('a', 'it''s') AND C2 BETWEEN 1 AND 5; empty: all
    int capacity = 0;         // 0: any
    std::string avoided = {}; // the name of a room to which he does not want to go
};

struct RoomPlayer {
    bool active = true; // false while his seat is only kept
    Properties properties;

    bool operator==(const RoomPlayer&) const = default;
};

// What all in a room agree on.
struct Room {
    std::string name;
    int capacity = 0;
    bool open = true;
    bool visible = true;
    Actor master = 0;
    std::map<Actor, RoomPlayer> players; // the inactive too
    Properties properties;
    std::map<ViewId, Actor> owners; // of all views; 0 for a scene view that the master controls
    RoomOptions options;            // of its maker, without the properties

    const RoomPlayer* Player(Actor) const; // null for a stranger
    int ActivePlayers() const;
    // Of a player, or with actor 0 of the room; null for a stranger.
    const Properties* PropertiesOf(Actor) const;
    // None when there is no such property or player.
    const Value& Property(Actor, std::string_view key) const;
    // The owner, or the master where that is 0; 0 for an unknown view.
    Actor ControllerOf(ViewId) const;

    // Those with which another like it is opened.
    RoomOptions OptionsOfHeir() const;

    // None removes. Does nothing for a stranger.
    void SetProperty(Actor, std::string_view key, Value);
    // He goes for good, and the views with his own ids with him. Scene views of his go to owner 0.
    void RemovePlayer(Actor);

    bool operator==(const Room&) const = default;
};

} // namespace engine::online
