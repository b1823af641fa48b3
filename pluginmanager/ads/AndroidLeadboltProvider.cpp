/*
 * Caches interstitials and videos at the network and shows them once they are there. Initialize
 * starts the session and joins the network's five events; requests then set flags, and the
 * network's reports, told apart by placement, move these on and raise the game's events. An
 * interstitial goes from caching to cached to shown and back, and a video has flags of its own.
 * Outcomes that end a showing are put off to the next frame, so listeners don't run inside the
 * network's callback.
 */
#include "pluginmanager/ads/AndroidLeadboltProvider.h"

#include "engine/base/Log.h"
#include "engine/base/Number.h"
#include "engine/device/Device.h"
#include "engine/scene/Application.h"
#include "pluginmanager/common/PMLogger.h"
#include "pluginmanager/partners/Leadbolt.h"

namespace PM {

using namespace engine;

namespace {

const std::string leadboltTag = "LB";
// Both module names are sent with the requests and compared with the placement in the reports, so
// they have to match what the network uses.
const std::string interstitialModule = "inapp";
const std::string videoModule = "video";

} // namespace

DESCRIBE(AndroidLeadboltProvider) {
    c.Base<IProvider>();
}

void AndroidLeadboltProvider::Initialize(Handle<SceneObject> parent, const Texts& ids) {
    PMLogger::Info("START LEADBOLT INITIALIZE");
    PlaceBelow(parent);
    auto& network = Device::Get<partners::Leadbolt>();
    network.StartSession(ids.empty() ? "" : ids[0]);
    network.mediaFinished.Add(this, &AndroidLeadboltProvider::MediaFinished);
    network.moduleCached.Add(this, &AndroidLeadboltProvider::ModuleCached);
    network.moduleClosed.Add(this, &AndroidLeadboltProvider::ModuleClosed);
    network.moduleFailed.Add(this, &AndroidLeadboltProvider::ModuleFailed);
    network.moduleLoaded.Add(this, &AndroidLeadboltProvider::ModuleLoaded);
    isInitialized = true;
    PMLogger::Info("END LEADBOLT INITIALIZE");
}

bool AndroidLeadboltProvider::ShowAd(const std::string& variant) {
    // While an advert is being cached a second request would gain nothing, so the caller is just
    // refused.
    if (!isInitialized || adWhileCaching) return false;
    LogInfo("LB : ShowAd : " + engine::ToText(isAdCached));
    if (!isAdCached) {
        LogInfo("LB : ShowAd : NO : " + engine::ToText(adWhileCaching));
        // CacheInterstitial refuses while this is set. Clearing it lets a new advert be fetched
        // even if the last one's closing was never told.
        isAdShown = false;
        CacheInterstitial(variant);
        return false;
    }
    FalseBackFromBackgroundEvent.Raise();
    isAdShown = true;
    isAdCached = false;
    LogInfo("LB : ShowAd : YES ");
    Device::Get<partners::Leadbolt>().LoadModule(interstitialModule);
    return true;
}

void AndroidLeadboltProvider::CacheInterstitial(const std::string& variant) {
    if (!isInitialized || isAdCached || isAdShown || adWhileCaching) return;
    ReportRequest(leadboltTag, variant);
    LogInfo("LB : CacheInterstitial : in if");
    // Set before the request goes out, since ModuleCached ignores an interstitial that finds this
    // flag clear.
    adWhileCaching = true;
    adReply.Begin(*this, &AndroidLeadboltProvider::AdNotCached);
    Device::Get<partners::Leadbolt>().CacheModule(interstitialModule);
}

void AndroidLeadboltProvider::CacheVideo(const std::string& variant) {
    if (!isInitialized || videoCached) return;
    ReportVideoRequest(leadboltTag, variant);
    videoWhileCaching = true;
    Device::Get<partners::Leadbolt>().CacheModule(videoModule);
}

void AndroidLeadboltProvider::ShowVideoForCoin(const std::string&) {
    if (!isInitialized) return;
    // A cached video serves one showing, so the flag is taken back here. Without one the caller
    // hears of it through the failure event, as the method returns nothing.
    if (!std::exchange(videoCached, false)) return FailVideo();
    // Cleared for the new video; left over from an earlier one, it would keep ModuleClosed from
    // telling a failure.
    videoWasViewed = false;
    FalseBackFromBackgroundEvent.Raise();
    Device::Get<partners::Leadbolt>().LoadModule(videoModule);
}

void AndroidLeadboltProvider::FailVideo() {
    AfterReal(0, {this, [this] { FailWhileWatchingVideoEvent.Raise(); }});
}

void AndroidLeadboltProvider::ModuleLoaded(const std::string& placement) {
    PMLogger::Info([&] { return "LB : onModuleLoadedEvent : " + placement; });
    if (placement == interstitialModule) ReportDisplay(leadboltTag);
    if (placement == videoModule) ReportVideoDisplay(leadboltTag);
}

void AndroidLeadboltProvider::ModuleCached(const std::string& placement) {
    PMLogger::Info([&] { return "LB : onModuleCachedEvent : " + placement; });
    // Only an awaited advert counts. One that comes after AdNotCached has given up, or is reported
    // twice, changes nothing.
    if (placement == interstitialModule && std::exchange(adWhileCaching, false)) {
        isAdCached = true;
        adReply.End();
        ReportCached(leadboltTag);
    }
    if (placement == videoModule && std::exchange(videoWhileCaching, false)) {
        videoCached = true;
        ReportVideoCached(leadboltTag);
    }
}

void AndroidLeadboltProvider::ModuleFailed(const std::string& placement, const std::string& why,
                                           bool whileCaching) {
    PMLogger::Info([&] {
        return "LB : onModuleFailedEvent : " + placement + " : " + why + " : " + engine::ToText(whileCaching);
    });
    if (placement == interstitialModule) {
        // A failure while caching concerns only the cache and its report; a later one means the
        // showing failed, and the game is told.
        if (whileCaching) {
            AdNotCached();
        } else {
            isAdShown = false;
            AfterReal(0, {this, [this] { AdFailEvent.Raise(); }});
        }
    } else if (placement == videoModule) {
        if (!whileCaching) return FailVideo();
        videoCached = videoWhileCaching = false;
        ReportVideoNotCached(leadboltTag);
    }
}

void AndroidLeadboltProvider::AdNotCached() {
    adReply.End();
    isAdCached = adWhileCaching = false;
    ReportNotCached(leadboltTag);
}

void AndroidLeadboltProvider::ModuleClosed(const std::string& placement) {
    PMLogger::Info([&] { return "LB : onModuleClosedEvent : " + placement; });
    if (placement == interstitialModule) {
        // With all three clear, the next CacheInterstitial or ShowAd can start a new request.
        adWhileCaching = isAdShown = isAdCached = false;
        AfterReal(0, {this, [this] { EndOfAdEvent.Raise(); }});
    } else if (placement == videoModule) {
        videoCached = videoWhileCaching = false;
        // A video closed before MediaFinished came has failed. If MediaFinished came first, it has
        // told the outcome already, and nothing more is raised.
        if (!std::exchange(videoWasViewed, false)) FailVideo();
    }
}

void AndroidLeadboltProvider::MediaFinished(bool wasSeen) {
    PMLogger::Info([=] { return "LB : onMediaFinishedEvent : " + engine::ToText(wasSeen); });
    // Set for a video that wasn't seen as well: its failure is told here, and ModuleClosed must
    // not tell it again.
    videoWasViewed = true;
    if (!wasSeen) return FailVideo();
    if (application.IsQuitting()) return VideoWatchedWithSuccessEvent.Raise(1); // there is no next frame
    AfterReal(0, {this, [this] { VideoWatchedWithSuccessEvent.Raise(1); }});
}

} // namespace PM
