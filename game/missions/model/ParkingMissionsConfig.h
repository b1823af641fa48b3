#pragma once

#include "framework/missions/MissionsConfig.h"
#include "game/common/util/WeightedRandom.h"
#include "game/missions/model/LotmarkMission.h"

namespace Lotmark {

// A node with a list of the game's missions.
class BaseMissionsConfig : public Nembrio::Missions::MissionsBaseConfig {
    DESCRIBED(BaseMissionsConfig)

public:
    std::vector<engine::Ref<LotmarkMission>> missions;

    std::string Key() const override { return "BaseMissionsConfigNode"; }
    std::vector<engine::Ref<Nembrio::Missions::MissionBase>> Missions() const override {
        return {missions.begin(), missions.end()};
    }
};

class SingleplayerMissionsConfig : public BaseMissionsConfig {
    DESCRIBED(SingleplayerMissionsConfig)

public:
    std::string Key() const override { return "SingleplayerMissionsConfigKey"; }
};

class MultiplayerMissionsConfig : public BaseMissionsConfig {
    DESCRIBED(MultiplayerMissionsConfig)

public:
    std::string Key() const override { return "MultiplayerMissionsConfigKey"; }
};

// The main list, with which the catalogue begins.
class ParkingMissionsConfig : public BaseMissionsConfig {
    DESCRIBED(ParkingMissionsConfig)

public:
    static constexpr const char* DefaultKey = "ParkingMissions";
    static constexpr const char* configKey = "ParkingMissionsConfigNode";

    std::string defaultMissionSymbolPath;
    std::string videoVariantKey = "videoForCrate"; // for one more attempt
    MultiplierCurve multiplierCurve;               // of the pay after a video
    int numberOfMissionsBetweenDoubleRewardsForAdd = 0;
    int maxNumberOfDoubleRewardsDaily = 5;

    std::string Key() const override { return configKey; }
    engine::Ref<engine::Sprite> DefaultSymbol() const;
};

// Names one more node of missions.
struct MissionConfigData {
    std::string configType; // a class below BaseMissionsConfig
    std::string configKey;

    std::vector<engine::Ref<LotmarkMission>> GetMissions() const;
};

// The nodes whose missions join the catalogue.
class ActiveMissionsConfigsConfig : public Nembrio::Config::ConfigNode {
    DESCRIBED(ActiveMissionsConfigsConfig)

public:
    static constexpr const char* configKey = "ActiveMissionsConfigsConfig";

    std::vector<MissionConfigData> activeMissionsConfigs;
    bool refreshConfigsKeys = false; // only carried along

    std::string Key() const override { return configKey; }
};

} // namespace Lotmark
