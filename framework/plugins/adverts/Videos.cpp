/*
 * Plays videos through the plug-in and reports to the caller and to listeners how each ended. Show
 * keeps the request in pending, announces it and starts the plug-in; the three outcome events all
 * lead to OnEnded, which empties pending and has Tell pass on the result. A key that is not
 * configured takes the shorter way through Refuse to the same Tell. GetItemConfigParameter stands
 * apart and needs no instance.
 */
#include "framework/plugins/adverts/Videos.h"

#include "engine/base/Culture.h"
#include "engine/base/Guarded.h"
#include "framework/core/Core.h"
#include "framework/core/logging/Log.h"
#include "framework/core/services/IUIService.h"
#include "framework/plugins/adverts/AdvertsService.h"
#include "framework/ui/dialogs/IMessageDialogWindow.h"
#include "framework/ui/dialogs/IPredefinedWindows.h"

namespace Nembrio::Advertisements {

using namespace engine;

DESCRIBE(VideoPlaybackResult) {
    c.VALUE(Finished).VALUE(Failed).VALUE(Canceled);
}

namespace {

Plugins::IVideo& VideoPlugin() {
    return Core::Plugins()->Ads().Video();
}

// An empty callback is allowed and is skipped.
void CallBack(const IVideos::Callback& callback, const std::string& key, VideoPlaybackResult result) {
    if (callback) Guarded("the callback of a video", [&] { callback(key, result); });
}

} // namespace

std::string Videos::GetItemConfigParameter(const std::string& videoTypeName, const std::string& parameterName,
                                           const std::string& defaultValue) {
    // A caller may come before the plug-ins exist and then gets the default.
    if (!Core::Plugins()) return defaultValue;
    std::string key = Culture::Invariant().Upper(videoTypeName + "_" + parameterName);
    std::string value = Core::Plugins()->Config().GetParameter(key);
    return value.empty() ? defaultValue : value;
}

void Videos::Initialize(Ref<AdvertsConfigNode> node) {
    // The first configuration stays until Deinitialize; subscribing twice would run every handler
    // twice.
    if (config) return;
    config = std::move(node);
    // The handler outlives this method, so it copies result and name; name points to a literal,
    // which stays valid. The variant is ignored: with one video at a time, an outcome is taken to
    // belong to pending.
    auto endWith = [this](Plugins::VariantEvent& event, VideoPlaybackResult result, const char* name) {
        pluginEvents.push_back(event.Add([=, this](const std::string&) { OnEnded(result, name); }));
    };
    Plugins::IVideo& plugin = VideoPlugin();
    endWith(plugin.ShowingSuccess, VideoPlaybackResult::Finished, "VideoShowingSuccess");
    endWith(plugin.ShowingFail, VideoPlaybackResult::Failed, "VideoShowingFail");
    endWith(plugin.ShowingCancel, VideoPlaybackResult::Canceled, "VideoShowingCancel");
    pluginEvents.push_back(
        plugin.AvailabilityChange.Add([this](const std::string& variant, bool isAvailable) {
            OnAvailabilityChange(variant, isAvailable);
        }));
}

void Videos::Deinitialize() {
    pluginEvents.clear();
    pending.reset();
    config = nullptr;
}

// Null means an unknown key or no configuration at all; Refuse and Cache check config to log which
// it was.
const VideoConfig* Videos::Find(const std::string& key) const {
    return config ? FindAdvert(config->video.configs, key) : nullptr;
}

void Videos::Show(const std::string& key, const std::string& placement, Callback callback) {
    Log::InfoFormat("Videos.Show key: {0}, placement: {1}", key, placement);
    // Whoever asked for the running video may listen to the events, and would take a failure for its own.
    if (pending) return CallBack(callback, key, VideoPlaybackResult::Failed);
    const VideoConfig* video = Find(key);
    if (!video) return Refuse(key, callback);

    // Copied because video points into the configuration, while listeners of PlaybackWillStart run
    // before the variant is used and could bring about Deinitialize.
    std::string variant = video->pmVariant;
    // Set before the event and the plug-in call: a listener that calls Show again is refused, and
    // an outcome reported during the call finds its request.
    pending = Request{*video, std::move(callback)};
    PlaybackWillStart.Raise(key);
    AdvertsService::ShowActivity();
    VideoPlugin().Show(variant, placement);
}

void Videos::Refuse(const std::string& key, const Callback& callback) {
    // Raised for a refused video too, so that listeners see a start before the PlaybackFailed that
    // Tell raises.
    PlaybackWillStart.Raise(key);
    if (config)
        Log::ErrorFormat("Videos '{0}' is not defined in Adverts Config", key);
    else
        Log::Error("Videos config is null");
    Tell(key, callback, VideoPlaybackResult::Failed);
}

void Videos::OnEnded(VideoPlaybackResult result, const char* eventName) {
    // Logged before the exchange below, which empties pending and with it the key.
    Log::InfoFormat("{0} of key:'{1}'", eventName, pending ? pending->video.key : "null");
    std::optional<Request> ended = std::exchange(pending, std::nullopt); // its callback may start the next
    // An outcome with no request behind it, such as a second event for the same video, ends here
    // without a popup, callback or event.
    if (!ended) return;
    if (result != VideoPlaybackResult::Finished && ended->video.showFailurePopups) ShowFailurePopup(result);
    Tell(ended->video.key, ended->callback, result);
    // Counterpart of ShowActivity in Show. If the callback started another video, that one has
    // already called ShowActivity by now.
    AdvertsService::HideActivity();
}

// OnEnded calls this for Failed and Canceled only, so whatever is not Failed gets the cancel text.
// Without a UI or a dialog nothing is shown.
void Videos::ShowFailurePopup(VideoPlaybackResult result) const {
    if (!Core::UI()) return;
    if (Handle<UI::IMessageDialogWindow> dialog = Core::UI()->PredefinedWindows().MessageDialogWindow())
        dialog->Show(result == VideoPlaybackResult::Failed ? config->video.failPopup
                                                           : config->video.cancelPopup);
}

void Videos::Tell(const std::string& key, const Callback& callback, VideoPlaybackResult result) {
    // The one who asked hears the result before the general listeners do.
    CallBack(callback, key, result);
    switch (result) {
    case VideoPlaybackResult::Finished: return PlaybackFinished.Raise(key);
    case VideoPlaybackResult::Failed: return PlaybackFailed.Raise(key);
    case VideoPlaybackResult::Canceled: return PlaybackCancelled.Raise(key);
    }
}

// Translates the plug-in's variant back to the key that the game uses. If several videos share a
// variant, only the first one's key is reported; an unknown variant is dropped.
void Videos::OnAvailabilityChange(const std::string& variant, bool isAvailable) {
    const std::vector<VideoConfig>& videos = config->video.configs;
    auto video = std::ranges::find(videos, variant, &VideoConfig::pmVariant);
    if (video != videos.end()) AvailabilityChanged.Raise(video->key, isAvailable);
}

void Videos::Cache(const std::string& key) {
    Log::InfoFormat("Videos.Cache {0}", key);
    if (!config) return Log::Error("Cannot cache. Videos config is null");
    const VideoConfig* video = Find(key);
    if (!video) return Log::ErrorFormat("Cannot cache. Videos '{0}' is not defined in Adverts Config", key);
    VideoPlugin().Cache(video->pmVariant);
}

bool Videos::IsAvailable(const std::string& key) {
    // Without a configuration Find gives null as well, so the answer is false and the same error
    // is logged.
    if (const VideoConfig* video = Find(key)) return VideoPlugin().IsAvailable(video->pmVariant);
    Log::ErrorFormat("Videos of type '{0}' is not defined in Adverts Config", key);
    return false;
}

} // namespace Nembrio::Advertisements
