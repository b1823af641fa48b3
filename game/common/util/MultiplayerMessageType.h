/*
 * Gives each kind of message in a room a fixed number that fits a signed 16-bit integer. Related
 * kinds stand in blocks with gaps between them, so a new one can take a free number while the
 * others keep theirs. A number must not be used twice, or a receiver could not tell the two kinds
 * apart.
 */
#pragma once

#include <cstdint>

namespace Lotmark::Multiplayer {

// What the games of a room tell each other. content/Online/rights.json says who may send which, with what
// values; a server passes on no other.
enum class MultiplayerMessageType : std::int16_t {
    // Codes of raised events.
    VisibilityReportEvent = 20,
    RequestOwnership = 21,
    RespawnCode = 25,
    ToggleOwnershipCode = 26,
    FetchTimeEvent = 31,

    // Written out because an enumerator without a value takes the one before it plus one: this
    // would be 32, and the names after it would shift if they relied on it too.
    LaunchGameScene = 12303,
    SceneLoaded = 12304,
    StartGame = 12305,
    SynchronizeLights = 12306,
    DestroyNetworkObject = 12307,
    ChangeAnimationID = 12377,
    TrafficCarControlChanged = 12378,
    VisibilityChanged = 12379,
    TestVisibility = 12380,
    VisibilityBatchChanged = 12381,
    TestVisibilityBatch = 12382,
    SendDiagnosticMessage = 12383,
    DiagnosticMessageText = 12384,
    RespawnMessage = 12385,
    ApplicationPausedMessage = 12386,
    PlayerPauseMessage = 12387,
    PlayerHornMessage = 12388,
    CollisionMessage = 12389,
    NetworkingViewActive = 12390,
    NetworkingViewActiveCheck = 12391,
    PlayerSirenMessage = 12392,
    TrafficCarIndicators = 12393,

    AdjustGameMessage = 13111,
    ShaderVariantMessage = 13112,
    MaterialShaderMessage = 13113,

    RegisterMissionMessage = 14001,
    JoinMissionMessage = 14002,
    AcceptJoinMessage = 14003,
    StartMissionMessage = 14004,
    MissionLoadedCounter = 14005,
    BoxesSpawnedMessage = 14006,
    BoxClaimedMessage = 14007,
    SpawnBoxesRequest = 14008,
    BoxesFallen = 14009,
    // 14010 is left out, so the explicit value matters here.
    EmoticonMessage = 14011,
    MissionStartSetCounter = 14106,
    GeneratedMissionsUpdated = 14107,
    GeneratedMissionsPlayersUpdated = 14108,
    UnregisterPlayerFromMission = 14109,
    ChangePlayerSlot = 14110,
    MultiHitMissionFinished = 14111,
    MissionTableClosed = 14112,
    MissionBegins = 14113,

    // The highest block: 15006 is the last number in use, and the type ends at 32767.
    AgentSyncRequest = 15001,
    AgentInitialSync = 15002,
    AgentSpawn = 15003,
    AgentTargetChanged = 15004,
    AgentWaitToTime = 15005,
    AgentDespawn = 15006,
};

} // namespace Lotmark::Multiplayer
