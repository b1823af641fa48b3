/*
 * Lists the fields of the multiplayer configuration by name, so that a configuration can replace
 * the defaults given in the header.
 */
#include "game/multiplayer/session/MultiplayerConfigNode.h"

namespace Lotmark::Multiplayer {

DESCRIBE(MultiplayerConfigNode) {
    c.Base<Nembrio::Config::ConfigNode>();
    c.FIELD(veltranAppID).FIELD(veltranUniqueAppName).FIELD(version);
    // The syncObjectTimeout also times the steps of connecting: with 20, ConnectionObserver allows
    // 10.5 seconds in a room, 20.5 for the sync and 40.5 for the way there. The module cuts
    // defaultMaxPlayers to 0 to 255 when it takes it over.
    c.FIELD(useMatchmaking).FIELD(defaultMaxPlayers).FIELD(syncObjectTimeout);
    c.FIELD(precisionForQuaternionSynchronization).FIELD(fetchServerTimeInterval).FIELD(slotReservationTime);
    c.FIELD(closeConnectionOnApplicationPause).FIELD(autoConnect).FIELD(autoConnectOnStates);
    c.FIELD(allowConnectAfterGameStart).FIELD(autoSyncAfterStart).FIELD(autoStartGame);
    c.FIELD(playerNameKey).FIELD(playerVehicleKey).FIELD(playerMissionVehicleKey);
    c.FIELD(playerMedalKey).FIELD(playerLevelKey).FIELD(viewGroupKey);
    c.FIELD(playerIsRewindingKey).FIELD(useCustomInstantiate).FIELD(alternateTemplateSuffix);
    c.FIELD(trailerPath).FIELD(moveObjectsToScene).FIELD(simulatePlayerPhysics);
    c.FIELD(enableTraffic).FIELD(onlyMasterControlTraffic).FIELD(enableNavMeshPedestrians);
    c.FIELD(connectToBestVeltranServer).FIELD(separateRoomInReview).FIELD(veltranAppIDKey);
    c.FIELD(playerStartedKey).FIELD(playerStartTimeKey).FIELD(playerMilestoneLevelPropertyKey);
    c.FIELD(playerChosenMedalPropertyKey).FIELD(levelGroupKey).FIELD(sceneryNameKey);
    c.FIELD(levelLoadedKey).FIELD(gameStartedKey).FIELD(gameScenePrefix);
}

} // namespace Lotmark::Multiplayer
