/*
 * Spreads the remote parameters over the plugin: switches, delays, logging, rests between adverts
 * and sequences by variant. SetConfiguration runs the whole pass, first the single values and then
 * the sequences, and only afterwards tells the partners and the reminders. UpdateConfiguration
 * merges a change into PublisherConfig and runs the same pass again, so each step has to bear
 * repetition. Some values stay in this object, others go to PublisherConfig, the preferences or
 * sibling components. The advert of the start may have to wait until cross promotion is
 * initialized.
 */
#include "pluginmanager/platform/MainParameters.h"

#include "engine/base/Number.h"
#include "engine/base/Text.h"
#include "engine/device/Preferences.h"
#include "engine/scene/Application.h"
#include "pluginmanager/ads/PMBannersMechanism.h"
#include "pluginmanager/ads/PMFreePointsEarning.h"
#include "pluginmanager/ads/PMProvidersManager.h"
#include "pluginmanager/api/PluginManager.h"
#include "pluginmanager/common/Numbers.h"
#include "pluginmanager/common/PMLogger.h"
#include "pluginmanager/config/PlistLocalConfig.h"
#include "pluginmanager/config/PublisherConfig.h"
#include "pluginmanager/crosspromo/PMCrossPromoMechanism.h"
#include "pluginmanager/crosspromo/PMInteractiveIconsManager.h"
#include "pluginmanager/platform/InterstitialAdverts.h"
#include "pluginmanager/platform/PlatformPluginManager.h"
#include "pluginmanager/platform/ServerReminders.h"
#include "pluginmanager/platform/TesterScreens.h"

namespace PM {

using namespace engine;

DESCRIBE(MainParameters) {
    c.Base<Component>();
}

namespace {

// A missing or unreadable value changes nothing.
template <class T>
void Take(T& field, std::optional<T> value) {
    if (value) field = *value;
}

std::optional<float> NumberOf(const TextMap& remote, std::string_view key) {
    return NumberIn(ValueOf(remote, key));
}

// Finds the variants of one configuration. "AD_VARIANT_SHOP___PL" takes the place of "AD_VARIANT_SHOP" in
// Poland, whichever comes first, and counts nowhere else.
class VariantNames {
public:
    // For the country "PL" the ending is "___PL".
    explicit VariantNames(const std::string& country) : ending("___" + country) {}

    // None when this key has no such beginning or does not count here.
    std::optional<std::string> Read(const std::string& key, std::string_view beginning) {
        // In Poland "AD_VARIANT_SHOP___PL" is cut to "AD_VARIANT_SHOP", which is remembered, and
        // gives "SHOP". A plain "AD_VARIANT_SHOP" that follows is then refused. If the plain one
        // came first it was already given out, and the caller has to let the later text replace
        // it. Whole keys are remembered, beginning included, so a banner variant does not hide an
        // advert variant of the same name.
        if (!key.starts_with(beginning)) return {};
        std::string name = key;
        if (Contains(key, "___")) {
            if (!key.ends_with(ending)) return {};
            name = Replace(key, ending, "");
            localized.insert(name);
        } else if (localized.contains(key)) {
            return {};
        }
        // Cutting the ending can leave less than the beginning: "AD_VARIANT___PL" becomes
        // "AD_VARIANT", 10 characters against 11, and substr would throw.
        if (name.size() <= beginning.size()) return {};
        return name.substr(beginning.size());
    }

private:
    std::string ending;
    std::set<std::string> localized;
};

SharedSequence Sequence(const std::string& text, const std::string& variant, PMSequenceType type) {
    return std::make_shared<AdSequenceReader>(text, variant, type);
}

} // namespace

// These four are on before any configuration has come; the others stay off until a parameter
// switches them on.
void MainParameters::OnCreated() {
    for (PMFunctionality on : {PMFunctionality::Banners, PMFunctionality::Interstitials,
                               PMFunctionality::GameCenter, PMFunctionality::Facebook})
        functionalityMatrix.set(std::size_t(on));
}

PlatformPluginManager& MainParameters::Platform() const {
    return *Get<PlatformPluginManager>();
}

void MainParameters::SetConfiguration() {
    const TextMap& remote = PublisherConfig::Instance().RemoteParameters();
    SetMainParameters(remote);
    LoadSequences(remote);
    // Comes after the switches and sequences are in place, so that whatever the partners do on
    // this call finds the new values.
    Platform().providers->PluginManagerIsStarted();
    Platform().reminders->LoadNotificationsFromServer();
}

void MainParameters::UpdateConfiguration(const ValueMap& diff) {
    PMLogger::Info("UpdateConfiguration");
    PublisherConfig::Instance().UpdateConfigWithDiff(diff);
    SetConfiguration();
    // Raised last, so that listeners read the new values. SetConfiguration alone does not raise
    // it.
    PlatformPluginManager::ConfigurationWasChangedEvent.Raise();
}

void MainParameters::SetMainParameters(const TextMap& remote) {
    if (std::string id = ValueOf(remote, "PM_APP_appId"); !id.empty())
        PlistLocalConfig::Instance().SetAppId(id);
    FollowCrossPromotion(remote);
    SetDelays(remote);
    // The same switch is set again from ENABLE_INTERACTIVE_ICONS in SwitchFunctionalities, which
    // runs later and so has the last word. With ENABLE_ICONS "TRUE" and the other "FALSE" the
    // icons end up off.
    Switch(PMFunctionality::InteractiveIcons, ValueOf(remote, "ENABLE_ICONS"));
    SwitchLogger(remote);
    SetAdvertRests(remote);
    SetStoreVersion(remote);
    SwitchFunctionalities(remote);
}

// The two settings lean opposite ways: the advert of the start is on unless the word is exactly
// "FALSE", and it is a video only if the word is exactly "TRUE". Both are written to the
// preferences on each pass, even when the configuration says nothing.
void MainParameters::FollowCrossPromotion(const TextMap& remote) {
    bool isOff = PluginManager::GetParameter("PM_CP_START_ON") == "FALSE";
    bool isVideo = ValueOf(remote, "PM_CP_START_IS_VIDEO") == "TRUE";
    preferences.SetText("PM_CP_START_ON", isOff ? "FALSE" : "TRUE");
    preferences.SetText("PM_CP_START_IS_VIDEO", isVideo ? "TRUE" : "FALSE");

    std::string campaigns = ValueOf(remote, "PM_CROSS_PROMO_CONFIG");
    if (campaigns.empty()) return;
    // Campaigns equal to the saved ones need no refresh, so the advert of the start can be tried
    // right away. Different ones go to the mechanism first.
    if (campaigns == preferences.GetText("PM_CP_CONF"))
        TryShowFirstCrossPromo();
    else if (Handle<PMCrossPromoMechanism> mechanism = PMCrossPromoMechanism::Instance())
        mechanism->RefreshConfig(campaigns);
}

void MainParameters::SetDelays(const TextMap& remote) {
    if (std::optional<float> seconds = NumberOf(remote, "PM_REFRESH_ICONS_TIME"))
        Platform().interactiveIcons->SetRefreshTime(*seconds);
    if (std::optional<int> seconds = ParseInt(ValueOf(remote, "PM_II_LAUNCH_DELAY")))
        timeOfLaunch = float(*seconds);

    // Ties a key to the member it sets; the reference makes the loop below write straight into
    // this object.
    struct Delay {
        std::string_view key;
        float& field;
        float otherwise; // for what is no number
    };
    for (const Delay& delay :
         {Delay{"PM_BACKGROUND_AD_DELAY", backgroundAdDelay, 30},
          Delay{"PM_CP_REFRESH_DELAY", cpRefreshTime, 60}, Delay{"PM_VIDEO_DELAY", autoCacheDelay, 1.5},
          Delay{"PM_CONFIG_REFRESH_DELAY", configRefreshDelay, 10}}) {
        // A missing or empty text keeps the present value, while an unreadable one sets the
        // fallback. For PM_CP_REFRESH_DELAY, "45" gives 45, "abc" gives 60, and no text leaves
        // cpRefreshTime as it was.
        std::string text = ValueOf(remote, delay.key);
        if (!text.empty()) delay.field = NumberIn(text).value_or(delay.otherwise);
    }
}

// TRUE and FALSE count in any case of letters, and any other word leaves debug as it is. The
// message about disabling is logged before the switch and the one about enabling after it, so both
// are written while debug is still or already on.
void MainParameters::SwitchLogger(const TextMap& remote) {
    std::string isOn = ValueOf(remote, "PM_DEBUG_ON");
    if (EqualsIgnoringCase(isOn, "TRUE")) {
        PMLogger::EnableDebug();
        TesterScreens::Open("PMSDKConsole", &Object());
        PMLogger::Info("Config enabling DEBUG log, remote parameter is TRUE");
    } else if (EqualsIgnoringCase(isOn, "FALSE")) {
        PMLogger::Warning("Config disabling DEBUG log");
        PMLogger::DisableDebug();
    }
    PMLogger::Info("Setting PMLogger.LogsToShow from remote config.", LogPriority::High);
    // Both settings come from one source and are never mixed. If the remote side has only
    // PM_LOG_LEVEL, PMSDK_SHOW_LOGS is read there too and the local one is not consulted.
    bool isRemote = !ValueOf(remote, "PMSDK_SHOW_LOGS").empty() || !ValueOf(remote, "PM_LOG_LEVEL").empty();
    const TextMap& source = isRemote ? remote : Platform().LocalParameters();
    PMLogger::SetLogsToShow(ValueOf(source, "PMSDK_SHOW_LOGS"), ValueOf(source, "PM_LOG_LEVEL"));
    PMLogger::Info([] {
        return "PMLogger is enabled. LogsToShow [PMSDK_SHOW_LOGS]: " +
               Value::Of(PMLogger::LogsToShow()).ToText();
    });
}

void MainParameters::SetAdvertRests(const TextMap& remote) {
    PublisherConfig& config = PublisherConfig::Instance();
    // Looked up with Find, so that a text that is present but empty still clears the old
    // description. The values below keep what they had when theirs is missing or unreadable.
    if (const std::string* text = remote.Find("UPDATE_DESCRIPTION")) config.updateString = *text;
    Take(config.doubleAdsOn, ParseBool(ValueOf(remote, "DOUBLE_ADS")));
    Take(config.noAdsInFirstSession, ParseBool(ValueOf(remote, "PM_NO_ADS_IN_FIRST_RUN")));
    Take(config.delayBetweenAds, NumberOf(remote, "DELAY_BETWEEN_ADS"));
    Take(config.delayBeforeFirstAd, NumberOf(remote, "PM_DELAY_BEFORE_FIRST_AD"));
    Take(config.delayBeforeFirstAdInFirstSession, NumberOf(remote, "DELAY_BEFORE_FIRST_AD_IN_FIRST_SESSION"));
}

void MainParameters::SetStoreVersion(const TextMap& remote) {
    std::string text = ValueOf(remote, "ACTUAL_VERSION_ON_APPSTORE");
    std::optional<Version> version = Version::Read(text);
    if (!version) return;
    // Compared as text with the saved version, or with the running one when none is saved. A
    // difference starts the count of update popups from 0. A version that can't be read has
    // already returned above and touches neither the counter nor the config.
    if (text != preferences.GetText("actualVersionOnAppstore", application.version))
        preferences.SetInt("updatePopupCounter", 0);
    PMLogger::Info([&] { return "ACTUAL_VERSION_ON_APPSTORE with tempString=" + text; });
    PublisherConfig::Instance().actualVersionOnAppstore = *version;
}

// Facebook has no key here, so it keeps the state given in OnCreated.
void MainParameters::SwitchFunctionalities(const TextMap& remote) {
    for (auto [key, functionality] :
         {std::pair("ENABLE_VIDEO", PMFunctionality::Videos),
          std::pair("ENABLE_INTERACTIVE_ICONS", PMFunctionality::InteractiveIcons),
          std::pair("ENABLE_OFFER_WALLS", PMFunctionality::OfferWalls),
          std::pair("ENABLE_INTERESTITIALS", PMFunctionality::Interstitials),
          std::pair("ENABLE_MORE_GAMES", PMFunctionality::MoreGames),
          std::pair("ENABLE_BANNERS", PMFunctionality::Banners),
          std::pair("ENABLE_GAME_CENTER", PMFunctionality::GameCenter)})
        Switch(functionality, ValueOf(remote, key));
}

// By "TRUE" or "FALSE"; any other word leaves it as it is.
void MainParameters::Switch(PMFunctionality functionality, const std::string& word) {
    if (std::optional<bool> isOn = ParseBool(word))
        functionalityMatrix.set(std::size_t(functionality), *isOn);
}

void MainParameters::LoadSequences(const TextMap& config) {
    auto load = [&](std::string_view key, const std::string& variant, PMSequenceType type) {
        // A missing key gives an empty sequence and not the earlier one, unlike the switches and
        // delays. It also means that the main sequences are not null once this has run.
        const std::string* text = config.Find(key);
        return Sequence(text ? *text : ";Empty;", variant, type);
    };
    adSequence = load("AD_SEQUENCE", "default", PMSequenceType::Interstitial);
    saveAdsSequence = load("SAVE_ADS_SEQUENCE", "save", PMSequenceType::Interstitial);
    moreGamesSequence = load("MORE_GAMES_SEQUENCE", "default", PMSequenceType::MoreGames);
    Platform().bannersMechanism->AddSequence("DEFAULT",
                                             load("BANNER_SEQUENCE", "default", PMSequenceType::Banner));
    LoadVariants(config);
}

void MainParameters::LoadVariants(const TextMap& config) {
    // One reader of names serves the whole pass, because it has to remember which keys a localized
    // one has replaced. A new one each time also picks up the present country.
    VariantNames names(Platform().Country());
    for (const auto& [key, text] : config) {
        if (std::optional<std::string> name = names.Read(key, "AD_VARIANT_")) {
            PMLogger::Info([&] { return "Ad Sequence " + *name + "=" + text; });
            // Set again when the localized key follows the plain one, so its text wins. Nothing is
            // removed here: a variant that a later configuration leaves out keeps its old
            // sequence.
            adSequences.Set(*name, Sequence(text, *name, PMSequenceType::Interstitial));
        } else if ((name = names.Read(key, "BANNER_VARIANT_"))) {
            PMLogger::Info([&] { return "Banner Sequence " + *name + "=" + text; });
            Platform().bannersMechanism->AddSequence(*name, Sequence(text, *name, PMSequenceType::Banner));
        } else if ((name = names.Read(key, "VIDEO_VARIANT_"))) {
            Platform().freePoints->AddVideoAdsSequence(*name, text);
        } else if ((name = names.Read(key, "OFFER_WALL_VARIANT_"))) {
            Platform().freePoints->AddOfferWallsSequence(*name, text);
        }
    }
}

// "STANDARD" is settled before the lookup, so a configured variant of that name is not reached.
// Callers share the reader they get with everyone else who asks for the variant. After a new
// configuration an earlier caller still holds the old reader, so it should be asked for anew and
// not kept.
SharedSequence MainParameters::GetVariant(const std::string& variant) const {
    if (variant == "STANDARD") {
        PMLogger::Info("Using standard sequnece");
        return adSequence;
    }
    if (const SharedSequence* found = adSequences.Find(variant)) {
        PMLogger::Info([&] { return "Using " + variant + " sequnece"; });
        return *found;
    }
    PMLogger::Info([&] {
        return "There is no sequence on server with this name " + variant +
               ", please check xml with configuration application will use standard sequence";
    });
    return adSequence;
}

void MainParameters::TryShowFirstCrossPromo() {
    Handle<PMCrossPromoMechanism> mechanism = PMCrossPromoMechanism::Instance();
    if (!mechanism) return;
    if (PMCrossPromoMechanism::IsAfterInitialization()) return ShowFirstCrossPromo();
    campaignsKnown = mechanism->CrossPromoAfterInitEvent.Add([this] {
        // Ends the wait first, so that a second raise of the event does not show the advert of the
        // start again.
        campaignsKnown.End();
        ShowFirstCrossPromo();
    });
}

void MainParameters::ShowFirstCrossPromo() {
    // The block is read at this moment and not when the waiting began, so one set in between still
    // counts.
    PMCrossPromoMechanism::Instance()->InitFirstAd(Platform().interstitials->AreAllAdsBlocked());
}

void MainParameters::RefreshConfig() {
    if (PublisherConfig::Instance().CanRefreshConfig()) PublisherConfig::Instance().StartLoadingConfigXml();
}

void MainParameters::RefreshConfig(const std::string& configUrl) {
    if (PublisherConfig::Instance().CanRefreshConfig())
        PublisherConfig::Instance().StartLoadingConfigXml(configUrl);
}

// Applies values already at hand, with nothing to download, but is held to the same condition as
// the other two.
void MainParameters::RefreshConfig(const TextMap& config) {
    if (PublisherConfig::Instance().CanRefreshConfig()) PublisherConfig::Instance().ApplyNewConfig(config);
}

// Strictly newer than the store. With 2.1 here and 2.0 in the store, this and DoIHaveNewestVersion
// are both true; with 2.1 in both places only the latter is; with 2.0 here and 2.1 there neither
// is.
bool MainParameters::IsInReview() const {
    return PlistLocalConfig::Instance().ActualAppVersion() >
           PublisherConfig::Instance().actualVersionOnAppstore;
}

bool MainParameters::DoIHaveNewestVersion() const {
    return PlistLocalConfig::Instance().ActualAppVersion() >=
           PublisherConfig::Instance().actualVersionOnAppstore;
}

bool MainParameters::IsFunctionalityEnable(PMFunctionality functionality) const {
    return functionalityMatrix.test(std::size_t(functionality));
}

// Shown unless the parameter says TRUE in any case of letters. It is read anew on each call, so a
// new configuration counts at once.
bool MainParameters::DisplayGameCenterIcon() const {
    const TextMap& remote = PublisherConfig::Instance().RemoteParameters();
    return !EqualsIgnoringCase(ValueOf(remote, "HIDE_GAMECENTER_ICON"), "TRUE");
}

} // namespace PM
