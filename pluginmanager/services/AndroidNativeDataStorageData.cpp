/*
 * Holds the cloud store's values twice, as the cloud has them and as this machine has them, with
 * the date of the last version seen and the account they belong to. OnCreated fills the device
 * copy from the preferences; later changes stay in memory until Store writes them.
 */
#include "pluginmanager/services/AndroidNativeDataStorageData.h"

#include "engine/base/Log.h"
#include "engine/device/Preferences.h"
#include "pluginmanager/common/PMLogger.h"

namespace PM {

using namespace engine;

namespace {

constexpr const char* deviceCopyKey = "cloudsave"; // in the preferences
constexpr const char* accountNameKey = "accName";
constexpr const char* lastTimeSaveKey = "lastSave"; // in both copies

// With nothing stored, the default "null" parses but is no object, so the result is an empty
// object and no error is logged. Damaged text gives the same result after a log line.
JsonValue ReadDeviceCopy() {
    std::string stored = preferences.GetText(deviceCopyKey, "null");
    try {
        JsonValue values = JsonValue::Read(stored);
        if (values.Kind() == JsonKind::Object) return values;
    } catch (const JsonError& error) {
        LogError(std::string("This machine's copy of the cloud save is damaged: ") + error.what());
    }
    return JsonValue::Object();
}

} // namespace

DESCRIBE(AndroidNativeDataStorageData) {
    c.Base<Component>();
}

void AndroidNativeDataStorageData::OnCreated() {
    offline = ReadDeviceCopy();
    lastTimeSave = DateTime(offline[lastTimeSaveKey].Integer());
    accountName = preferences.GetText(accountNameKey);
    PMLogger::Info([&] { return "#AS Download OffLine" + std::to_string(offline.Size()) + "Items"; });
}

void AndroidNativeDataStorageData::SetLastTimeSave(DateTime time) {
    lastTimeSave = time;
    online.Set(lastTimeSaveKey, time.Ticks());
    offline.Set(lastTimeSaveKey, time.Ticks());
}

// A copy without a date passes; one whose date is, say, a text doesn't.
bool AndroidNativeDataStorageData::IsDated(const JsonValue& copy) {
    return !copy.Has(lastTimeSaveKey) || copy[lastTimeSaveKey].Kind() == JsonKind::Integer;
}

void AndroidNativeDataStorageData::SetAccountName(const std::string& name) {
    accountName = name;
    preferences.SetText(accountNameKey, name);
}

void AndroidNativeDataStorageData::Store() {
    preferences.SetText(deviceCopyKey, offline.Write());
    preferences.Flush();
}

void AndroidNativeDataStorageData::ClearDevice() {
    offline = JsonValue::Object();
    // The earliest time matches no real save, so the next fetch downloads the cloud's version.
    lastTimeSave = DateTime::Min();
}

void AndroidNativeDataStorageData::ClearAll() {
    ClearDevice();
    online = JsonValue::Object();
    preferences.Delete(deviceCopyKey);
    preferences.Flush();
}

} // namespace PM
