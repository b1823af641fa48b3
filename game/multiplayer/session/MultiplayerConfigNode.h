#pragma once

#include "framework/core/config/ConfigNode.h"

namespace Lotmark::Multiplayer {

// How the game finds its room and behaves in it: content/Core/config/multiplayer.json.
class MultiplayerConfigNode final : public Nembrio::Config::ConfigNode {
    DESCRIBED(MultiplayerConfigNode)

public:
    static constexpr const char* configKey = "lotmark_multiplayer";

    // Only games that agree in these three meet. None of them is a secret.
    std::string veltranAppID = "3b1e7f02-a5c9-4d18-8e6b-0f27c9a14e53";
    std::string veltranUniqueAppName = "BrimHolt";
    std::string version = "1.0";
    bool useMatchmaking = false; // and in the class of their machines

    int defaultMaxPlayers = 16;
    float syncObjectTimeout = 20;                    // seconds
    float precisionForQuaternionSynchronization = 1; // degrees
    int fetchServerTimeInterval = 0;                 // seconds; 0 stands for 600
    int slotReservationTime = 0;                     // seconds
    bool closeConnectionOnApplicationPause = false;
    bool autoConnect = false;
    std::vector<std::string> autoConnectOnStates;
    bool allowConnectAfterGameStart = false;
    bool autoSyncAfterStart = false;
    bool autoStartGame = false;

    // Keys of the players' properties.
    std::string playerNameKey = "#Name";
    std::string playerVehicleKey = "#Vehicle";
    std::string playerMissionVehicleKey = "#MissionVehicle";
    std::string playerMedalKey = "#Medal";
    std::string playerLevelKey = "#PlayerLevel";
    std::string viewGroupKey = "#ViewGroup";
    std::string playerIsRewindingKey = "#IsRewinding";

    bool useCustomInstantiate = false;   // the player's car is a networked object
    std::string alternateTemplateSuffix; // of the template from which the others make it
    std::string trailerPath;             // of networked trailers, without their index
    std::string moveObjectsToScene;      // networked cars and people go there
    bool simulatePlayerPhysics = false;
    bool enableTraffic = false;
    bool onlyMasterControlTraffic = false;
    bool enableNavMeshPedestrians = false;

    // A configuration may set these; nothing depends on them.
    bool connectToBestVeltranServer = false; // the first server to answer is always taken
    bool separateRoomInReview = false;
    std::string veltranAppIDKey = "veltran_app_id";
    std::string playerStartedKey = "#Started";
    std::string playerStartTimeKey = "#StartTime";
    std::string playerMilestoneLevelPropertyKey = "MilestonesCurrentMilestone";
    std::string playerChosenMedalPropertyKey = "PlayerChosenMedal";
    std::string levelGroupKey = "#LevelGroup";
    std::string sceneryNameKey = "#SceneryName";
    std::string levelLoadedKey = "#LevelLoaded";
    std::string gameStartedKey = "#GameStarted";
    std::string gameScenePrefix = "game_";

    std::string Key() const override { return configKey; }
};

} // namespace Lotmark::Multiplayer
