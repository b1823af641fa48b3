#pragma once

#include "framework/core/services/RunningService.h"

namespace Performance {

enum class DevicePerformanceClass : std::int32_t {
    None = -1,
    Slow = 0,
    Medium_Slow = 1,
    Medium = 2,
    Medium_Fast = 3,
    Fast = 4
};

enum class PerformanceFunctionality : std::int32_t;
struct DisabledFunctionalityParams;

// The class of the player's machine, by which the rules of single features choose. Every machine counts as
// fast until it is told otherwise.
class DevicePerformance final : public Nembrio::RunningService<DevicePerformance> {
    DESCRIBED(DevicePerformance)

public:
    static DevicePerformanceClass PerformanceClass() { return Current().performanceClass; }
    static bool ClassSlowerEqual(DevicePerformanceClass other) { return Current().performanceClass <= other; }
    static void SetPerformanceClass(DevicePerformanceClass newClass);
    static std::string GetCurrentStringIdentifier() { return "Undefined"; } // by which rules name the machine

    // No service sends such rules.
    static const DisabledFunctionalityParams* GetRemoteSettings(PerformanceFunctionality) { return nullptr; }

    // Components with rules wait for this.
    static void InitPerformance();
    static bool IsPerformanceInitialized() { return Current().isPerformanceInitialized; }

    // Below the class Medium, all that is loaded gets plainer ones.
    static void SetShaders(bool forced = false);

    inline static engine::Event<> PerformanceClassChanged;
    inline static engine::Event<> PerformanceInitialized;

protected:
    void Initialize() override {}
    void Deinitialize() override {}

private:
    DevicePerformanceClass performanceClass = DevicePerformanceClass::Fast;
    bool isPerformanceInitialized = false;
};

// Knows the model of the player's machine.
class DevicePerformanceNew final : public Nembrio::CoreService {
    DESCRIBED(DevicePerformanceNew)

public:
    std::string DeviceIdentifier;

    static void SetShaders(); // plainer ones for all that is loaded, whatever the class

protected:
    void Initialize() override;
    void Deinitialize() override {}
};

} // namespace Performance
