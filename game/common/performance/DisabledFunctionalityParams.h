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

// The machines that rules know by name. Any other is named by its model, which has a comma.
enum class iOSDeviceType : std::int32_t {
    Undefined,
    iPhone1G,
    iPhone3G,
    iPhone3GS,
    iPhone4,
    iPhone4S,
    iPhone5,
    iPhone5S,
    iPod1,
    iPod2,
    iPod3,
    iPod4,
    iPod5,
    iPad1,
    iPad2,
    iPad3,
    iPad4,
    iPadAir,
    iPadMini,
    iPadMiniRetina,
    iPhone6,
    iPhone6plus,
    iPadMiniRetina3,
    iPadPro,
    iPadAir2,
    iPod6,
    iPadMiniRetina2
};

using Parameters = std::map<std::string, std::string>;

struct DisabledClassParam {
    DevicePerformanceClass performanceClass;
    Parameters parameters = {};
};

struct DisabledDeviceParam {
    std::string deviceIdentifier;
    Parameters parameters = {};

    static DisabledDeviceParam Of(iOSDeviceType type, Parameters parameters = {});
};

// How one feature is set on certain machines and on classes of them.
struct DisabledFunctionalityParams {
    PerformanceFunctionality functionalityType = PerformanceFunctionality::NONE;
    std::vector<DisabledClassParam> classParams = {};
    std::vector<DisabledDeviceParam> deviceParams = {};
    bool clearClassSettings = false; // its list counts although it is empty
    bool clearDeviceSettings = false;

    // "classes = Slow @cars:4 @people:0; Fast | devices = clear". What is malformed is dropped; none when
    // nothing is left.
    static std::optional<DisabledFunctionalityParams> ParseFromString(std::string_view text);

    bool ClassDefined() const { return clearClassSettings || !classParams.empty(); }
    bool DevicesDefined() const { return clearDeviceSettings || !deviceParams.empty(); }
    DevicePerformanceClass GetDefaultFunctionalityClass(DevicePerformanceClass otherwise) const;
    // It lists the machine, or that is no faster than its class.
    bool Applies(DevicePerformanceClass otherwise) const;

    // None when nothing fits.
    const Parameters* GetParamsForCurrentDevice() const;
    const Parameters* GetValueForCurrentClass() const; // of the slowest class that is not below the machine's
};

// The machines of one class.
struct PerformanceClassRecord {
    DevicePerformanceClass performanceClass;
    std::vector<std::string> deviceTypes;

    // From "Slow = iPad1; iPad2 | ..."
    static std::vector<PerformanceClassRecord> ParseFromString(std::string_view text);
};

} // namespace Performance
