/*
 * Passes requests about the store, notifications, codes and the device on to whatever handles
 * them. Many go to the running platform services, reminders and codes need the platform manager,
 * and device details, vibration and resolution are reached directly. Where a needed owner is
 * absent, a command does nothing and a question gets a default: an empty text or list, false, or
 * Unknown. Nothing is stored here, so a call dropped early is not made up for later.
 */
#include "pluginmanager/api/DeviceApi.h"

#include "engine/render/Screen.h"
#include "pluginmanager/api/PlatformServices.h"
#include "pluginmanager/api/PluginManager.h"
#include "pluginmanager/common/DeviceInfo.h"
#include "pluginmanager/common/PMNativeUtils.h"
#include "pluginmanager/common/Vibration.h"
#include "pluginmanager/platform/PlatformPluginManager.h"
#include "pluginmanager/platform/ServerReminders.h"
#include "pluginmanager/services/PMRewardForCode.h"

namespace PM {

using namespace engine;

namespace {

// Makes the service for codes on its first use.
bool RewardCodesRun() {
    Handle<PlatformPluginManager> platform = PlatformPluginManager::Instance();
    // The service is given the manager's own object, so there must be a manager before it can be
    // made. Asking on each use lets any of the calls for codes come first.
    if (platform) PMRewardForCode::InitIfDoesntExist(&platform->Object());
    // True says that there is a manager; the outcome of the step above is not looked at.
    return static_cast<bool>(platform);
}

} // namespace

void DeviceApi::DisplayAppInStore(const std::string& appId) {
    // The pointer is null while no services run, hence the test. It is fetched for this one call
    // and not kept.
    if (PlatformServices* services = PlatformServices::Running()) services->DisplayAppInStore(appId);
}

// The number of texts selects the overload: two mean an app and a banner, three mean an app, a
// campaign and an affiliate. Leaving the affiliate out of a call still compiles, but the campaign
// is then taken for a banner.
void DeviceApi::DisplayAppInStore(const std::string& appId, const std::string& campaignId,
                                  const std::string& affiliateId) {
    if (PlatformServices* services = PlatformServices::Running())
        services->DisplayAppInStore(appId, campaignId, affiliateId);
}

void DeviceApi::DisplayAppInStore(const std::string& appId, const std::string& banner) {
    if (PlatformServices* services = PlatformServices::Running()) services->DisplayAppInStore(appId, banner);
}

void DeviceApi::DisplayAppReviewPage(const std::string& appId) {
    if (PlatformServices* services = PlatformServices::Running()) services->DisplayAppReviewPage(appId);
}

std::string DeviceApi::GetAppLink() {
    PlatformServices* services = PlatformServices::Running();
    // Without services the link is an empty text, so a caller should test it before sharing or
    // opening it.
    return services ? services->GetAppLink() : "";
}

void DeviceApi::OpenWebView(const std::string& url) {
    if (PlatformServices* services = PlatformServices::Running()) services->OpenWebView(url);
}

void DeviceApi::OpenSupport() {
    if (PlatformServices* services = PlatformServices::Running()) services->OpenSupport();
}

void DeviceApi::RequestReview() {
    if (PlatformServices* services = PlatformServices::Running()) services->RequestReview();
}

bool DeviceApi::CanShowRateThisApp() {
    PlatformServices* services = PlatformServices::Running();
    // Without services the answer is no, so a game that asks first does not offer the prompt.
    return services && services->CanShowRateThisApp();
}

void DeviceApi::ShowRateThisApp() {
    // CanShowRateThisApp is not asked at this level; a caller who wants its answer to count asks
    // it beforehand.
    if (PlatformServices* services = PlatformServices::Running()) services->ShowRateThisApp();
}

void DeviceApi::CheckThatAppsAreInstalled(const Texts& appIds) {
    if (PlatformServices* services = PlatformServices::Running()) services->CheckThatAppsAreInstalled(appIds);
}

bool DeviceApi::AppIsInstalled(const std::string& appId) {
    PlatformServices* services = PlatformServices::Running();
    // False can also mean that no services run, so it does not prove that the app is absent.
    return services && services->AppIsInstalled(appId);
}

void DeviceApi::RegisterPush() {
    if (PlatformServices* services = PlatformServices::Running()) services->RegisterPush();
}

std::vector<PMPush> DeviceApi::PMPushes() {
    Handle<PlatformPluginManager> platform = PlatformPluginManager::Instance();
    // An empty list can mean either that there are no pushes or that there is no manager yet.
    return platform ? platform->reminders->Pushes() : std::vector<PMPush>();
}

void DeviceApi::SetPushNotificationAlert(bool enable) {
    if (PlatformServices* services = PlatformServices::Running()) services->SetPushNotificationAlert(enable);
}

void DeviceApi::ChangeNotificationText(const std::string& text) {
    if (PlatformServices* services = PlatformServices::Running()) services->ChangeNotificationText(text);
}

// Reminders are held by the platform manager and not by the services, so this depends on the
// manager alone. The daily bonus and the game's own notifications have separate calls for
// scheduling and for clearing.
void DeviceApi::ScheduleNotificationForDailyBonus(const std::string& message, DateTime fireDate,
                                                  PMCalendarUnit repeatInterval) {
    if (Handle<PlatformPluginManager> platform = PlatformPluginManager::Instance()) {
        platform->reminders->ScheduleNotificationForDailyBonus(message, fireDate, repeatInterval);
    }
}

void DeviceApi::ClearNotificationForDailyBonus() {
    if (Handle<PlatformPluginManager> platform = PlatformPluginManager::Instance())
        platform->reminders->ClearNotificationForDailyBonus();
}

void DeviceApi::ScheduleGameNotification(const std::string& message, DateTime fireDate,
                                         const ValueMap& parameters) {
    if (Handle<PlatformPluginManager> platform = PlatformPluginManager::Instance()) {
        platform->reminders->ScheduleGameNotification(message, fireDate, parameters);
    }
}

void DeviceApi::ClearGameNotifications() {
    if (Handle<PlatformPluginManager> platform = PlatformPluginManager::Instance())
        platform->reminders->ClearGameNotifications();
}

void DeviceApi::ClearReceivedLocalNotifications() {
    // Goes to the services, unlike the two calls that clear scheduled reminders.
    if (PlatformServices* services = PlatformServices::Running()) services->ClearReceivedLocalNotifications();
}

void DeviceApi::GetRewardForCode(const std::string& userId) {
    // Has to come before the next line, as it makes the service which that line uses.
    if (!RewardCodesRun()) return;
    PMRewardForCode::GetRewardForCode(userId);
}

void DeviceApi::GetRewardForCode(const std::string& userId, const std::string& code) {
    if (!RewardCodesRun()) return;
    PMRewardForCode::GetRewardForCode(userId, code);
}

void DeviceApi::SetTextRewardForCode(const std::string& title, const std::string& message,
                                     const std::string& titleError, const std::string& messageError,
                                     const std::string& okButton, const std::string& cancelButton) {
    // This makes the service as well, so the texts can be set before the first code is asked for.
    if (!RewardCodesRun()) return;
    PMRewardForCode::SetTextRewardForCode(title, message, titleError, messageError, okButton, cancelButton);
}

bool DeviceApi::IsOpenGL2Enabled() {
    PlatformServices* services = PlatformServices::Running();
    return services && services->IsOpenGL2Enabled();
}

PMDeviceType DeviceApi::GetDeviceType() {
    PlatformServices* services = PlatformServices::Running();
    // Unknown also stands for services that do not run, so a caller should not treat it as a kind
    // of device.
    return services ? services->GetDeviceType() : PMDeviceType::Unknown;
}

std::string DeviceApi::GetDeviceTypeString() {
    PlatformServices* services = PlatformServices::Running();
    return services ? services->GetDeviceTypeString() : "";
}

std::string DeviceApi::GetDeviceLocalization() {
    Handle<PlatformPluginManager> platform = PlatformPluginManager::Instance();
    // This is the country and not the language. ConfigurationApi::IsInTier compares it with its
    // lists, where the empty text matches nothing.
    return platform ? platform->Country() : "";
}

std::string DeviceApi::GetDeviceLanguage() {
    // The plugin manager is only tested for; the language itself comes from the native helper.
    return PluginManager::Instance() ? PMNativeUtils::GetDeviceLang() : "";
}

void DeviceApi::ShowDeviceInfo() {
    DeviceInfo::ShowDeviceInfo();
}

void DeviceApi::ShowDeviceFullInfo() {
    DeviceInfo::ShowDeviceFullInfo();
}

const DeviceInfoData& DeviceApi::GetDeviceInfo() {
    // Hands out a reference, so a caller who wants the values as they are now has to copy them.
    return DeviceInfo::GetDeviceInfoData();
}

bool DeviceApi::IsGoodDevice(bool showDescription) {
    return DeviceInfo::IsGoodDevice(showDescription);
}

void DeviceApi::EnableOnDemandVibration() {
    // The switch is kept by Vibration, not here, so IsOnDemandVibrationEnabled asks there too.
    Vibration::EnableVibration();
}

void DeviceApi::DisableOnDemandVibration() {
    Vibration::DisableVibration();
}

bool DeviceApi::IsOnDemandVibrationEnabled() {
    return Vibration::VibrationEnabled();
}

void DeviceApi::Vibrate(VibrationLevel level) {
    // The level is passed on without asking about the switch at this level.
    Vibration::Vibrate(level);
}

void DeviceApi::SetResolution(int width, int height, bool fullScreen, int preferredRefreshRate) {
    // The numbers reach the screen as given, with no check of their range here, and neither a
    // manager nor services are needed.
    Screen::SetResolution(width, height, fullScreen, preferredRefreshRate);
}

} // namespace PM
