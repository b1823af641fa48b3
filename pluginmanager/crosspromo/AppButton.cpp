/*
 * Turns a press on a promoted game into a logged event, then either starts the installed game or
 * opens its store page with a report. Subclasses supply AppId, on which the check and both ways
 * rest.
 */
#include "pluginmanager/crosspromo/AppButton.h"

#include "pluginmanager/api/PluginManager.h"
#include "pluginmanager/common/AndroidUtilitiesManager.h"
#include "pluginmanager/services/AppsFlyerReporter.h"

namespace PM {

using namespace engine;

DESCRIBE(AppButton) {
    c.Base<OutsideButton>();
}

void AppButton::OnCreated() {
    OutsideButton::OnCreated();
    // Tap is virtual, so a subclass's override gets the press through this pointer.
    clicked.Add(this, &AppButton::Tap);
}

bool AppButton::IsAppInstalled() const {
    return PluginManager::AppIsInstalled(AppId());
}

void AppButton::Tap() {
    TextMap parameters;
    parameters.Set("appId", AppId());
    PluginManager::LogEvent("MoreGames DisplayStore", parameters);
    if (IsAppInstalled())
        AndroidUtilitiesManager::Instance()->OpenApp(AppId());
    else
        AppsFlyerReporter::OpenStoreAndReport(AppId(), "af_cross_promotion", "more_games", "more_games");
}

} // namespace PM
