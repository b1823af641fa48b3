#pragma once

#include "game/common/spare/ChangeParametersOnTargetPerformanceBaseClass.h"

namespace Performance {

// Chooses a level of quality by the machine's model or class, and caps the frame rate at 60.
class ChangeQualitySettings final : public ChangeParametersOnTargetPerformanceBaseClass {
    DESCRIBED(ChangeQualitySettings)

public:
    struct QualityClassChange {
        DevicePerformanceClass devicePerformance = DevicePerformanceClass::Slow;
        std::string qualitySettingName;
    };
    struct QualityDeviceChange {
        iOSDeviceType deviceType = iOSDeviceType::Undefined;
        std::string qualitySettingName;
    };
    static constexpr const char* qualityParamName = "quality";

    std::vector<QualityClassChange> qualityClass;
    std::vector<QualityDeviceChange> qualityDevices;

    void OnCreated() override;

private:
    void StartUp();
    void InitFunctionalityParams(PerformanceFunctionality func) override;
    bool SetParameters(const Parameters& parameters) override;

    engine::Subscription waiting;
};

} // namespace Performance
