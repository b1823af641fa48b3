/*
 * Gives game code static calls for store pages, notifications, reward codes and facts about the
 * device, so no object has to be made or passed around. The class has no fields, so what one call
 * sets and another reads is held behind these functions. Several calls belong together, such as
 * scheduling and clearing a notification, or CanShowRateThisApp before ShowRateThisApp.
 */
#pragma once

#include "pluginmanager/common/Types.h"

namespace PM {

// The forward declaration is enough because GetDeviceInfo returns a reference; code that reads its
// members needs the full definition.
class DeviceInfoData;

// The part of PluginManager for store pages, notifications, reward codes and the machine.
class DeviceApi {
public:
    // Store pages and others
    static void DisplayAppInStore(const std::string& appId);
    static void DisplayAppInStore(const std::string& appId, const std::string& campaignId,
                                  const std::string& affiliateId);
    // Two strings mean app and banner, three mean app, campaign and affiliate. A campaign id given
    // as the sole extra argument would be taken as a banner.
    static void DisplayAppInStore(const std::string& appId, const std::string& banner);
    static void DisplayAppReviewPage(const std::string& appId);
    static std::string GetAppLink();
    static void OpenWebView(const std::string& url);
    static void OpenSupport();
    static void RequestReview();
    static bool CanShowRateThisApp();
    static void ShowRateThisApp();
    static void CheckThatAppsAreInstalled(const Texts& appIds); // the answer is an event
    static bool AppIsInstalled(const std::string& appId);

    // Notifications; dates are local
    static void RegisterPush();
    static std::vector<PMPush> PMPushes();
    static void SetPushNotificationAlert(bool enable);
    static void ChangeNotificationText(const std::string& text);
    static void ScheduleNotificationForDailyBonus(const std::string& message, engine::DateTime fireDate,
                                                  PMCalendarUnit repeatInterval);
    static void ClearNotificationForDailyBonus();
    // Takes no repeat interval, unlike the daily bonus call. When parameters is left out, the map
    // is empty.
    static void ScheduleGameNotification(const std::string& message, engine::DateTime fireDate,
                                         const ValueMap& parameters = {});
    static void ClearGameNotifications();
    static void ClearReceivedLocalNotifications();

    // Codes that bring a reward
    static void GetRewardForCode(const std::string& userId); // asks the player for one
    static void GetRewardForCode(const std::string& userId, const std::string& code);
    static void SetTextRewardForCode(const std::string& title, const std::string& message,
                                     const std::string& titleError, const std::string& messageError,
                                     const std::string& okButton, const std::string& cancelButton);

    // The machine
    static bool IsOpenGL2Enabled();
    static PMDeviceType GetDeviceType();
    static std::string GetDeviceTypeString();
    static std::string GetDeviceLocalization(); // "US"
    static std::string GetDeviceLanguage();     // "en"

    // These work without a manager.
    static void ShowDeviceInfo();
    static void ShowDeviceFullInfo();
    // The caller gets a reference, so storing the result by value makes a copy.
    static const DeviceInfoData& GetDeviceInfo();
    static bool IsGoodDevice(bool showDescription = false);
    static void EnableOnDemandVibration();
    static void DisableOnDemandVibration();
    static bool IsOnDemandVibrationEnabled();
    static void Vibrate(VibrationLevel level = VibrationLevel::Medium);
    static void SetResolution(int width, int height, bool fullScreen, int preferredRefreshRate = 0);
};

} // namespace PM
