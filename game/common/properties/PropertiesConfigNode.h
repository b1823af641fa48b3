/*
 * Declares the configuration node that carries the property definitions, together with fixed key
 * texts. PropertyManager takes the items at its start and again when the node reports an outside
 * update. A key counts as defined only when an item has it as id, so a constant here doesn't
 * define a property by itself.
 */
#pragma once

#include "game/common/catalogues/ItemsConfigNode.h"
#include "game/common/properties/BrimHoltProperty.h"

namespace Lotmark {

// The definitions of the player properties, and the keys that several features share. Those of the player's
// profile are MiscConfigNode's.
class PropertiesConfigNode : public ItemsConfigNode<BrimHoltProperty> {
    DESCRIBED(PropertiesConfigNode)

public:
    static constexpr std::string_view configKey = "lotmark_PropertiesConfig";
    std::string Key() const override { return std::string(configKey); }

    // PropertyManager stores values under the text of the key it is given, so changing a text here
    // would leave a value saved with it behind.
    static constexpr const char* timeDifferenceKey = "Time_SavedTimeDifference";
    static constexpr const char* timeSpentTodayKey = "Time_TimeSpentToday";
    static constexpr const char* daylightDeviationKey = "Time_DaylightDeviation";
    static constexpr const char* dayEndSetKey = "Time_DayEndSet";
    static constexpr const char* secSinceStartupKey = "Time_SecSinceStartup";
    static constexpr const char* dayEndDateKey = "Time_DayEndDate";
    static constexpr const char* lastRegisteredTimeKey = "Time_LastRegisteredTime";
    static constexpr const char* dailyMissionsCycleStartedKey = "DailyMissionsCycleStarted";
    static constexpr const char* dailyRewardsCycleStartedKey = "DailyRewardsCycleStarted";
    static constexpr const char* selectedDashboardProfileKey = "selectedDashboardProfileKey";
    static constexpr const char* levelGroupPropertyKey = "levelGroup";
    static constexpr const char* levelNamePropertyKey = "levelName";
    static constexpr const char* sceneryNamePropertyKey = "sceneryName";
    static constexpr const char* vehicleTypePropertyKey = "vehicleType";
    // The text can differ from the constant's name, as here and in iosDevicePropertyKey; an item's
    // id has to match the text.
    static constexpr const char* difficultyPropertyKey = "gameplayDifficulty";
    static constexpr const char* gameplayTypePropertyKey = "gameplayType";
    static constexpr const char* iosDevicePropertyKey = "deviceId";
    static constexpr const char* facebookID = "FacebookID";

    const List& GetItems() const { return items; }
    static std::vector<std::string> GetStrings(); // the ids of all definitions
};

} // namespace Lotmark
