/*
 * Defines the settings that steer the test parts, with defaults that apply where nothing is
 * configured. Small structs for each area are nested in TestPluginsConfigNode, which the parts
 * obtain through Get. Most values are only read, but the isLoggedIn flags are also written while
 * the game runs, so the node holds state as well as settings.
 */
#pragma once

#include "engine/base/Guid.h"
#include "framework/core/config/ConfigNode.h"
#include "framework/core/serialization/ICustomJsonSerialization.h"
#include "framework/plugins/interfaces/IFacebook.h"
#include "framework/plugins/interfaces/IPushNotification.h"

namespace Nembrio::TestPlugins {

// Success and Fail must keep the same numbers in both enums, because TestEvent casts from the
// extended one to this one.
enum class ActionResult : std::int32_t { Success = 0, Fail = 1 };
enum class ActionResultExtended : std::int32_t { Success = 0, Fail = 1, Cancel = 2 };

struct BannerConfig {
    ActionResult showBannerResult = ActionResult::Success;
};
struct InterstitialConfig {
    ActionResult showInterstitialResult = ActionResult::Success;
    bool isMoreGamesAvailable = true;
};
struct InteractiveIconsConfig {
    bool isAvailable = true;
};
// Unlike the interactive icons, video is unavailable by default. It is also the one setting here
// whose result can be Cancel.
struct VideoConfig {
    bool isAvailable = false;
    ActionResultExtended showVideoResult = ActionResultExtended::Success;
};
struct AdsConfig {
    BannerConfig banner;
    InterstitialConfig interstitial;
    InteractiveIconsConfig interactiveIcons;
    VideoConfig video;
};

// Stands for the remote parameters in the node, so that they may have any names. It takes none of them in:
// they are read from the configuration's tree.
class ParametersDictionary : public engine::Described, public Serialization::ICustomJsonSerialization {
    DESCRIBED(ParametersDictionary)

public:
    struct ConfigParameter {
        std::string key;
        std::string value;
    };
    // A list and not a map, so order is kept and a key may occur twice; entries with an empty key
    // are left out by Serialize.
    std::vector<ConfigParameter> parameterList;

    engine::Ref<PropertyTree> Serialize() override;
    void Deserialize(const engine::Ref<PropertyTree>&) override {}
};
struct ConfigurationConfig {
    bool isInReview = false;
    // Null by default, unlike the mail settings below, so check it before use.
    engine::Ref<ParametersDictionary> parameters;
};

struct SystemConfig {
    std::string deviceLocalization = "US";
    std::string deviceLanguage = "en";
    std::string deviceTypeString = "iPhone8,2";
};

// By default everything here is off and each result is Fail, so a test that needs a successful
// sign-in must configure it.
struct FacebookConfig {
    bool isAvailable = false;
    bool isInitialized = false;
    bool isLoggedIn = false; // follows sign-in and sign-out
    std::string userId = "FacebookUserId";
    std::string userName = "FacebookUser";
    ActionResult loginResult = ActionResult::Fail;
    // Empty unless configured, which differs from a result whose fields are empty.
    std::optional<Plugins::FacebookLoginResult> loginResultData;
    ActionResult inviteResult = ActionResult::Fail;
    ActionResult appRequestResult = ActionResult::Fail;
};
struct TwitterConfig { // no part reads it
    bool canTweet = false;
    bool isFollowed = false;
    ActionResult followResult = ActionResult::Fail;
    ActionResult followCheckResult = ActionResult::Fail;
};
struct WhatsappConfig {
    bool isAvailable = false;
};
struct SmsConfig {
    bool isAvailable = false;
    // Returned by Sms::ShowComposer without regard to isAvailable, so the two can be set
    // independently.
    bool showComposerResult = false;
};
class MailConfig : public engine::Described {
    DESCRIBED(MailConfig)
};
struct RatingConfig {
    bool isAvailable = true;
    ActionResult ratingResult = ActionResult::Success;
};
struct SocialConfig {
    FacebookConfig facebook;
    TwitterConfig twitter;
    WhatsappConfig whatsapp;
    SmsConfig sms;
    // Created together with the settings, so it does not start as null.
    engine::Ref<MailConfig> mail = engine::Make<MailConfig>();
    RatingConfig rating;
};

struct PushNotificationsConfig {
    // Stays as configured; the push part hands out copies and adds nothing.
    std::vector<Plugins::Push> notifications;
    std::string pushToken;
};

struct AchievementState {
    // Progress is a fraction: 1 means completed and 0.5 half done. IsAchievementCompleted tests
    // for equality, so a percentage such as 100 would not count as completed.
    static constexpr float MaxAchievementProgress = 1;

    std::string achievementId;
    float achievementProgress = 0;
};
struct GameServicesConfig {
    // Applies once the part has its node; before that the part reports itself as available.
    bool isAvailable = false;
    std::string playerName = "Player1";
    // Each newly made settings object gets fresh ids, so they differ between runs unless
    // configured. Set them where a test depends on a stable player.
    std::string playerUniqueId = engine::NewGuid().Text();
    std::string appleGamePlayerId = engine::NewGuid().Text();
    std::string appleTeamPlayerId = engine::NewGuid().Text();
    bool isLoggedIn = false; // follows sign-in and sign-out
    // When true, the part signs in by itself about a second after Initialize, with loginResult as
    // the outcome.
    bool autoLoginOnInitialization = false;
    // Empty by default, so an empty code does not prove that the player is signed out.
    std::string googlePlayGamesServerAuthCode;
    ActionResult loginResult = ActionResult::Success;
    std::vector<AchievementState> achievementStates;
};

// What the test plug-ins answer, and how each of their operations ends.
class TestPluginsConfigNode : public Nembrio::Config::ConfigNode {
    DESCRIBED(TestPluginsConfigNode)

public:
    // Used both by Key and for the lookup in Get, which keeps the two in agreement.
    static constexpr std::string_view ConfigKey = "testPlugins";
    std::string Key() const override { return std::string(ConfigKey); }

    static engine::Ref<TestPluginsConfigNode> Get(); // the one that all parts share

    // The service reads this on each query, and its SetGameState does not write it.
    Plugins::GameState gameState = Plugins::GameState::MainMenu;
    AdsConfig ads;
    ConfigurationConfig config;
    SystemConfig system;
    SocialConfig social;
    PushNotificationsConfig pushNotification;
    GameServicesConfig gameServices;
};

} // namespace Nembrio::TestPlugins
