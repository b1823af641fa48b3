/*
 * Registers the configuration types with the engine's description system and fetches the node that
 * the test parts read. The descriptions mirror the structs in the header, from the small settings
 * up to TestPluginsConfigNode, which joins them. Remote parameters take another way: they are
 * written out by hand in Serialize.
 */
#include "framework/plugins/testplugins/TestPluginsConfigNode.h"

#include "framework/core/Core.h"
#include "framework/core/config/Config.h"

namespace Nembrio::TestPlugins {

using namespace engine;

// Only the names are listed here; the numbers come from the enum.
DESCRIBE(ActionResult) {
    c.VALUE(Success).VALUE(Fail);
}
DESCRIBE(ActionResultExtended) {
    c.VALUE(Success).VALUE(Fail).VALUE(Cancel);
}

DESCRIBE(BannerConfig) {
    c.FIELD(showBannerResult);
}
DESCRIBE(InterstitialConfig) {
    c.FIELD(showInterstitialResult).FIELD(isMoreGamesAvailable);
}
DESCRIBE(InteractiveIconsConfig) {
    c.FIELD(isAvailable);
}
DESCRIBE(VideoConfig) {
    c.FIELD(isAvailable).FIELD(showVideoResult);
}
DESCRIBE(AdsConfig) {
    c.FIELD(banner).FIELD(interstitial).FIELD(interactiveIcons).FIELD(video);
}

// parameterList is not registered as a field, since Serialize turns its entries into properties of
// their own.
DESCRIBE(ParametersDictionary) {
    c.Base<Described>();
}
DESCRIBE(ConfigurationConfig) {
    c.FIELD(isInReview).FIELD(parameters);
}
DESCRIBE(SystemConfig) {
    c.FIELD(deviceLocalization).FIELD(deviceLanguage).FIELD(deviceTypeString);
}

DESCRIBE(FacebookConfig) {
    c.FIELD(isAvailable).FIELD(isInitialized).FIELD(isLoggedIn).FIELD(userId).FIELD(userName);
    c.FIELD(loginResult).FIELD(loginResultData).FIELD(inviteResult).FIELD(appRequestResult);
}
DESCRIBE(TwitterConfig) {
    c.FIELD(canTweet).FIELD(isFollowed).FIELD(followResult).FIELD(followCheckResult);
}
DESCRIBE(WhatsappConfig) {
    c.FIELD(isAvailable);
}
DESCRIBE(SmsConfig) {
    c.FIELD(isAvailable).FIELD(showComposerResult);
}
// Has no settings, so only the base is named.
DESCRIBE(MailConfig) {
    c.Base<Described>();
}
DESCRIBE(RatingConfig) {
    c.FIELD(isAvailable).FIELD(ratingResult);
}
DESCRIBE(SocialConfig) {
    c.FIELD(facebook).FIELD(twitter).FIELD(whatsapp).FIELD(sms).FIELD(mail).FIELD(rating);
}

DESCRIBE(PushNotificationsConfig) {
    c.FIELD(notifications).FIELD(pushToken);
}
DESCRIBE(AchievementState) {
    c.FIELD(achievementId).FIELD(achievementProgress);
}
// A member added to the struct needs an entry here too, or the description does not include it.
DESCRIBE(GameServicesConfig) {
    c.FIELD(isAvailable).FIELD(playerName).FIELD(playerUniqueId).FIELD(appleGamePlayerId);
    c.FIELD(appleTeamPlayerId).FIELD(isLoggedIn).FIELD(autoLoginOnInitialization);
    c.FIELD(googlePlayGamesServerAuthCode).FIELD(loginResult).FIELD(achievementStates);
}

DESCRIBE(TestPluginsConfigNode) {
    // The name is given as text, so renaming or moving the C++ class does not change it.
    c.Name("Nembrio.TestPlugins.Configuration.TestPluginsConfigNode").Base<Nembrio::Config::ConfigNode>();
    c.FIELD(gameState).FIELD(ads).FIELD(config).FIELD(system).FIELD(social).FIELD(pushNotification);
    c.FIELD(gameServices);
}

// Makes one property of each entry, named by its key: an entry with key "speed" and value "2"
// becomes the property speed with the value 2.
Ref<PropertyTree> ParametersDictionary::Serialize() {
    Ref<PropertyTree> tree = Make<PropertyTree>();
    for (const auto& [key, value] : parameterList) {
        // Entries without a key are skipped, as they would have no property name.
        if (!key.empty()) tree->AddOrUpdateProperty(key, value);
    }
    return tree;
}

// Needs the Core configuration to be available. TestPart::Initialize calls it once and keeps the
// result, while the service's GameState fetches the node on each call.
Ref<TestPluginsConfigNode> TestPluginsConfigNode::Get() {
    return Core::Config()->GetDeserializedPropertyTree<TestPluginsConfigNode>(ConfigKey);
}

} // namespace Nembrio::TestPlugins
