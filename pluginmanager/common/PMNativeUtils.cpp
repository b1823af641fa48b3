/*
 * Answers questions about the app, the device and its ids, mostly by asking
 * AndroidUtilitiesManager or the engine's device services. Many functions return a fixed value in
 * the editor before they reach for the system. Store pages and the clipboard are passed on in the
 * same way, with no result for the caller.
 */
#include "pluginmanager/common/PMNativeUtils.h"

#include "engine/base/Hash.h"
#include "engine/base/Text.h"
#include "engine/device/AdvertisingId.h"
#include "engine/device/Apps.h"
#include "engine/device/Device.h"
#include "engine/device/Machine.h"
#include "engine/scene/Application.h"
#include "pluginmanager/api/PluginManager.h"
#include "pluginmanager/common/AndroidUtilitiesManager.h"
#include "pluginmanager/common/OlvexAndroidNative.h"
#include "pluginmanager/common/PMLogger.h"
#include "pluginmanager/common/Surroundings.h"
#include "pluginmanager/config/PlistLocalConfig.h"

namespace PM {

using namespace engine;

// The system finds these three by name, so renaming one cuts it off from its calls.
DESCRIBE(PMNativeUtils) {
    c.Base<AbstractManager>().METHOD(StoreIsOpen).METHOD(StoreFailToOpen).METHOD(StoreWasClosed);
}

std::string PMNativeUtils::GetAdvertisingId() {
    if (Surroundings::isInEditor) return std::string(unknownId);
    AdvertisingId& machine = Device::Get<AdvertisingId>();
    machine.Fetch(); // a later call knows what it answers later
    AdvertisingIdInfo info = machine.Current();
    if (!info.error.empty()) PMLogger::Info("GetAdvertisingId ERROR!");
    // An error is only logged; the id alone decides the answer, so an id that comes along with an
    // error is still returned.
    return info.id.empty() ? std::string(unknownId) : info.id;
}

// For the bundle "com.example.game" the prefix is "com.example", and the result is the hash of
// that prefix followed by the hash of bundle and installation id. A bundle without dots serves
// whole as the prefix. Changing the pieces or their order would give installations a different id.
std::string PMNativeUtils::GetHalvernId() {
    std::string bundle = GetBundleIdentifier();
    std::vector<std::string> parts = Split(bundle, ".", EmptyParts::Drop);
    std::string prefix = parts.size() > 1 ? parts[0] + "." + parts[1] : bundle;
    return Md5(prefix + Md5(bundle + Device::Get<Machine>().InstallationId()));
}

std::string PMNativeUtils::GetBundleIdentifier() {
    if (Surroundings::isInEditor) return "com.OlvexMedia.NewPluginManager";
    return AndroidUtilitiesManager::Instance()->GetBundleIdentifier();
}

std::string PMNativeUtils::GetAppVersionString() {
    return Surroundings::isInEditor ? "1.0" : AndroidUtilitiesManager::Instance()->GetAppVersion();
}

// A text that can't be read as a version gives a default Version instead of an error.
Version PMNativeUtils::GetAppVersion() {
    return Version::Read(GetAppVersionString()).value_or(Version());
}

std::string PMNativeUtils::GetBuildVersion() {
    return Surroundings::isInEditor ? "1.0" : AndroidUtilitiesManager::Instance()->GetBuildVersion();
}

// Compare the result with SDK levels, not with Android releases: Android 13 answers 33.
float PMNativeUtils::GetOSVersion() {
    return Surroundings::isInEditor ? 4 : float(AndroidUtilitiesManager::Instance()->GetSDKVersion());
}

std::string PMNativeUtils::GetOSVersionString() {
    return AndroidUtilitiesManager::Instance()->GetOSVersionString();
}

std::string PMNativeUtils::GetDeviceLang() {
    return Surroundings::isInEditor ? "EN" : AndroidUtilitiesManager::Instance()->GetDeviceLanguage();
}

std::string PMNativeUtils::GetAppstoreLang() {
    return Surroundings::isInEditor ? "US" : AndroidUtilitiesManager::Instance()->GetDeviceLanguageISO2();
}

// The game's own id counts as installed without asking the system, so it is true even in the
// editor, where HasAppInstalled is false for everything.
bool PMNativeUtils::HasAppInstalledById(const std::string& appId) {
    return appId == PlistLocalConfig::Instance().AppId() || HasAppInstalled(appId);
}

bool PMNativeUtils::HasAppInstalled(const std::string& productName) {
    return !Surroundings::isInEditor && AndroidUtilitiesManager::Instance()->HasApp(productName);
}

void PMNativeUtils::DisplayAppInStore(const std::string& appId) {
    // The id goes into the address as it stands, so it must be a plain package name.
    Device::Get<Apps>().OpenAddress("market://details?id=" + appId);
}

// The purchase's key is ignored. The page comes from a local parameter, and while that is empty
// the call does nothing.
void PMNativeUtils::OpenSubscriptionManagementScreen(const std::string&) {
    std::string page = PluginManager::GetLocalParameter("PM_SUBSCRIPTIONS_URL");
    if (!page.empty()) Device::Get<Apps>().OpenAddress(page);
}

void PMNativeUtils::CopyToClipboard(const std::string& text) {
    if (!Surroundings::isInEditor) OlvexAndroidNative::Instance()->CopyToClipboard(text);
}

// The empty text says nothing about what the clipboard holds.
std::string PMNativeUtils::PasteFromClipboard() {
    PMLogger::Info("PasteFromClipboard NOT SUPPORTED ON THAT PLATFORM");
    return "";
}

} // namespace PM
