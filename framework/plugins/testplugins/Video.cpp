/*
 * Plays a pretend video: Show marks it as showing and raises ShowingStart, a wait from Utils
 * follows, and EndShow clears the mark and raises the outcome.
 */
#include "framework/plugins/testplugins/Video.h"

#include "framework/core/logging/Log.h"
#include "framework/plugins/testplugins/AdInfo.h"
#include "framework/plugins/testplugins/Utils.h"

namespace Nembrio::TestPlugins {

void Video::Show(const std::string& variant) {
    shownVariant = variant;
    isShowing = true;
    ShowingStart.Raise(variant);
    // The lambdas copy the variant, since the caller's string may be gone when the wait ends.
    showEvent = {[=, this] { EndShow(variant, ShowingSuccess); },
                 [=, this] { EndShow(variant, ShowingFail); },
                 [=, this] { EndShow(variant, ShowingCancel); }};
    if (!node) return Utils::InvokeAfterRealtimeRandom(showEvent.SuccessAction, 0.3f, 0.5f);
    // The result is read from the node when the wait ends, so it can still be changed during the
    // show.
    Utils::InvokeAfterRealtimeRandom([this] { showEvent.PerformAction(node->ads.video.showVideoResult); });
}

void Video::EndShow(const std::string& variant, Plugins::VariantEvent& outcome) {
    if (node) shownVariant.clear();
    isShowing = false;
    // The address of the event tells success from the other two outcomes.
    lastShown = std::make_shared<AdInfo>(&outcome == &ShowingSuccess ? "TestVideo" : "", variant);
    outcome.Raise(variant);
}

void Video::Cache(const std::string& variant) {
    Log::InfoFormat("Cache video '{0}'", variant);
}

} // namespace Nembrio::TestPlugins
