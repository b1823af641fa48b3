#pragma once

#include "engine/base/OrderedMap.h"
#include "framework/core/config/ConfigNode.h"
#include "framework/core/properties/SmartProperty.h"
#include "game/common/config/AppScenario.h"
#include "game/common/config/PhysicalObstacleSettings.h"
#include "game/common/config/SpawnPosition.h"

namespace engine {
class Shader;
}

namespace Lotmark {

// The settings of the game that belong to no feature and to no catalogue.
class MiscConfigNode final : public Nembrio::Config::ConfigNode {
    DESCRIBED(MiscConfigNode)

public:
    static constexpr const char* configKey = "lotmark_MiscConfig";
    static engine::Ref<MiscConfigNode> Config();
    std::string Key() const override { return configKey; }

    static constexpr const char* defaultNodeFileName = "MiscConfig";
    static constexpr float spaceSize = 5;
    static constexpr const char* FirstLevelIdentifier = "level00"; // the open world
    static constexpr const char* GoldCurrencyName = "Gold";
    static constexpr const char* DiamondsCurrencyName = "Diamonds";
    static constexpr const char* SocialPointsCurrencyName = "SocialPoints";

    // What brings the request for a rating nearer, and the remote values that govern it.
    static constexpr int rateMePointsCareerMission = 2;
    static constexpr int rateMePointsGeneratedMission = 1;
    static constexpr int rateMePointsMultiplayerMissionWon = 8;
    static constexpr int rateMeMaxPoints = 1000; // from here on it is never made
    static constexpr const char* rateMeParamName = "VESTREL_RATE_ME_THRESHOLD";
    static constexpr const char* rateMeShowLimitParamName = "VESTREL_RATE_ME_SHOW_LIMIT";

    // Keys of the PropertyManager.
    static constexpr const char* playerNamePropertyKey = "Name";
    static constexpr const char* WasPlayerNameChosen = "WasNameChosen";
    static constexpr const char* playerMilestoneLevelPropertyKey = "MilestonesCurrentMilestone";
    static constexpr const char* playerChosenMedalPropertyKey = "PlayerChosenMedal";
    static constexpr const char* facebookIDPropertyKey = "AvatarImagePath";
    static constexpr const char* distanceDriverPropertyKey = "DistanceDriven";
    static constexpr const char* craftedVehiclesPropertyKey = "CraftedVehicles";
    static constexpr const char* SinglePlayerMissionsCompletedKey = "SinglePlayerMissionsCompleted";
    static constexpr const char* SinglePlayerGeneratedMissionsCompletedKey =
        "SinglePlayerGeneratedMissionsCompleted";
    static constexpr const char* MultiPlayerMissionsCompletedKey = "MultiPlayerMissionsCompleted";
    static constexpr const char* MultiPlayerGeneratedMissionsCompletedKey =
        "MultiPlayerGeneratedMissionsCompleted";
    static constexpr const char* rateMePointsPropertyKey = "RateMePoints";
    static constexpr const char* rateMeShownTimesKey = "RateMeShown";
    // Keys of the data service.
    static constexpr const char* generatedNamePropertyKey = "GeneratedName";
    static constexpr const char* mphPropertyKey = "mphSpeedUnit";

    std::string DefaultVehicle = "Urban_GT";
    std::string VehiclesPath = "Cars/Templates/"; // below it: <vehicle>/<difficulty>/Car
    std::string DefaultCurrency = "Gold";
    std::string BaseIdleIncome; // a whole number
    std::string MilestoneMedalName = "MilestoneMedalReward";

    std::string GameplayStateName = "gameplay";
    std::string GarageStateName = "menu";
    std::string ScenerySceneName;
    std::vector<SpawnPosition> customCarSpawnPosition;
    float TimeToWaitInTrigger = 1; // seconds that a car must stand
    // Metres between which a camera's view ends on a slow machine; both 0: it stays as it is.
    float minCameraDistance = 0;
    float maxCameraDistance = 0;

    // Keys of windows.
    std::string GameplayMenuKey = "UIGameplayMenu";
    std::string CommonEnoughCurrencyMenuName = "CommonCurrencyEnoughMenu";
    std::string CommonNotEnoughCurrencyMenuName = "CommonCurrencyNotEnoughMenu";
    std::string EndScreenEnoughCurrencyMenuName = "EndScreenCurrencyEnoughMenu";
    std::string EndScreenNotEnoughCurrencyMenuName = "EndScreenCurrencyNotEnoughMenu";
    // Paths of templates.
    std::string emptyGarageSlotModel;
    std::string dailyMissionPanelTemplate;
    std::string dailyRewardPanelTemplate;
    std::string dealerPagingDotTemplate;

    // Videos that shorten the wait for a crate: how many, by how much, and how its button says so.
    int LootCratePartialSkipLimit = 0;
    int LootCratePartialSkipTime = 0;
    std::string LootCratePartialSkipString;

    PhysicalObstacleSettings physicalObstaclesDefaultSettings;
    GlobalPhysicalObstacleSettings globalPhysicalObstacleSettings;
    std::vector<PhysicalObstacleSettings> physicalObstaclesPresets;
    std::string hedgesLayer = "OnlyPlayerCollision";

    std::vector<engine::Ref<AppScenario>> appScenarios;
    std::string OverrideAppScenario;              // applied at each start, unless empty
    bool LoadScenarioFromProperty = false;        // else the stored one is, if this is set
    bool ignoreAppScenarios = false;              // all scenarios share one progress
    std::string gameModePropertyKey = "GameMode"; // under which the scenario's id is stored

    // A configuration may set these; nothing depends on them.
    std::string DailyMissionsNumber;
    std::string SinglePlayerGeneratedMissionsDailyCratesLimit;
    std::string OneGeneratedMultiplayerMissionPerNPlayersInLobby;
    std::string MaxGeneratedSinglePlayerMissionsAvailable;
    std::string GeneratedMultiplayerMissionGeneratingTime;
    std::string GeneratedSinglePlayerMissionGeneratingTime;
    std::string VehiclesAssetPath = "Assets/Brimholt/Resources/Cars/Templates/";
    std::string VehiclePivRelName = "Car";
    std::string DataManagementLoadingError = "\"==== DATA LOADING: Error loading at \"";
    std::string LevelCurrencyName = "Level";
    std::string ExperienceCurrencyName = "Exp";
    engine::OrderedMap<std::string, std::string> obstaclesParameters;
    float unitToKm = 1.6f;
    bool disablePhysicalObstacles = false;

    static int GetBaseIdleIncome();
    const SpawnPosition* GetSpawnPoint(std::string_view id) const; // none for an unknown id

    engine::Ref<engine::Shader> GetDefaultTransparentShader() const;
    const GlobalPhysicalObstacleSettings& GetGlobalObstaclesSettings() const {
        return globalPhysicalObstacleSettings;
    }
    const PhysicalObstacleSettings& GetPhysicalObstaclesDefaultPreset() const {
        return physicalObstaclesDefaultSettings;
    }
    const PhysicalObstacleSettings& GetPhysicalObstaclesPreset(std::string_view id) const; // or the default

    // A field by its name, and GetAttribute2 a constant. They throw for a wrong name or type.
    void SetAttribute(std::string_view name, const engine::Value& value);
    template <class T>
    T GetAttribute(std::string_view name) const {
        return FieldValue(name).Get<T>();
    }
    template <class T>
    static T GetAttribute2(std::string_view name) {
        return ConstantValue(name).Get<T>();
    }

    static bool IsVehicleAvailable(std::string_view id); // in a garage of the current app scenario

    static engine::Ref<AppScenario> GetAppScenario(std::string_view id); // none for an unknown id
    static engine::Ref<Nembrio::SmartProperty<std::string>> StoredScenarioId();
    // The stored one, or else "All"; none when that isn't configured either.
    static engine::Ref<AppScenario> PropertyScenario();
    static void SetPropertyScenario(const AppScenario& scenario); // stores it without applying it
    static std::string GetScenarioPrefix();                       // of saved keys: "All:"

    inline static engine::Event<> ScenarioChanged; // the catalogues are narrowed, the prefix is still the old

private:
    engine::Value FieldValue(std::string_view name) const;
    static engine::Value ConstantValue(std::string_view name);
};

} // namespace Lotmark
