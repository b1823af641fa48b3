/*
 * Loads playable adverts by address under the type names "interstitial" and "video" and shows them
 * through PMWKTagsBinding. What becomes of them arrives as events of PMWKTagsManager, which the
 * On... handlers turn into the provider's own events. Beside this, GetNewTagFile downloads the
 * text of an advert into the XML directory and GetTag reads it back.
 */
#include "pluginmanager/ads/IOSPMWKTagsProvider.h"

#include "engine/base/Files.h"
#include "engine/base/Log.h"
#include "engine/device/Preferences.h"
#include "engine/net/Web.h"
#include "pluginmanager/ads/PMWKTagsBinding.h"
#include "pluginmanager/common/PMLogger.h"
#include "pluginmanager/config/XmlLoader.h"
#include "pluginmanager/crosspromo/PMCrossPromoPlayableDataCollection.h"

namespace PM {

using namespace engine;

DESCRIBE(IOSPMWKTagsProvider) {
    c.Base<IProvider>();
}

namespace {

constexpr const char* ownTag = "MZ";
constexpr std::string_view usualInterstitial = "default_wk_inter_tag";
constexpr std::string_view usualVideo = "default_wk_video_tag";

// Both file methods ask this before they build a path, so no other name becomes part of one.
bool HasFile(std::string_view placement) {
    return placement == usualInterstitial || placement == usualVideo;
}

} // namespace

void IOSPMWKTagsProvider::Initialize(Handle<SceneObject> parent, const Texts&) {
    PlaceBelow(parent);
    manager = Object().CreateChild("PMWKTagsManager")->Add<PMWKTagsManager>();
    manager->PMWKTagsLoadSuccessEvent.Add(this, &IOSPMWKTagsProvider::OnLoaded);
    manager->PMWKTagsLoadFailEvent.Add(this, &IOSPMWKTagsProvider::OnLoadFailed);
    manager->PMWKTagsDisplayDidSucceedEvent.Add(this, &IOSPMWKTagsProvider::OnDisplayed);
}

void IOSPMWKTagsProvider::CacheInterstitial(const std::string&) {
    PMWKTagsBinding::LoadTag(PMCrossPromoPlayableDataCollection::GetPlayableAdUrlForInterstitial(),
                             "interstitial");
    // Goes up with the request for the load; OnDisplayed takes it down again.
    isInterstitialAvailable = true;
}

bool IOSPMWKTagsProvider::ShowAd(const std::string&) {
    PMLogger::Info("==== tags provider ShowAd");
    return PMWKTagsBinding::ShowTag("interstitial");
}

void IOSPMWKTagsProvider::CacheVideo(const std::string&) {
    PMWKTagsBinding::LoadTag(PMCrossPromoPlayableDataCollection::GetPlayableAdUrlForVideo(), "video");
    isVideoAvailable = true;
}

void IOSPMWKTagsProvider::ShowVideoForCoin(const std::string&) {
    // A refusal is raised as an event inside this call, because the method has no result; ShowAd
    // hands the same refusal back as false.
    if (!PMWKTagsBinding::ShowTag("video")) FailWhileWatchingVideoEvent.Raise();
}

void IOSPMWKTagsProvider::OnLoaded(const std::string& type) {
    PMLogger::Info("IOSPMWKTagsProvider :: LoadSucces");
    if (type == "video") VideoCachedSuccessfulEvent.Raise(ownTag);
}

void IOSPMWKTagsProvider::OnLoadFailed(const std::string& placement) {
    PMLogger::Info("IOSPMWKTagsProvider :: LoadFail");
    if (placement == usualInterstitial) InterstitialCachedFailEvent.Raise(ownTag);
    if (placement == usualVideo) VideoCachedFailEvent.Raise(ownTag);
}

// The one display event stands for the whole advert: an interstitial is reported as displayed and
// ended in one go, a video as displayed and watched. The flag goes down before the events, so a
// listener that asks finds the advert used up.
void IOSPMWKTagsProvider::OnDisplayed(const std::string& type) {
    PMLogger::Info("IOSPMWKTagsProvider :: DisplaySuccess");
    if (type == "interstitial") {
        isInterstitialAvailable = false;
        InterstitialDisplayEvent.Raise(ownTag);
        EndOfAdEvent.Raise();
    } else if (type == "video") {
        isVideoAvailable = false;
        VideoDisplayEvent.Raise(ownTag);
        VideoWatchedWithSuccessEvent.Raise(1);
    }
}

std::string IOSPMWKTagsProvider::GetTag(const std::string& placement) const {
    // The preference is set after a successful write, so without it there is nothing to read. A
    // file that can't be read gives the same empty text.
    if (!HasFile(placement) || !preferences.Has(placement)) return "";
    return ReadText(XmlLoader::GetXmlDirectoryPath() / placement).value_or("");
}

// The texts are taken by value because the routine is suspended during the download, when the
// caller's own may be gone.
Routine IOSPMWKTagsProvider::GetNewTagFile(std::string url, std::string tagName) {
    if (!HasFile(tagName)) {
        LogWarning("There is no file for the advert " + tagName);
        co_return;
    }
    HttpAnswer answer = co_await Web::Get(url);
    // A failed download leaves an earlier file and its preference as they were.
    if (!answer.Ok()) co_return;
    FileResult stored = WriteText(XmlLoader::GetXmlDirectoryPath() / tagName, answer.Text());
    if (stored)
        preferences.SetInt(tagName, 1);
    else
        LogWarning("The advert " + tagName + " could not be stored: " + stored.Why());
}

} // namespace PM
