#pragma once

#include "engine/base/JsonValue.h"
#include "engine/scene/Component.h"

namespace PM {

// The two copies of the cloud store's values, and where they come from. The preferences keep the device copy.
class AndroidNativeDataStorageData : public engine::Component {
    DESCRIBED(AndroidNativeDataStorageData)

public:
    engine::JsonValue online = engine::JsonValue::Object(); // as in the cloud
    engine::JsonValue offline = engine::JsonValue::Object();

    // When the version was saved in the cloud that this machine has seen last; the earliest time for none.
    engine::DateTime LastTimeSave() const { return lastTimeSave; }
    void SetLastTimeSave(engine::DateTime time);        // in both copies too
    static bool IsDated(const engine::JsonValue& copy); // false when its date is damaged

    const std::string& AccountName() const { return accountName; } // of the player whose values these are
    void SetAccountName(const std::string& name);

    void Store();       // the device copy, at once
    void ClearDevice(); // what is stored stays until the next Store
    void ClearAll();    // also what is stored

    void OnCreated() override;

private:
    engine::DateTime lastTimeSave;
    std::string accountName;
};

} // namespace PM
