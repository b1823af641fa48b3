#pragma once

#include "game/common/performance/DevicePerformance.h"

#include <map>

namespace Performance {

enum class PerformanceFunctionality : std::int32_t {
    NONE = 0,
    MIRRORS = 1,
    LIGHTMAPS = 2,
    EVERYPLAY = 3,
    CAMERA_SETTINGS = 4,
    QUALITY_SETTINGS = 5,
    SKYBOX = 6,
    TRAFFIC = 7,
    LIGHTING = 8,
    VIDEO_ADS = 9,
};

using Parameters = std::map<std::string, std::string>;

struct DisabledClassParam {
    DevicePerformanceClass performanceClass;
    Parameters parameters;
};

struct DisabledDeviceParam {
    std::string deviceIdentifier; // the machine's model
    Parameters parameters;
};

// How one feature is set on certain machines and on classes of them.
struct DisabledFunctionalityParams {
    PerformanceFunctionality functionalityType = PerformanceFunctionality::NONE;
    std::vector<DisabledClassParam> classParams = {};
    std::vector<DisabledDeviceParam> deviceParams = {};

    // None when nothing fits.
    const Parameters* GetParamsForCurrentDevice() const;
    const Parameters* GetValueForCurrentClass() const; // of the slowest class that is not below the machine's
};

} // namespace Performance
