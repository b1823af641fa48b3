/*
 * Lists the fields of the settings for generated missions, where the node for jobs adds its own to
 * the shared ones.
 */
#include "game/missions/generation/MissionGeneratorConfigNode.h"

namespace Lotmark {

DESCRIBE(MissionGeneratorConfigNode) {
    c.Base<Nembrio::Config::ConfigNode>();
    c.FIELD(generatorActive).FIELD(missionTypeDatas).FIELD(preparedMissionTypeDatas);
    c.FIELD(numberOfRandomMissionsBetweenPreparedOnes).FIELD(secondsToComplementMission);
    c.FIELD(minDistanceBetweenTriggers).FIELD(pathToSpawnedMissionTriggerTemplate);
    c.FIELD(pathToMissionCanvasTemplate).FIELD(iconResourcesPath);
}
// The shared node answers 3 to MaxMissionsCount, and this one overrides it with its field
// maxMissionsCount.
DESCRIBE(SingleplayerMissionGeneratorConfigNode) {
    c.Base<MissionGeneratorConfigNode>().FIELD(maxMissionsCount).FIELD(durationTime).FIELD(generateOffline);
}
// Its Key is MultiplayerMissionGeneratorConfigNode, which differs from the name of the class.
DESCRIBE(MissionGenerationDataConfigNode) {
    c.Base<Nembrio::Config::ConfigNode>();
    c.FIELD(OneGeneratedMultiplayerMissionPerNPlayersInLobby);
    c.FIELD(OMaxGeneratedSinglePlayerMissionsAvailable).FIELD(GeneratedMultiplayerMissionGeneratingTime);
    c.FIELD(GeneratedSinglePlayerMissionGeneratingTime);
}

} // namespace Lotmark
