#pragma once

#include "engine/base/Bytes.h"
#include "engine/base/JsonValue.h"
#include "engine/scene/Component.h"

namespace PM {

class AndroidNativeDataStorageData;
class AndroidNativeDataStorageSaver;
class NativeDataStorage;

// Brings the values of the cloud store from the cloud, and settles which copy holds. What is asked of it
// takes the place of what it still does.
class AndroidNativeDataStorageLoader : public engine::Component {
    DESCRIBED(AndroidNativeDataStorageLoader)

public:
    void Fetch() { Do(GetCloudSaves()); }       // downloads only a version that this machine hasn't seen
    void Download() { Do(LoadGameData()); }     // in any case
    void DeleteAndFetch() { Do(DeleteGame()); } // the saved game in the cloud

    void OnCreated() override;

private:
    void Do(engine::Routine work);
    engine::Routine GetCloudSaves();
    engine::Routine LoadGameData();
    engine::Routine DeleteGame();
    std::optional<engine::JsonValue> ReadCloudCopy(const engine::Bytes& bytes) const; // none: it is damaged
    bool IsCorrupted(const engine::JsonValue& cloud) const;
    bool PutAside(const engine::Bytes& damaged);
    bool HasResolver() const; // for a cloud copy that another machine has changed
    void LoadComplete();

    engine::Handle<NativeDataStorage> storage;
    engine::Handle<AndroidNativeDataStorageData> data;
    engine::Handle<AndroidNativeDataStorageSaver> saver;
};

} // namespace PM
