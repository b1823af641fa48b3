#include "pluginmanager/common/PMNativeUtils.h"

#include "engine/device/Apps.h"
#include "engine/device/Device.h"
#include "engine/scene/Application.h"
#include "pluginmanager/common/AndroidUtilitiesManager.h"

namespace PM {

using namespace engine;

std::string PMNativeUtils::GetAdvertisingId() {
    return "";
}

std::string PMNativeUtils::GetIdForVendor() {
    return "";
}

std::string PMNativeUtils::GetHalvernId() {
    return "";
}

std::string PMNativeUtils::GetBundleIdentifier() {
    return "";
}

std::string PMNativeUtils::GetAppVersionString() {
    return "";
}

Version PMNativeUtils::GetAppVersion() {
    return Version::Read(application.version).value_or(Version());
}

std::string PMNativeUtils::GetBuildVersion() {
    return "";
}

float PMNativeUtils::GetOSVersion() {
    return 0;
}

std::string PMNativeUtils::GetOSVersionString() {
    return "";
}

std::string PMNativeUtils::GetDeviceLang() {
    return "";
}

std::string PMNativeUtils::GetAppstoreLang() {
    return "";
}

bool PMNativeUtils::IsTablet() {
    return false;
}

bool PMNativeUtils::IsOpenGL2Enabled() {
    return false;
}

PMDeviceType PMNativeUtils::GetDeviceType() {
    return {};
}

std::string PMNativeUtils::GetDeviceTypeString() {
    return "Unknown";
}

bool PMNativeUtils::HasAppInstalledById(const std::string& appId) {
    return AndroidUtilitiesManager::Instance()->HasApp(appId);
}

void PMNativeUtils::DisplayAppInStore(const std::string& appId) {
    Device::Get<Apps>().OpenAddress("market://details?id=" + appId);
}

void PMNativeUtils::OpenSubscriptionManagementScreen(const std::string&) {}

void PMNativeUtils::CopyToClipboard(const std::string&) {}

std::string PMNativeUtils::PasteFromClipboard() {
    return "";
}

} // namespace PM
