#pragma once

#include "engine/base/Event.h"

namespace Performance {

enum class DevicePerformanceClass : std::int32_t {
    None = -1,
    Slow = 0,
    Medium_Slow = 1,
    Medium = 2,
    Medium_Fast = 3,
    Fast = 4,
};

enum class PerformanceFunctionality : std::int32_t;
struct DisabledFunctionalityParams;

// How fast the player's machine is. Every machine counts as fast until it is told otherwise.
class DevicePerformance {
public:
    static DevicePerformanceClass PerformanceClass() { return performanceClass; }
    static bool ClassSlowerEqual(DevicePerformanceClass other) { return performanceClass <= other; }
    static void SetPerformanceClass(DevicePerformanceClass newClass) {
        if (std::exchange(performanceClass, newClass) != newClass) PerformanceClassChanged.Raise();
    }
    // No service sends such rules.
    static const DisabledFunctionalityParams* GetRemoteSettings(PerformanceFunctionality) { return nullptr; }

    inline static engine::Event<> PerformanceClassChanged;

private:
    inline static DevicePerformanceClass performanceClass = DevicePerformanceClass::Fast;
};

} // namespace Performance
