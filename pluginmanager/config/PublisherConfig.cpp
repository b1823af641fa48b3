/*
 * Follows a chain of remote documents from the main one through the campaigns and gathers their
 * values. StartLoadingConfigXml asks XmlLoader for the main document, whose load event leads to
 * ApplyNewConfig; that stacks the document and either loads the campaign it names or announces the
 * end of the chain. LoadAllConfigsFromStack then merges the stack into the remote parameters. The
 * stack also tells the main document from a campaign, so it has to be empty before a new chain
 * begins. Reading counts as going on until SetXmlWasRead is called.
 */
#include "pluginmanager/config/PublisherConfig.h"

#include "engine/base/Clock.h"
#include "engine/base/Files.h"
#include "engine/base/Number.h"
#include "engine/base/Text.h"
#include "engine/device/Preferences.h"
#include "pluginmanager/api/PluginManager.h"
#include "pluginmanager/common/AndroidUtilitiesManager.h"
#include "pluginmanager/common/PMLogger.h"
#include "pluginmanager/config/Campaign.h"
#include "pluginmanager/config/PlistLocalConfig.h"
#include "pluginmanager/config/XmlLoader.h"
#include "pluginmanager/crosspromo/PMCrossPromoMechanism.h"

namespace PM {

using namespace engine;

namespace {

// For the next start, whose first advert comes before any document.
void StoreFirstAdvert(const TextMap& config) {
    if (ValueOf(config, "PM_CP_START_ON") == "FALSE") preferences.SetText("PM_CP_START_ON", "FALSE");
    if (const std::string* isVideo = config.Find("PM_CP_START_IS_VIDEO"))
        preferences.SetText("PM_CP_START_IS_VIDEO", *isVideo == "TRUE" ? "TRUE" : "FALSE");
    if (std::optional<int> start = ParseInt(ValueOf(config, "PM_CP_AFTER_WHICH_START")))
        preferences.SetInt("PM_CP_AFTER_WHICH_START", *start);
}

} // namespace

PublisherConfig& PublisherConfig::Instance() {
    static PublisherConfig instance;
    return instance;
}

// Subscribes for good to the one loader, which is dereferenced here and so must have been set by
// XmlLoader::Init.
PublisherConfig::PublisherConfig() : lastConfigRefresh(Clock::LocalNow()) {
    XmlLoader& loader = *XmlLoader::Instance();
    subscriptions.push_back(
        loader.XmlLoadEvent.Add([this](const TextMap& config) { ApplyNewConfig(config); }));
    subscriptions.push_back(
        loader.XmlLoadFailEvent.Add([this](const std::string& url) { ConfigXmlReadFail(url); }));
    subscriptions.push_back(loader.XmlDownloadFailEvent.Add([this] { isConfigDownloaded = false; }));
    subscriptions.push_back(loader.XmlDownloadSuccessEvent.Add([this] { isConfigDownloaded = true; }));
}

// Runs again for each document of the chain, so the refresh time is that of the latest one.
// Nothing but SetXmlWasRead takes the flag back; until then CanRefreshConfig says no, even after a
// failure.
void PublisherConfig::BeginReading() {
    lastConfigRefresh = Clock::LocalNow();
    readingXml = true;
}

void PublisherConfig::StartLoadingConfigXml() {
    // The other overload stores the address it gets, so a tester's document remains the main one
    // for later loads in this run, even if it was chosen for one start only.
    StartLoadingConfigXml(PlistLocalConfig::TakeStartConfig(xmlUrl));
}

void PublisherConfig::StartLoadingConfigXml(const std::string& configUrl) {
    PMLogger::Info([&] {
        return "StartLoadingConfigXml at " + engine::ToText(Clock::LocalNow()) + ": " +
               XmlLoader::DeleteUrlParameters(configUrl);
    });
    BeginReading();
    xmlUrl = configUrl;
    XmlLoader::Instance()->LoadXml(configUrl);
}

bool PublisherConfig::CanRefreshConfig() const {
    if (readingXml) PMLogger::Info("RefreshConfig not available at this moment, try later");
    return !readingXml;
}

void PublisherConfig::ApplyNewConfig(const TextMap& config) {
    PMLogger::Info([] { return "ApplyNewConfig at " + engine::ToText(Clock::LocalNow()); });
    BeginReading();
    PMCrossPromoMechanism::SetAfterFirstConfig(true);
    // Pushed before the size is looked at: a size of one means that this is the main document.
    received.push_back(config);
    bool isMain = received.size() == 1;
    if (isMain) loaded.clear();
    StoreFirstAdvert(config);
    // A review leaves out the rest: no promotion, no blocked providers and no GotNewConfigEvent
    // for this document. The chain goes on with the review campaign.
    if (TurnsToReview(config, isMain)) return LoadCampaign(ValueOf(config, "REVIEW_CAMPAIGN"));

    std::string promotion = ValueOf(config, "PM_CROSS_PROMO_CONFIG");
    if (isMain && !promotion.empty()) {
        // An unchanged promotion needs no refresh, so the first advert may be tried at once.
        if (promotion == preferences.GetText("PM_CP_CONF"))
            TryShowFirstCPEvent.Raise();
        else if (Handle<PMCrossPromoMechanism> mechanism = PMCrossPromoMechanism::Instance())
            mechanism->RefreshConfig(promotion);
    }
    BlockProviders(config);
    Campaign next = Campaign::NamedBy(config);
    if (next.isAddress) PMLogger::Info("Load XML Campaign from url");
    if (next.name.empty())
        AllConfigXmlsInterpretationEvent.Raise();
    else
        next.isAddress ? LoadFurther(next.name) : LoadCampaign(next.name);
    GotNewConfigEvent.Raise(config);
}

// A version that the store does not have yet gets documents of its own.
bool PublisherConfig::TurnsToReview(const TextMap& config, bool isMain) {
    const std::string* text = config.Find("ACTUAL_VERSION_ON_APPSTORE");
    if (!text) return false;
    std::optional<Version> version = text->empty() ? Version() : Version::Read(*text);
    if (!version) {
        LogWarning("The configuration's ACTUAL_VERSION_ON_APPSTORE is no version: " + *text);
        return false;
    }
    if (isMain && !text->empty()) actualVersionOnAppstore = *version;
    return version < PlistLocalConfig::Instance().ActualAppVersion() &&
           !ValueOf(config, "REVIEW_CAMPAIGN").empty();
}

void PublisherConfig::BlockProviders(const TextMap& config) {
    // On SDK level 33 the key is PM_BLOCK_AD_API_33, and its value "a;b" blocks the providers a
    // and b.
    std::string key = "PM_BLOCK_AD_API_" + ToText(AndroidUtilitiesManager::Instance()->GetSDKVersion());
    PMLogger::Info([&] { return "PM Try Block Ad: " + key; });
    if (const std::string* tags = config.Find(key)) {
        PMLogger::Info([&] { return "PM Block Ad: " + *tags; });
        BlockProvidersEvent.Raise(Split(*tags, ";"));
    }
}

void PublisherConfig::LoadCampaign(const std::string& name) {
    PMLogger::Info([&] { return "LoadXmlWithName: " + name; });
    // The two parts are joined as they are, so ftp_url has to bring its own closing slash.
    std::string url = PluginManager::GetLocalParameter("ftp_url") + name;
    preferences.SetText("PMLoadedCampaign", url);
    LoadFurther(url);
}

// One that was there already ends the chain, or it would never end.
void PublisherConfig::LoadFurther(const std::string& url) {
    // If the main document names A, A names B and B names A again, the second insertion of A fails
    // and the chain ends with all three documents on the stack.
    if (loaded.insert(url).second)
        XmlLoader::Instance()->LoadXml(url);
    else
        AllConfigXmlsInterpretationEvent.Raise();
}

void PublisherConfig::ConfigXmlReadFail(const std::string& url) {
    PMLogger::Info([&] { return "FAILED to load XML from server: " + XmlLoader::DeleteUrlParameters(url); });
    // Forgets the remembered campaign only if it is the one that failed; another address leaves it
    // in place.
    if (url == preferences.GetText("PMLoadedCampaign")) preferences.Delete("PMLoadedCampaign");
    received.clear(); // what comes next is a main document again
    // Once a configuration has been read, a later failure keeps the values in use and only reports
    // itself.
    if (!xmlWasRead) {
        PMLogger::Info("Xml was not read", LogPriority::Low);
        InitDefaultXmlParams();
        preferences.SetInt("HAVE_XML_FROM_SERVER", 0);
        LoadSequencesEvent.Raise({});
    }
    RefreshConfigFailEvent.Raise();
}

// Falls back on what the preferences hold. The flags are stored as numbers, and only 1 means on.
void PublisherConfig::InitDefaultXmlParams() {
    PMLogger::Info("InitDefaultXmlParams");
    delayBetweenAds = preferences.GetFloat("delayBetweenAds", 5);
    delayBeforeFirstAdInFirstSession = preferences.GetFloat("delayBeforeFirstAdInFirstSession");
    delayBeforeFirstAd = preferences.GetFloat("delayBeforeFirstAd");
    noAdsInFirstSession = preferences.GetInt("noAdsInFirstSession") == 1;
    updateString = preferences.GetText("updateString", "Bug fix");
    doubleAdsOn = preferences.GetInt("doubleAdsOn") == 1;
    InitDefaultXmlParamsEvent.Raise();
}

void PublisherConfig::TryGetLocalXml() {
    PMLogger::Info("TryGetLocalXml", LogPriority::Low);
    std::optional<TextMap> config;
    try {
        config = PlistLocalConfig::LoadPlistFile("PluginManager/LocalConfig.xml");
    } catch (const std::exception& error) {
        PMLogger::Info([&] {
            return "Exception while parsing local XML: Local version of XML don't exist " +
                   std::string(error.what());
        });
    }
    // A missing file, a broken one and one without a dictionary all end here, with an empty map
    // for the listeners.
    if (!config) return LoadSequencesEvent.Raise({});
    // Replaces the stack without going through ApplyNewConfig, so a local document starts no
    // campaign, review or blocking.
    received = {*config};
    AllConfigXmlsInterpretationEvent.Raise();
}

void PublisherConfig::SetXmlWasRead() {
    readingXml = false;
    xmlWasRead = true;
}

// Goes from the last campaign back to the main document, and each Set overwrites: if a campaign
// says 9 and the main document 5, 5 remains. It empties the stack, which makes the next document a
// main one. Older parameters stay unless ClearRemoteParameters ran before.
void PublisherConfig::LoadAllConfigsFromStack() {
    for (; !received.empty(); received.pop_back()) {
        for (const auto& [key, value] : received.back()) remoteParameters.Set(key, value);
    }
}

// Written straight over the merged values, so a difference wins even against the main document
// until the next merge.
void PublisherConfig::UpdateConfigWithDiff(const ValueMap& diff) {
    for (const auto& [key, value] : diff) remoteParameters.Set(key, value.ToText());
}

} // namespace PM
