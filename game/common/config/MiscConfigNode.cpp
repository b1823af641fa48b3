/*
 * Describes the game's general settings and gives access to them. Config fetches the node by its
 * key, and the look-ups then search the lists inside it for a spawn point or an obstacle preset.
 * Fields can also be read and written by name through the reflection set up in DESCRIBE, whereas
 * constants are found by name in a table written out by hand.
 */
#include "game/common/config/MiscConfigNode.h"

#include "engine/base/Check.h"
#include "engine/render/Shader.h"
#include "engine/scene/Resources.h"
#include "framework/core/Core.h"
#include "framework/core/config/Config.h"
#include "game/common/config/MiscParametersConfigNode.h"

namespace Lotmark {

using namespace engine;

// The names given here are also those that SetAttribute and GetAttribute accept, so a new field
// needs its entry before it can be reached by name.
DESCRIBE(MiscConfigNode) {
    c.Base<Nembrio::Config::ConfigNode>();
    c.FIELD(DefaultVehicle).FIELD(VehiclesPath).FIELD(DefaultCurrency).FIELD(BaseIdleIncome);
    c.FIELD(MilestoneMedalName).FIELD(GameplayStateName).FIELD(GarageStateName).FIELD(ScenerySceneName);
    c.FIELD(customCarSpawnPosition).FIELD(TimeToWaitInTrigger);
    c.FIELD(minCameraDistance).FIELD(maxCameraDistance);
    c.FIELD(GameplayMenuKey).FIELD(CommonEnoughCurrencyMenuName).FIELD(CommonNotEnoughCurrencyMenuName);
    c.FIELD(EndScreenEnoughCurrencyMenuName).FIELD(EndScreenNotEnoughCurrencyMenuName);
    c.FIELD(emptyGarageSlotModel).FIELD(dealerPagingDotTemplate);
    c.FIELD(dailyMissionPanelTemplate).FIELD(dailyRewardPanelTemplate);
    c.FIELD(LootCratePartialSkipLimit).FIELD(LootCratePartialSkipTime).FIELD(LootCratePartialSkipString);
    c.FIELD(physicalObstaclesDefaultSettings).FIELD(globalPhysicalObstacleSettings);
    c.FIELD(physicalObstaclesPresets).FIELD(hedgesLayer);
    c.FIELD(appScenarios).FIELD(OverrideAppScenario).FIELD(LoadScenarioFromProperty);
    c.FIELD(ignoreAppScenarios).FIELD(gameModePropertyKey);

    c.FIELD(DailyMissionsNumber).FIELD(SinglePlayerGeneratedMissionsDailyCratesLimit);
    c.FIELD(OneGeneratedMultiplayerMissionPerNPlayersInLobby);
    c.FIELD(MaxGeneratedSinglePlayerMissionsAvailable).FIELD(GeneratedMultiplayerMissionGeneratingTime);
    c.FIELD(GeneratedSinglePlayerMissionGeneratingTime).FIELD(VehiclesAssetPath).FIELD(VehiclePivRelName);
    c.FIELD(DataManagementLoadingError).FIELD(LevelCurrencyName).FIELD(ExperienceCurrencyName);
    c.FIELD(obstaclesParameters).FIELD(unitToKm).FIELD(disablePhysicalObstacles);
}

// The result is not kept here; each call asks Core's configuration, which must exist by then.
Ref<MiscConfigNode> MiscConfigNode::Config() {
    return Core::Config()->GetDeserializedPropertyTree<MiscConfigNode>(configKey);
}

// The setting is a text; MiscParameter takes it together with the field's name and yields the
// whole number.
int MiscConfigNode::GetBaseIdleIncome() {
    return MiscParameter{"BaseIdleIncome", Config()->BaseIdleIncome}.GetInt();
}

// The pointer leads into customCarSpawnPosition, so it holds only while this node lives and that
// list is unchanged. Of several points with one id the first is found.
const SpawnPosition* MiscConfigNode::GetSpawnPoint(std::string_view id) const {
    auto found = std::ranges::find(customCarSpawnPosition, id, &SpawnPosition::ID);
    return found == customCarSpawnPosition.end() ? nullptr : &*found;
}

Ref<Shader> MiscConfigNode::GetDefaultTransparentShader() const {
    return resources.Load<Shader>(globalPhysicalObstacleSettings.obstaclesTransparentShader);
}

// An unknown id is no error here, unlike in GetSpawnPoint, which gives null. The reference is to
// this node's own data and must not outlive it.
const PhysicalObstacleSettings& MiscConfigNode::GetPhysicalObstaclesPreset(std::string_view id) const {
    auto found = std::ranges::find(physicalObstaclesPresets, id, &PhysicalObstacleSettings::id);
    return found == physicalObstaclesPresets.end() ? physicalObstaclesDefaultSettings : *found;
}

// The assignment itself happens in the argument of Check: taking the check out would take the
// write out with it.
void MiscConfigNode::SetAttribute(std::string_view name, const Value& value) {
    Check(PlaceOf(*this).Member(name).Assign(value), "the settings have no field of this name and type");
}

Value MiscConfigNode::FieldValue(std::string_view name) const {
    Place field = PlaceOf(*this).Member(name);
    // Must come before the next line, which reads the type through the pointer in `field`.
    Check(bool(field), "the settings have no field of this name");
    return Value(*field.type, field.data);
}

// Only the constants named here can be asked for, so a new one has to be added to the table.
// spaceSize is answered apart because it is a float and the table holds texts: GetAttribute2 needs
// float for it, giving 5, and std::string for "GoldCurrencyName", giving "Gold".
Value MiscConfigNode::ConstantValue(std::string_view name) {
    if (name == "spaceSize") return Value::Of(spaceSize);
    const OrderedMap<std::string, std::string> texts = {
        {"configKey", configKey},
        {"defaultNodeFileName", defaultNodeFileName},
        {"mphPropertyKey", mphPropertyKey},
        {"GoldCurrencyName", GoldCurrencyName},
        {"DiamondsCurrencyName", DiamondsCurrencyName},
        {"SocialPointsCurrencyName", SocialPointsCurrencyName}};
    return Value::Of(texts.At(name));
}

} // namespace Lotmark
