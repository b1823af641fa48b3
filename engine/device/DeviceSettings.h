#pragma once

#include <string>

namespace engine {

// What content/device/settings.xml says about the stand-ins.
struct DeviceSettings {
    std::string storeAddress; // web address of an app's page in the store, up to its id; empty: there is none
    std::string remoteValues; // web address or content file with a JSON object of texts
    bool limitsAdTracking = false;

    static DeviceSettings Load();
};

} // namespace engine
