#pragma once

#include "framework/networking/matchmaking/MatchmakingSetup.h"

namespace Nembrio::Networking::VeltranCore {

class VeltranConnection;

// Takes a connection from the lobby into a room, in the way of its mode.
class RoomFinder {
public:
    explicit RoomFinder(VeltranConnection& connection) : connection(connection) {}

    void SeekRoom(std::string name); // without a name the last one, or any
    void SeekMatch(std::string roomName);
    void SeekCustomMatch(MatchmakingSetup setup);

    void OnInLobby();
    void OnRandomJoinFailed();
    void OnJoinFailed();
    void OnCreateFailed();
    void OnJoined();
    void OnPlayerJoined();
    void OnPlayerLeft();
    void Update(); // the time limits of matchmaking

    void MatchmakingReady();

private:
    void JoinLastOrAny();
    void JoinNamed(const char* lobby);
    void CreateCustomRoom();
    void EndQuery();

    VeltranConnection& connection;
    std::string roomName;
    bool isRejoining = false;

    std::optional<double> deadline; // unscaled time at which the match, or the running query, is given up
    std::optional<MatchmakingSetup> setup;
    std::size_t currentQuery = 0;
};

} // namespace Nembrio::Networking::VeltranCore
