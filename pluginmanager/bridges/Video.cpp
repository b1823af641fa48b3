/*
 * Follows one rewarded video at a time: Show records it in current, raises ShowingStart and asks
 * the plug-in manager for it. The manager's events then fill in the record, and its three outcome
 * events all lead to OnEnded, which raises the outcome and clears the state. Events of videos that
 * were started elsewhere arrive here too, and find no current.
 */
#include "pluginmanager/bridges/Video.h"

#include "framework/core/logging/Log.h"
#include "pluginmanager/api/PluginManager.h"

namespace PM::CoreModule {

using Nembrio::Log;

void Video::Initialize() {
    Follow(PluginManager::VideoDisplayedEvent, [this](const std::string& provider) {
        if (current) current->providerId = provider;
    });
    Follow(PluginManager::VideoClickedEvent, [this](const std::string&) {
        if (current) current->wasClicked = true;
    });
    Follow(PluginManager::VideoWatchedWithSuccessEvent,
           [this](int) { OnEnded(ShowingSuccess, "VideoWatchedWithSuccessEvent"); });
    Follow(PluginManager::VideoWatchingCancelledEvent,
           [this] { OnEnded(ShowingCancel, "VideoWatchingCancelledEvent"); });
    Follow(PluginManager::FailWhileWatchingVideoEvent,
           [this] { OnEnded(ShowingFail, "FailWhileWatchingVideoEvent"); });
}

void Video::Show(const std::string& variant) {
    PrepareVideoShow(variant);
    PluginManager::ShowVideoForCoin(variant);
}

void Video::Show(const std::string& variant, const std::string& placement) {
    PrepareVideoShow(variant);
    PluginManager::ShowVideoForCoin(variant, placement);
}

void Video::PrepareVideoShow(const std::string& variant) {
    Log::InfoFormat("PluginManager.ShowVideoForCoin '{0}'", variant);
    // A request during another one keeps the first record and raises no second ShowingStart.
    if (current) return;
    shownVariant = variant;
    isShowing = true;
    current = std::make_shared<AdInfo>(variant);
    ShowingStart.Raise(variant);
    bool nobodyWillAnswer = !PluginManager::Instance();
    // Without a manager no outcome event would come and isShowing would stay true. The failure is
    // posted, not called, so that Show returns before the handlers run.
    if (nobodyWillAnswer) InNextFrame([this] { OnEnded(ShowingFail, "No manager"); });
}

void Video::Cache(const std::string& variant) {
    PluginManager::CacheVideo(variant);
}

bool Video::IsAvailable(const std::string& variant) {
    if (variant.empty()) return false;
    bool isAvailable = PluginManager::IsAnyVideoAdAvailable(variant, true);
    // The exchange stores the new answer and gives the old one, which is false for a variant not
    // asked for before. So answers of false, true, true raise the event once, at the second.
    if (std::exchange(lastAvailable[variant], isAvailable) != isAvailable)
        AvailabilityChange.Raise(variant, isAvailable);
    return isAvailable;
}

void Video::OnEnded(const Nembrio::Plugins::VariantEvent& outcome, const char* eventName) {
    Log::InfoFormat("PluginManager.{0}", eventName);
    // Emptied before the outcome is raised, so that a handler that calls Show gets a record of its
    // own.
    std::shared_ptr<const AdInfo> ended = std::exchange(current, nullptr);
    // Compared by address, since outcome is one of this object's own events. A failed video leaves
    // lastShown as it was.
    if (&outcome != &ShowingFail) lastShown = ended;
    std::string variant = ended ? ended->variant : "";
    outcome.Raise(variant);
    if (!ended && outcome.HasHandlers()) {
        Log::Warning("You are listening to Core.GetService<IPluginsService>().Ads.Video events, but you are "
                     "calling ShowVideo from external place.");
    }
    // Called for its side effect: AvailabilityChange is raised if the answer for this variant is
    // now another. An empty variant returns at once.
    IsAvailable(variant);
    // A handler may have begun the next video, whose shownVariant and isShowing must then stay.
    bool hasNextBegun = current != nullptr;
    if (hasNextBegun) return;
    shownVariant.clear();
    isShowing = false;
}

} // namespace PM::CoreModule
