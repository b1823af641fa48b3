#pragma once

#include "pluginmanager/common/AbstractManager.h"
#include "pluginmanager/common/Types.h"
#include "pluginmanager/common/Version.h"

namespace PM {

// Ids, versions, installed apps, store pages and the clipboard, as all partners see them. Designers get fixed
// answers, so that their pages look the same on each machine.
class PMNativeUtils : public AbstractManager {
    DESCRIBED(PMNativeUtils)

public:
    // Stands for an id that the machine doesn't have.
    static constexpr std::string_view unknownId = "TOWN";

    static std::string GetAdvertisingId();
    static std::string GetIdForVendor() { return std::string(unknownId); }
    static std::string GetHalvernId(); // of this installation

    static std::string GetBundleIdentifier();
    static std::string GetAppVersionString();
    static Version GetAppVersion();
    static std::string GetBuildVersion();
    static float GetOSVersion(); // the level of the system's interface
    static std::string GetOSVersionString();
    static std::string GetDeviceLang();
    static std::string GetAppstoreLang();
    static bool IsTablet() { return true; }
    static bool IsOpenGL2Enabled() { return true; }
    static PMDeviceType GetDeviceType() { return PMDeviceType::Unknown; }
    static std::string GetDeviceTypeString() { return "Unknown"; }

    // By the id of an app, the scheme of its addresses, or its name.
    static bool HasAppInstalledById(const std::string& appId);
    static bool HasAppInstalledByScheme(const std::string& schemeName) { return HasAppInstalled(schemeName); }
    static bool HasAppInstalled(const std::string& productName);
    static void DisplayAppInStore(const std::string& appId);
    static void OpenSubscriptionManagementScreen(const std::string& iapKey); // one page for all purchases

    static void CopyToClipboard(const std::string& text);
    static std::string PasteFromClipboard(); // nothing: partners may not read what the player has copied

    // What happens to a store page that opens within the game, with the app's id. The system calls the
    // methods below by their names, on the object "PMNativeUtils".
    static engine::Handle<PMNativeUtils> GetInstance() { return Shared<PMNativeUtils>(); }
    engine::Event<const std::string&> StoreFailToOpenEvent, StoreIsOpenEvent, StoreWasClosedEvent;

    void StoreIsOpen(const std::string& appId) { StoreIsOpenEvent.Raise(appId); }
    void StoreFailToOpen(const std::string& appId) { StoreFailToOpenEvent.Raise(appId); }
    void StoreWasClosed(const std::string& appId) { StoreWasClosedEvent.Raise(appId); }
};

} // namespace PM
