/*
 * Simulates a rating page: OpenRatePage stores the callback, announces the page and waits, then
 * End calls the callback before raising the matching event. Without a node the rating succeeds.
 */
#include "framework/plugins/testplugins/Rating.h"

#include "framework/plugins/testplugins/TestEvent.h"
#include "framework/plugins/testplugins/Utils.h"

namespace Nembrio::TestPlugins {

void Rating::OpenRatePage(Callback callback) {
    ratingCallback = std::move(callback);
    RatingPageOpened.Raise();
    TestEvent event{[this] { End(true); }, [this] { End(false); }};
    if (!node) return Utils::InvokeAfterRealtimeRandom(event.SuccessAction, 0.3f, 0.5f);
    // The event is copied into the lambda, as the local one is gone once this method returns.
    Utils::InvokeAfterRealtimeRandom(
        [this, event] { event.PerformAction(node->social.rating.ratingResult); });
}

void Rating::End(bool succeeded) {
    if (Callback callback = ratingCallback) callback(succeeded); // a copy, for it may open the page again
    (succeeded ? RatingSuccess : RatingFail).Raise();
}

} // namespace Nembrio::TestPlugins
