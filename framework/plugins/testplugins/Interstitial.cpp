/*
 * Simulates showing an interstitial. Show announces it, marks it as shown, stores a successful and
 * a failed ending in showEvent and starts a wait; when that is over, the configured result picks
 * the ending, and EndShow updates the state and raises the matching event. Without a node the
 * ending is a success.
 */
#include "framework/plugins/testplugins/Interstitial.h"

#include "framework/core/logging/Log.h"
#include "framework/plugins/testplugins/AdInfo.h"
#include "framework/plugins/testplugins/Utils.h"

namespace Nembrio::TestPlugins {

namespace {

constexpr const char* InterstitialProvider = "TestInterstitial";

} // namespace

void Interstitial::Show(const std::string& variant) {
    lastShownVariant = variant;
    InterstitialWillShow.Raise(variant);
    isShown = true;
    // The variant is captured by copy, because the caller's string may be gone when the wait ends.
    showEvent = {[=, this] { EndShow(variant, true); }, [=, this] { EndShow(variant, false); }};
    if (!node) return Utils::InvokeAfterRealtimeRandom(showEvent.SuccessAction, 0.2f, 0.8f);
    Utils::InvokeAfterRealtimeRandom(
        [this] { showEvent.PerformAction(node->ads.interstitial.showInterstitialResult); });
}

void Interstitial::EndShow(const std::string& variant, bool succeeded) {
    // State is settled before the event is raised, so a handler sees the show as over and can
    // start another.
    shownVariant = succeeded ? variant : "";
    isShown = false;
    lastShown = std::make_shared<AdInfo>(succeeded ? InterstitialProvider : "", lastShownVariant);
    (succeeded ? InterstitialHide : InterstitialShowFail).Raise(variant);
}

void Interstitial::Hide() {
    lastShown = std::make_shared<AdInfo>(InterstitialProvider, lastShownVariant);
    InterstitialHide.Raise(std::string(lastShownVariant)); // a handler may show the next
}

void Interstitial::Cache(const std::string& variant) {
    Log::InfoFormat("Cache interstitial {0}", variant);
}

void Interstitial::ShowMoreGames() {
    Log::Info("Show More Games");
}

} // namespace Nembrio::TestPlugins
