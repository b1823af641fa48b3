/*
 * Gets the client from the lobby into a room: by name, at random, or by the queries of a custom
 * setup. The Seek methods store what is wanted and must come before OnInLobby, which picks the
 * join by the connection mode; the handlers after it react to the outcome, for instance by
 * creating a room when a random join fails. A shared `deadline`, checked by Update, ends a match
 * that takes too long or moves a custom search on to its next query.
 */
#include "framework/networking/connection/RoomFinder.h"

#include "engine/device/Preferences.h"
#include "framework/core/logging/Log.h"
#include "framework/networking/connection/VeltranConnection.h"

namespace Nembrio::Networking::VeltranCore {

using namespace engine;

namespace {

constexpr std::string_view VeltranLastRoomKey = "#VeltranLastRoom";
constexpr int EmptyRoomLife = 10'000; // ms, of rooms that keep seats

bool IsMode(ConnectionMode mode) {
    return connectionMode() == mode;
}

} // namespace

void RoomFinder::SeekRoom(std::string name) {
    roomName = std::move(name);
}

void RoomFinder::SeekMatch(std::string name) {
    roomName = std::move(name);
    // Runs from this call, so the time until the lobby counts too; a custom match gets its
    // deadline only in OnJoined.
    deadline = Clock::UnscaledTime() + matchmakingTimeout;
}

void RoomFinder::SeekCustomMatch(MatchmakingSetup wanted) {
    setup = std::move(wanted);
}

void RoomFinder::OnInLobby() {
    switch (connectionMode()) {
    case ConnectionMode::Veltran: return roomName.empty() ? JoinLastOrAny() : JoinNamed("SELECTED_ROOM");
    case ConnectionMode::Matchmaking: return JoinNamed("MATCHMAKING");
    case ConnectionMode::CustomMatchmaking:
        return connection.Client().JoinRandom(
            setup->bucket,
            {.query = setup->queries()[currentQuery].queryRaw(), .capacity = defaultMaxPlayers});
    }
}

void RoomFinder::JoinLastOrAny() {
    online::RoomClient& client = connection.Client();
    std::string last = preferences.GetText(VeltranLastRoomKey);
    // Rejoining needs reserved seats, a connection that is not offline and a stored name;
    // otherwise a random room is sought, with `avoidedRoom` passed as the one to avoid.
    isRejoining = slotReservationTimeInSeconds > 0 && !client.IsOffline() && !last.empty();
    isRejoining ? client.Rejoin(last) : client.JoinRandom("", {.avoided = avoidedRoom});
}

void RoomFinder::JoinNamed(const char* lobby) {
    connection.Client().JoinOrCreate(roomName,
                                     {.lobby = lobby, .visible = false, .capacity = defaultMaxPlayers});
}

void RoomFinder::OnRandomJoinFailed() {
    if (setup) return CreateCustomRoom();
    online::RoomOptions options = {.capacity = defaultMaxPlayers};
    if (slotReservationTimeInSeconds > 0) {
        options.emptyRoomLife = EmptyRoomLife;
        // Seconds become milliseconds: 30 gives 30000.
        options.seatTime = slotReservationTimeInSeconds * 1000;
    }
    connection.Client().Create(options);
}

void RoomFinder::CreateCustomRoom() {
    Log::Info(setup->queries()[currentQuery].queryRaw());
    online::RoomOptions options = {.lobby = setup->bucket, .capacity = defaultMaxPlayers};
    for (const auto& [id, parameter] : setup->parameters()) {
        options.properties[NameOf(id)] =
            parameter.type == ParameterKind::Int ? Value(parameter.intValue) : Value(parameter.stringValue);
        options.filterKeys.push_back(NameOf(id));
    }
    connection.Client().Create(options);
}

void RoomFinder::OnJoinFailed() {
    // Cleared before the retry below, so that JoinLastOrAny turns to a random room instead of
    // trying the lost one again.
    preferences.SetText(VeltranLastRoomKey, "");
    if (IsMode(ConnectionMode::Matchmaking)) return Disconnect("Failed to join Room during matchmaking");
    if (enableDisconnectForOnVeltranJoinRoomFailed) return Disconnect("OnVeltranJoinRoomFailed");
    if (isRejoining) JoinLastOrAny();
}

void RoomFinder::OnCreateFailed() {
    if (IsMode(ConnectionMode::Matchmaking)) Disconnect("Failed to create Room during matchmaking");
}

void RoomFinder::OnJoined() {
    const online::RoomClient& client = connection.Client();
    if (!client.IsOffline()) {
        preferences.SetText(VeltranLastRoomKey, client.Current()->name);
        (void)preferences.Flush(); // it is needed after a crash
    }
    // Set before OnPlayerJoined, which clears it if the room is now full; the other way round, a
    // complete match would still time out.
    if (setup) deadline = Clock::UnscaledTime() + setup->queries()[currentQuery].TTL;
    OnPlayerJoined();
}

void RoomFinder::OnPlayerJoined() {
    if (!IsMode(ConnectionMode::Veltran) && connection.players().size() == defaultMaxPlayers)
        MatchmakingReady();
}

void RoomFinder::OnPlayerLeft() {
    if (IsMode(ConnectionMode::Matchmaking)) Disconnect("Player disconected during matchmaking");
}

void RoomFinder::MatchmakingReady() {
    deadline.reset();
    connection.matchmakingReady.Raise();
}

void RoomFinder::Update() {
    if (!deadline || Clock::UnscaledTime() <= *deadline) return;
    // Cleared first, so that one deadline acts once; a custom match gets a new one on its next
    // join.
    deadline.reset();
    setup ? EndQuery() : Disconnect("Matchmaking timeout");
}

void RoomFinder::EndQuery() {
    Log::InfoFormat("Finished querry: {0}", currentQuery);
    if (currentQuery + 1 == setup->queries().size()) {
        Log::InfoFormat("Last querry finished: {0}", currentQuery);
        return Disconnect();
    }
    // The step to the next query sits inside this log call and must be kept if the logging goes.
    // With three queries, 0 becomes 1, then 2, and after that the check above disconnects. The
    // next OnInLobby searches with the new query.
    Log::InfoFormat("Begin querry: {0}", ++currentQuery);
    connection.LeaveRoom();
}

} // namespace Nembrio::Networking::VeltranCore
