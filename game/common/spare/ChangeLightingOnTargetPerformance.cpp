/*
 * Translates lighting choices into the text parameters that the base class selects from, and back
 * again. InitFunctionalityParams writes the name of a LightingType under ParameterName, and
 * SetParameters looks it up under the same key and switches the scene objects.
 */
#include "game/common/spare/ChangeLightingOnTargetPerformance.h"

namespace Performance {

using namespace engine;

DESCRIBE(LightingType) {
    c.VALUE(NONE).VALUE(STATIC).VALUE(DYNAMIC);
}
DESCRIBE(ChangeLightingOnTargetPerformance::PerClassLighting) {
    c.FIELD(devicePerformanceClass).FIELD(lightingType);
}
DESCRIBE(ChangeLightingOnTargetPerformance::PerDeviceLighting) {
    c.FIELD(deviceType).FIELD(lightingType);
}
DESCRIBE(ChangeLightingOnTargetPerformance::LightingHelperClass) {
    c.FIELD(lightingType).FIELD(lightingObject);
}
DESCRIBE(ChangeLightingOnTargetPerformance) {
    c.Base<ChangeParametersOnTargetPerformanceBaseClass>();
    c.FIELD(perClassParams).FIELD(perDeviceParams).FIELD(lightingObjects);
}

// The key is the name of the functionality in lower case, so a value named SKYBOX gives "skybox".
// Writer and reader both use it, and changing it in one place alone would make every lookup fail.
std::string ChangeLightingOnTargetPerformance::ParameterName() const {
    std::string name = TextOfValue(ClassOf<PerformanceFunctionality>(), &functionality);
    for (char& letter : name) letter = char(std::tolower(letter));
    return name;
}

void ChangeLightingOnTargetPerformance::InitFunctionalityParams(PerformanceFunctionality func) {
    auto of = [&](LightingType type) {
        return Parameters{{ParameterName(), TextOfValue(ClassOf<LightingType>(), &type)}};
    };
    // The whole structure is replaced, so that a repeated run does not pile up entries.
    localParameters = {.functionalityType = func};
    for (const auto& [performanceClass, type] : perClassParams)
        localParameters.classParams.push_back({performanceClass, of(type)});
    for (const auto& [device, type] : perDeviceParams)
        localParameters.deviceParams.push_back(DisabledDeviceParam::Of(device, of(type)));
}

bool ChangeLightingOnTargetPerformance::SetParameters(const Parameters& parameters) {
    auto name = parameters.find(ParameterName());
    const EnumerationMember* member =
        name == parameters.end() ? nullptr : ClassOf<LightingType>().FindMember(name->second);
    // A missing key or an unknown name leaves the objects untouched. False lets the base class go
    // on from the device's parameters to those of the class.
    if (!member) return false;
    auto chosen = LightingType(member->value);
    for (const auto& [type, object] : lightingObjects) {
        // With STATIC chosen, STATIC entries go on and DYNAMIC ones off. With NONE all go off,
        // even entries that are themselves listed as NONE.
        if (object) object->SetActive(chosen != LightingType::NONE && type == chosen);
    }
    return true;
}

} // namespace Performance
