/*
 * Keeps the player's values on the device and, while the storage is ready, in the cloud as well.
 * Synchronize starts or queues an upload and then stores the data locally. At most one SendToCloud
 * routine runs at a time; a request made meanwhile only sets isNextSyncInQueue, and the running
 * routine then goes round once more.
 */
#include "pluginmanager/services/AndroidNativeDataStorageSaver.h"

#include "pluginmanager/api/PluginManager.h"
#include "pluginmanager/common/PMLogger.h"
#include "pluginmanager/services/AndroidNativeDataStorageData.h"
#include "pluginmanager/services/CloudSave.h"
#include "pluginmanager/services/NativeDataStorage.h"

namespace PM {

using namespace engine;
using partners::SavedGameAnswer;
using partners::SavedGameStatus;

DESCRIBE(AndroidNativeDataStorageSaver) {
    c.Base<Component>();
}

void AndroidNativeDataStorageSaver::OnCreated() {
    storage = Get<NativeDataStorage>();
    data = Get<AndroidNativeDataStorageData>();
}

void AndroidNativeDataStorageSaver::Synchronize() {
    const bool isOffline = NativeDataStorage::State() == NativeDataStorage::SystemState::OfflineMode;
    // Outside Ready and OfflineMode nothing is written, not even locally.
    if (!isOffline && !IsReady()) return;
    if (IsReady()) {
        Upload();
        data->offline = data->online;
    }
    data->Store();
}

bool AndroidNativeDataStorageSaver::IsReady() const {
    return NativeDataStorage::State() == NativeDataStorage::SystemState::Ready;
}

void AndroidNativeDataStorageSaver::Upload() {
    isNextSyncInQueue = upload.IsRunning();
    if (!isNextSyncInQueue) upload = Start(SendToCloud());
}

Routine AndroidNativeDataStorageSaver::SendToCloud() {
    do {
        // Cleared before the first wait, so that a request made during either wait is still seen
        // by the loop's condition.
        isNextSyncInQueue = false;
        if (PluginManager::IsAmazonBuild() || !PluginManager::GameCenterIsSignedIn()) co_return;
        Answer<SavedGameAnswer> opening = CloudSave::Open();
        SavedGameAnswer opened = co_await opening;
        if (!storage->HasWorked(opened.status)) co_return;

        PMLogger::Info([&] { return "#AS Upload " + std::to_string(data->online.Size()) + "Items"; });
        Answer<SavedGameAnswer> writing = CloudSave::Write(*opened.game, data->online.Write());
        // The state is asked again because it may have changed while the saved game was being
        // opened.
        if (IsReady()) data->offline = data->online; // what was set since it began is on its way too
        SavedGameAnswer written = co_await writing;
        if (written.status == SavedGameStatus::Success) {
            data->SetLastTimeSave(written.game->lastModified);
            data->Store();
        } else {
            storage->ReportError(NativeDataStorage::ErrorType::SaveFailed);
        }
    } while (isNextSyncInQueue);
}

} // namespace PM
