/*
 * Opens the store page by way of the plug-in manager and, if a callback was given, reports success
 * after a fixed delay.
 */
#include "pluginmanager/bridges/Rating.h"

#include "framework/core/Core.h"
#include "framework/core/services/ITarselHostService.h"
#include "pluginmanager/api/PluginManager.h"

namespace PM::CoreModule {

void Rating::OpenRatePage(Callback callback) {
    constexpr float onThePage = 5; // seconds
    PluginManager::DisplayAppReviewPage(Core::Plugins()->Config().GetParameter("appId"));
    RatingPageOpened.Raise();
    // Without a callback no delay is started, so RatingSuccess isn't raised either.
    if (!callback) return;
    // WhileRunning drops the answer when the part stops within these 5 seconds, since the action
    // uses this.
    Core::TarselHost()->InvokeAfterRealtime(WhileRunning([this, callback] {
                                                callback(true);
                                                RatingSuccess.Raise();
                                            }),
                                            onThePage);
}

} // namespace PM::CoreModule
