#pragma once

#include "engine/scene/Component.h"

namespace PM {

class AndroidNativeDataStorageData;
class NativeDataStorage;

// Stores the cloud store's values: on this machine, and in the cloud with one upload at a time.
class AndroidNativeDataStorageSaver : public engine::Component {
    DESCRIBED(AndroidNativeDataStorageSaver)

public:
    void Synchronize();

    void OnCreated() override;

private:
    bool IsReady() const;
    void Upload();
    engine::Routine SendToCloud();

    engine::Handle<NativeDataStorage> storage;
    engine::Handle<AndroidNativeDataStorageData> data;
    engine::RunningRoutine upload;
    bool isNextSyncInQueue = false; // asked for during an upload
};

} // namespace PM
