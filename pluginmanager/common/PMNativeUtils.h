#pragma once

#include "pluginmanager/common/Types.h"
#include "pluginmanager/common/Version.h"

namespace PM {

// Ids, versions, installed apps, store pages and the clipboard, as all partners see them.
class PMNativeUtils {
public:
    static std::string GetAdvertisingId();
    static std::string GetIdForVendor();
    static std::string GetHalvernId(); // of this installation

    static std::string GetBundleIdentifier();
    static std::string GetAppVersionString();
    static Version GetAppVersion();
    static std::string GetBuildVersion();
    static float GetOSVersion();
    static std::string GetOSVersionString();
    static std::string GetDeviceLang();
    static std::string GetAppstoreLang();
    static bool IsTablet();
    static bool IsOpenGL2Enabled();
    static PMDeviceType GetDeviceType();
    static std::string GetDeviceTypeString();

    static bool HasAppInstalledById(const std::string& appId);
    static void DisplayAppInStore(const std::string& appId);
    static void OpenSubscriptionManagementScreen(const std::string& iapKey);

    static void CopyToClipboard(const std::string& text);
    static std::string PasteFromClipboard();
};

} // namespace PM
