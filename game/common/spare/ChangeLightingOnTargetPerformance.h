/*
 * Joins two lists of rules to a list of scene objects through LightingType. The rules say which
 * lighting a class or device gets, and lightingObjects says what belongs to each kind. The base
 * class calls the two overrides, filling the parameters before one set is applied.
 */
#pragma once

#include "game/common/spare/ChangeParametersOnTargetPerformanceBaseClass.h"

namespace Performance {

// The member names matter as well as the numbers, because a choice travels as text and is found
// again by name.
enum class LightingType : std::int32_t { NONE = 0, STATIC = 1, DYNAMIC = 2 };

// Switches on the objects of one kind of lighting, chosen by the machine's model or class.
class ChangeLightingOnTargetPerformance final : public ChangeParametersOnTargetPerformanceBaseClass {
    DESCRIBED(ChangeLightingOnTargetPerformance)

public:
    struct PerClassLighting {
        DevicePerformanceClass devicePerformanceClass = DevicePerformanceClass::Slow;
        LightingType lightingType = LightingType::NONE;
    };
    struct PerDeviceLighting {
        iOSDeviceType deviceType = iOSDeviceType::Undefined;
        LightingType lightingType = LightingType::NONE;
    };
    // Several entries may share a type; they are switched together.
    struct LightingHelperClass {
        LightingType lightingType = LightingType::NONE;
        engine::Handle<engine::SceneObject> lightingObject;
    };

    std::vector<PerClassLighting> perClassParams;
    std::vector<PerDeviceLighting> perDeviceParams;
    std::vector<LightingHelperClass> lightingObjects;

private:
    std::string ParameterName() const;
    void InitFunctionalityParams(PerformanceFunctionality func) override;
    bool SetParameters(const Parameters& parameters) override;
};

} // namespace Performance
