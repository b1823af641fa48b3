/*
 * Loads a JSON document of campaigns from a remembered address, hands its parts to their users and
 * decides once whether an advert greets the player. StartCrossPromoMechanism creates the single
 * instance and starts the first Download; Load, then ParseCrossPromoConfig, lead to
 * EndInitialization, which failures reach too, so that waiting callers go on. RefreshConfig stores
 * a new address and downloads at once or after the running download. The greeting runs beside
 * this: InitFirstAd starts DecideFirstAd, which waits for a fitting moment before it settles the
 * question.
 */
#include "pluginmanager/crosspromo/PMCrossPromoMechanism.h"

#include "engine/base/Clock.h"
#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/device/Preferences.h"
#include "engine/net/Web.h"
#include "framework/core/Core.h"
#include "framework/core/services/IActivityService.h"
#include "framework/core/services/IStateService.h"
#include "framework/core/services/IUIService.h"
#include "pluginmanager/api/PluginManager.h"
#include "pluginmanager/common/PMLogger.h"
#include "pluginmanager/crosspromo/ConfigOverride.h"
#include "pluginmanager/crosspromo/CreativeDownload.h"
#include "pluginmanager/crosspromo/CrossPromoInterstitials.h"
#include "pluginmanager/crosspromo/CrossPromoStrips.h"
#include "pluginmanager/crosspromo/CrossPromoVideos.h"
#include "pluginmanager/crosspromo/PMCrossPromoMusicDataCollection.h"
#include "pluginmanager/crosspromo/PMCrossPromoObject.h"

namespace PM {

using namespace engine;

DESCRIBE(PMCrossPromoMechanism) {
    c.Base<Component>();
}

namespace {

constexpr std::string_view documentKey = "PM_CP_CONF"; // the address that was used last

// Before, an advert would lie over the loading screen, and the configuration might still change.
bool CanGreet() {
    if (!PluginManager::IsPluginManagerReady()) return false;
    bool isGameLoading = Core::States() && Core::States()->IsSwitchingState();
    bool isGameBusy = Core::Activity() && Core::Activity()->IsEntered();
    return !isGameLoading && !isGameBusy && (!Core::UI() || Core::UI()->GetCurrentFocusedWindow());
}

} // namespace

void PMCrossPromoMechanism::StartCrossPromoMechanism(Handle<SceneObject> parent) {
    if (instance) return;
    instance = parent->CreateChild("PMCPMechanism")->Add<PMCrossPromoMechanism>();
    instance->Initialize();
}

void PMCrossPromoMechanism::Initialize() {
    screen = Object().Add<PMCrossPromoObject>();
    interstitials = Object().Add<CrossPromoInterstitials>();
    interstitials->Initialize(screen);
    strips = Object().Add<CrossPromoStrips>();
    strips->Initialize(screen);
    videos = Object().Add<CrossPromoVideos>();
    interstitialVideos = Object().Add<CrossPromoVideos>();
    // Both stores are of the same class; only this kind sets the one for interstitials apart from
    // the one for rewards.
    interstitialVideos->kind = PromotionKind::InterstitialVideo;

    PMLogger::Info("Start PM Cross Promo Mechanism Initialization");
    // A remembered address wins over the delivered one, so an address that came through
    // RefreshConfig outlasts a restart.
    if (!preferences.Has(documentKey)) {
        std::string delivered = PluginManager::GetLocalParameter(documentKey);
        if (!delivered.empty()) preferences.SetText(documentKey, delivered);
    }
    Download(true);
    PMLogger::Info("End PM Cross Promo Mechanism Initialization");
}

// Without an address there are no campaigns.
void PMCrossPromoMechanism::Download(bool isFirst) {
    lastRefreshTime = Clock::LocalNow();
    afterInitialization = false;
    // The address is read from the preferences each time, so a delayed refresh takes the latest
    // one stored.
    loadingUrl = preferences.GetText(documentKey);
    Start(Load(loadingUrl, isFirst));
}

Routine PMCrossPromoMechanism::Load(std::string url, bool isFirst) {
    if (url.empty()) {
        // Waits for the end of the frame, so that the event isn't raised while
        // StartCrossPromoMechanism is still running.
        co_await EndOfFrame();
        EndInitialization();
        co_return;
    }
    PMLogger::Info([&] { return "Start PM Cross Promo Downloading Config " + url; });
    // The language is joined on with a question mark, so the address must not bring a query of its
    // own.
    Answer<HttpAnswer> download = Web::Get(url + "?lang=" + PluginManager::GetDeviceLocalization());
    HttpAnswer answer = co_await download;
    lastRefreshTime = Clock::LocalNow();
    if (answer.Ok()) {
        co_await RealSeconds(0.25);
        ParseCrossPromoConfig(answer.Text(), isFirst);
    } else {
        PMLogger::Warning(
            [&] { return "WARNING problem with connections to get cross promo config: " + url; });
        EndInitialization();
    }
}

void PMCrossPromoMechanism::EndInitialization() {
    // Both fields change before the event, because a waiting refresh starts the next Download from
    // inside it and sets them again.
    loadingUrl.clear();
    afterInitialization = true;
    CrossPromoAfterInitEvent.Raise();
}

void PMCrossPromoMechanism::RefreshConfig(const std::string& url) {
    if (url.empty()) return;
    // Stored before the checks below, so the next start uses this address even if nothing is
    // downloaded now.
    preferences.SetText(documentKey, url);
    if (url == loadingUrl) return;
    if (afterInitialization) return Download(false);
    // Two downloads never overlap here. If B and then C are asked for while A is loading, C is
    // what stands in the preferences when A has ended, so C is loaded.
    refreshing = CrossPromoAfterInitEvent.Add([this] {
        refreshing.End();
        Download(false);
    });
}

// What can't be read leaves all as it was. A fault further in keeps what stands before it.
void PMCrossPromoMechanism::ParseCrossPromoConfig(const std::string& text, bool isFirst) {
    try {
        JsonValue document = JsonValue::Read(text);
        if (document.Kind() != JsonKind::Object) throw std::runtime_error("it is no object");
        ReadDocument(document);
        CrossPromoInitSuccessEvent.Raise();
        // A later document may find the greeting still undecided and asks again; InitFirstAd does
        // nothing once it has been settled.
        if (!isFirst) InitFirstAd(false);
    } catch (const std::exception& error) {
        LogWarning("WARNING EXCEPTION while parsing Cross Promo " + std::string(error.what()));
    }
    EndInitialization();
    PMLogger::Info("End Parsing Cross Promo Config");
}

void PMCrossPromoMechanism::ReadDocument(const JsonValue& document) {
    // Happens only after the text was read as an object. A fault further down therefore leaves the
    // new campaigns read so far, not the old ones.
    campaigns.clear();
    if (document.Has("cross")) {
        // The picture arrives later and on its own; until then, or if it fails, interstitials keep
        // the cross they had.
        DownloadPicture(document["cross"].Text()).Then(this, [this](const PictureAnswer& cross) {
            if (cross.Value()) screen->SetCross(cross.Value());
        });
    }
    auto readKeywords = [&](const char* name, std::shared_ptr<AdSequenceReader>& sequence,
                            PMSequenceType type) {
        if (!document.Has(name)) return; // that of an earlier document stays
        sequence = std::make_shared<AdSequenceReader>(document[name].Text(), "CROSS_PROMO", type);
        sequence->SortByPriorities();
    };
    readKeywords("interstitialKeywordsSequence", interstitialKeywordsSequence, PMSequenceType::Interstitial);
    readKeywords("videoKeywordsSequence", videoKeywordsSequence, PMSequenceType::Video);
    readKeywords("bannerKeywordsSequence", bannerKeywordsSequence, PMSequenceType::Interstitial);
    // Tracks come before campaigns, so a track that makes Add throw leaves the document without
    // any campaign.
    for (const JsonValue& track : document["radioTracks"].Items())
        PMCrossPromoMusicDataCollection::Add(track);
    for (const JsonValue& campaign : document["campaigns"].Items()) {
        if (!campaign.Has("name") || !campaign.Has("applications"))
            throw std::runtime_error("a campaign has no \"name\" or no \"applications\"");
        // Of two campaigns with the same name the first one stays, as try_emplace doesn't replace
        // an entry.
        campaigns.try_emplace(campaign["name"].Text(), campaign["applications"], document["domain"].Text(),
                              document["tracker"].Text());
    }
    // Comes last, so the changes are passed on only when all campaigns could be read.
    if (document.Has("configOverride")) OverrideConfig(ReadConfigOverride(document["configOverride"]));
}

// The first document comes before the plug-in manager is ready, which waits for it.
void PMCrossPromoMechanism::OverrideConfig(ValueMap changes) {
    if (PluginManager::IsPluginManagerReady()) return ConfigUpdateEvent.Raise(changes);
    overriding = PluginManager::PluginManagerIsReadyEvent.Add([this, changes = std::move(changes)] {
        // Ending the subscription may destroy this function together with the map it captured, so
        // a copy is taken first.
        ValueMap kept = changes;
        overriding.End();
        ConfigUpdateEvent.Raise(kept);
    });
}

// The pointer leads into the map and is valid only until the next document clears it, so don't
// keep it across a refresh.
PMCrossPromoCampaign* PMCrossPromoMechanism::Campaign(const std::string& location) {
    auto found = campaigns.find(location);
    return found == campaigns.end() ? nullptr : &found->second;
}

void PMCrossPromoMechanism::InitFirstAd(bool blockAllAds) {
    if (!isFirstInit) return;
    deciding.Stop(); // the latest question counts
    deciding = Start(DecideFirstAd(blockAllAds));
}

Routine PMCrossPromoMechanism::DecideFirstAd(bool blockAllAds) {
    if (!CanGreet()) co_await Until(CanGreet);
    PMLogger::Info([this] {
        return Format(
            "PMCrossPromoMechanism InitFirstAd isInReview={0} afterFirstConfig={1} isFirstInit={2}  "
            "PM_CP_START_ON={3} BLOCK_AFTER_INAPP={4}",
            PluginManager::IsInReview(), afterFirstConfig, isFirstInit,
            preferences.GetText("PM_CP_START_ON", "TRUE"), preferences.GetInt("PM_BLOCK_ADS_AFTER_INAPP"));
    });
    // Returns with isFirstInit still true, so a later InitFirstAd can ask again once
    // SetAfterFirstConfig(true) was called.
    if (!afterFirstConfig) {
        PMLogger::Info("PMCrossPromoMechanism, first config is still not loaded.");
        co_return;
    }
    // From here the question is settled, even when the answer below is no.
    isFirstInit = false;
    // Every condition has to hold. With PM_CP_AFTER_WHICH_START at 3, for instance, the second
    // start shows nothing and the third may; an unset number of starts counts as 1.
    bool isWanted =
        preferences.GetText("PM_CP_START_ON") != "FALSE" &&
        preferences.GetInt("PM_BLOCK_ADS_AFTER_INAPP") != 1 && !blockAllAds &&
        PluginManager::GetGameState() != PM::GameState::Gameplay && !PluginManager::IsInReview() &&
        preferences.GetInt("PM_NUMBER_OF_STARTS", 1) >= preferences.GetInt("PM_CP_AFTER_WHICH_START");
    if (isWanted) ShowFirstAd();
}

void PMCrossPromoMechanism::ShowFirstAd() {
    PMLogger::Info("PMCrossPromoMechanism OnCrossPromoInitSuccess FIRST Interstitial");
    // Set before anything is shown, because EndFirstAd ignores an ending while this is false.
    firstInterstitialOn = true;
    if (preferences.GetText("PM_CP_START_IS_VIDEO") != "TRUE") {
        InterstitialWillShowEvent.Raise();
        return interstitials->ShowInterstitial("DEFAULT", true);
    }
    if (!videos->Load("DEFAULT")) return EndFirstAd(false);
    PluginManager::TriggerBackFromBackground();
    videos->Show();
}

void PMCrossPromoMechanism::EndFirstAd(bool hasFailed) {
    // The flag is cleared either way; a failure is noted only if the greeting was under way, and
    // TakeCancelFail hands it out once.
    if (std::exchange(firstInterstitialOn, false) && hasFailed) cancelFail = true;
}

} // namespace PM
