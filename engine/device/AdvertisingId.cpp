#include "engine/device/AdvertisingId.h"

#include "engine/base/Guid.h"
#include "engine/device/DeviceSettings.h"
#include "engine/device/Preferences.h"

namespace engine {

namespace {

class StoredAdvertisingId : public AdvertisingId {
public:
    Answer<AdvertisingIdInfo> Fetch() override {
        constexpr const char* name = "device.advertisingId";
        if (!preferences.Has(name)) {
            preferences.SetText(name, NewGuid().Text());
            preferences.Flush();
        }
        current.id = preferences.GetText(name);
        current.isTrackingLimited = DeviceSettings::Load().limitsAdTracking;
        return Answer<AdvertisingIdInfo>::Given(current);
    }
    AdvertisingIdInfo Current() override { return current; }

private:
    AdvertisingIdInfo current;
};

} // namespace

AdvertisingId& AdvertisingId::StandIn() {
    static AdvertisingId& id = *new StoredAdvertisingId;
    return id;
}

} // namespace engine
