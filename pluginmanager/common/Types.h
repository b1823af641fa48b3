#pragma once

#include "engine/base/Bytes.h"
#include "engine/reflect/Value.h"
#include "framework/plugins/interfaces/IAds.h"
#include "framework/plugins/interfaces/IFacebook.h"
#include "framework/plugins/interfaces/IGameServices.h"

// Small types that the whole plug-in manager shares. The numbers are those that outside firms and stored
// values know.
namespace PM {

using Nembrio::Plugins::GameState;
using Nembrio::Plugins::HttpMethod;
using Nembrio::Plugins::TextMap;
using Nembrio::Plugins::Texts;
using Nembrio::Plugins::ValueMap;
using Nembrio::Plugins::VibrationLevel;
using BannerPosition = Nembrio::Plugins::BannerPlacement;
using LeaderboardTimeScope = Nembrio::Plugins::TimeScope;
using ProgressionStatus = Nembrio::Plugins::GameAnalyticsProgressionStatus;
using ResourceFlowType = Nembrio::Plugins::GameAnalyticsResourceFlowType;

// Empty when the key is missing.
inline std::string ValueOf(const TextMap& parameters, std::string_view key) {
    const std::string* value = parameters.Find(key);
    return value ? *value : "";
}

// What the plug-in manager offers, each of which a configuration may switch off.
enum class PMFunctionality : std::int32_t {
    Banners = 0,
    Interstitials = 1,
    Videos = 2,
    MoreGames = 3,
    OfferWalls = 4,
    InteractiveIcons = 5,
    GameCenter = 6,
    Facebook = 7,
    Count
};

// The adverts that reports tell apart.
enum class PMAdType : std::int32_t {
    Interstitial = 0,
    Banner = 1,
    InteractiveIcon = 2,
    Video = 3,
    MoreGames = 4
};

// Variants of interstitials that have a name in code.
enum class AdVariant : std::int32_t { Standard = 0, Background = 1, MainMenu = 2 };

// After which time the daily reminder comes again.
enum class PMCalendarUnit : std::int32_t {
    None = 0,
    Era = 2,
    Year = 4,
    Month = 8,
    Day = 16,
    Hour = 32,
    Minute = 64,
    Second = 128,
    Week = 256,
    Weekday = 512,
    WeekdayOrdinal = 1024,
    Quarter = 2048
};

// Pages of the social network that the player may be asked to like.
enum class PMFBSite : std::int32_t { Halvern = 0 };

// What players are grouped by in the game's statistics.
enum class GADimensionDef1 : std::int32_t {
    MusicSettings_On = 0,
    MusicSettings_Off = 1,
    AB_level_test_100818 = 2,
    AB_level_test_100817 = 3
};
enum class GADimensionDef2 : std::int32_t { test2 = 0 };
enum class GADimensionDef3 : std::int32_t { test3 = 0 };

// Devices that a configuration may name. A desktop is none of them.
enum class PMDeviceType : std::int32_t {
    Unknown,
    iPhone1G,
    iPhone3G,
    iPhone3GS,
    iPhone4,
    iPhone4S,
    iPhone5,
    iPhone5C,
    iPhone5S,
    iPhone6,
    iPhone6Plus,
    iPhone6S,
    iPhone6SPlus,
    iPhone7,
    iPhone7Plus,
    iPhoneSE,
    iPhone8,
    iPhone8Plus,
    iPhoneX,
    iPodTouch1,
    iPodTouch2,
    iPodTouch3,
    iPodTouch4,
    iPodTouch5,
    iPodTouch6,
    iPad1,
    iPad2,
    iPad3,
    iPad4,
    iPadAir,
    iPadAir2,
    iPadMini,
    iPadMiniRetina,
    iPadMiniRetina2,
    iPadMiniRetina3,
    iPadPro,
    iPadPro2,
    iPadProMini2,
    appleTV4
};

// The player as the social network knows him.
struct PMFacebookInfo {
    PMFacebookInfo() = default;
    PMFacebookInfo(std::string id, std::string name) : id(std::move(id)), name(std::move(name)) {}

    std::string id;
    std::string name;
};

// A notification that the game leaves for later, by local time.
struct PMGameNotif {
    PMGameNotif() = default;
    PMGameNotif(std::string message, engine::DateTime fireDate, ValueMap parameters)
        : message(std::move(message)), fireDate(fireDate), parameters(std::move(parameters)) {}

    std::string message;
    engine::DateTime fireDate;
    ValueMap parameters;
};

// A notification that a server has sent.
struct PMPush {
    std::string text;
    std::string additionalData;
    std::string when;
    bool isStudioPush = false;
};

// A bool that a text literal does not turn into, for operations that have a form with a text beside one with
// a bool.
class Flag {
public:
    template <std::same_as<bool> B>
    Flag(B value) : value(value) {}
    operator bool() const { return value; }

private:
    bool value;
};

} // namespace PM
