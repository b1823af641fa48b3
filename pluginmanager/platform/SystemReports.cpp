/*
 * Turns calls that the system makes by a method's name into events of PluginManager, to which the
 * game can listen without knowing this component. Nothing is stored and no answer goes back: each
 * report is raised within the call that brings it, with the values it came with, except where
 * noted. The reports of the store are logged first.
 */
#include "pluginmanager/platform/SystemReports.h"

#include "pluginmanager/api/PluginManager.h"
#include "pluginmanager/common/PMLogger.h"

namespace PM {

using namespace engine;

DESCRIBE(SystemReports) {
    c.Base<Component>();
    // These names are the contract with the callers, unusual spelling and small first letters
    // included. Renaming a method means changing it here and wherever it is called by name.
    c.METHOD(onStartWithShortcutItem).METHOD(OnPopupCancelled).METHOD(OnNativePopupAction);
    c.METHOD(OnUpdatePopupFinnished);
    c.METHOD(OnStoreIsOpen).METHOD(OnStoreFailToOpen).METHOD(OnStoreWasClosed);
    c.METHOD(OnRefreshRemoteConfigSuccess).METHOD(OnRefreshRemoteConfigFail).METHOD(OnFetchedItemsGC);
    c.METHOD(OnThumbnailReadyAtFilePath).METHOD(OnThumbnailLoadError).METHOD(OnThumbnailLoadSuccess);
}

void SystemReports::onStartWithShortcutItem(const std::string& shortcutItem) {
    PluginManager::StartWithShortcutItemEvent.Raise(shortcutItem);
}

void SystemReports::OnPopupCancelled() {
    PluginManager::PopupCancelledEvent.Raise();
}

void SystemReports::OnNativePopupAction(int buttonIndex) {
    PluginManager::NativePopupActionEvent.Raise(buttonIndex);
}

void SystemReports::OnStoreIsOpen(const std::string& appId) {
    PMLogger::Info([&] { return "OnStoreIsOpen " + appId; });
    PluginManager::StoreIsOpenEvent.Raise(appId);
}

void SystemReports::OnStoreFailToOpen(const std::string& appId) {
    PMLogger::Info([&] { return "OnStoreFailToOpen " + appId; });
    // The id goes only into the log; unlike the events for opening and closing, this one carries
    // none.
    PluginManager::StoreFailToOpenEvent.Raise();
}

void SystemReports::OnStoreWasClosed(const std::string& appId) {
    PMLogger::Info([&] { return "OnStoreWasClosed " + appId; });
    PluginManager::StoreWasClosedEvent.Raise(appId);
}

void SystemReports::OnRefreshRemoteConfigSuccess() {
    PluginManager::RefreshConfigSuccessEvent.Raise();
}

void SystemReports::OnRefreshRemoteConfigFail() {
    PluginManager::RefreshConfigFailEvent.Raise();
}

void SystemReports::OnFetchedItemsGC(const std::string& publicKeyUrl, const std::string& signature,
                                     const std::string& salt, const std::string& timestamp,
                                     const std::string& error) {
    // All five texts are passed on unread, the error among them, so the listener has to look at it
    // before using the signature.
    PluginManager::GameCenterVerificationSignatureFetched.Raise(publicKeyUrl, signature, salt, timestamp,
                                                                error);
}

void SystemReports::OnThumbnailReadyAtFilePath(const std::string& filePath) {
    PluginManager::ThumbnailReadyAtFilePathEvent.Raise(filePath);
}

void SystemReports::OnThumbnailLoadError() {
    PluginManager::ThumbnailLoadErrorEvent.Raise();
}

void SystemReports::OnThumbnailLoadSuccess(Handle<Texture> thumbnail) {
    PluginManager::ThumbnailLoadSuccessEvent.Raise(thumbnail);
}

} // namespace PM
