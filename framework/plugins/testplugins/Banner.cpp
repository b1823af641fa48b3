/*
 * Plays the showing of a banner without drawing one: Show only arranges an ending for later, and
 * EndShow then sets the state and raises the event.
 */
#include "framework/plugins/testplugins/Banner.h"

#include "framework/core/logging/Log.h"
#include "framework/plugins/testplugins/Utils.h"

namespace Nembrio::TestPlugins {

void Banner::Show(const std::string& variant, Plugins::BannerPlacement placement) {
    Log::InfoFormat("Banner Show {0} @ {1}", variant, placement);
    showEvent = {[=, this] { EndShow(variant, true); }, [=, this] { EndShow(variant, false); }};
    if (!node) return Utils::InvokeAfterRealtimeRandom(showEvent.SuccessAction);
    // The configured result is read when the wait ends, so a change made meanwhile still counts.
    Utils::InvokeAfterRealtimeRandom([this] { showEvent.PerformAction(node->ads.banner.showBannerResult); });
}

void Banner::EndShow(const std::string& variant, bool succeeded) {
    // A failed show also forgets the banner shown before.
    shownVariant = succeeded ? variant : "";
    isShown = succeeded;
    (succeeded ? BannerShowSuccess : BannerShowFail).Raise(variant);
}

void Banner::Hide() {
    Log::InfoFormat("Banner Hide. Shown variant is '{0}'", shownVariant);
    shownVariant.clear();
    isShown = false;
    BannerHide.Raise();
}

} // namespace Nembrio::TestPlugins
