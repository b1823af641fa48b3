/*
 * Sets the quality level by name once the core is ready. Creation either starts at once or waits
 * for the core's signal, and StartUp then hands over to the base class, which calls back into the
 * two overrides to build the parameters and apply them.
 */
#include "game/common/spare/ChangeQualitySettings.h"

#include "engine/base/Clock.h"
#include "engine/render/Quality.h"
#include "framework/core/Core.h"
#include "framework/core/logging/Log.h"

namespace Performance {

using namespace engine;

DESCRIBE(ChangeQualitySettings::QualityClassChange) {
    c.FIELD(devicePerformance).FIELD(qualitySettingName);
}
DESCRIBE(ChangeQualitySettings::QualityDeviceChange) {
    c.FIELD(deviceType).FIELD(qualitySettingName);
}
DESCRIBE(ChangeQualitySettings) {
    c.Base<ChangeParametersOnTargetPerformanceBaseClass>().FIELD(qualityClass).FIELD(qualityDevices);
}

void ChangeQualitySettings::OnCreated() {
    if (Core::IsInitialized()) return StartUp();
    waiting = Core::InitializationSucceeded.Add({this, &ChangeQualitySettings::StartUp});
}

void ChangeQualitySettings::StartUp() {
    // Ending the subscription keeps a repeated signal from running StartUp again, which would
    // register the base class's handlers twice.
    waiting.End();
    // Must be set before the base OnCreated, which may select at once and passes this value on.
    functionality = PerformanceFunctionality::QUALITY_SETTINGS;
    Clock::SetFrameRateCap(60);
    ChangeParametersOnTargetPerformanceBaseClass::OnCreated();
}

void ChangeQualitySettings::InitFunctionalityParams(PerformanceFunctionality func) {
    localParameters = {.functionalityType = func};
    for (const auto& [performanceClass, name] : qualityClass)
        localParameters.classParams.push_back({performanceClass, {{qualityParamName, name}}});
    // A row naming "High" becomes the single parameter "quality" = "High".
    for (const auto& [type, name] : qualityDevices)
        localParameters.deviceParams.push_back(DisabledDeviceParam::Of(type, {{qualityParamName, name}}));
}

bool ChangeQualitySettings::SetParameters(const Parameters& parameters) {
    auto name = parameters.find(qualityParamName);
    if (name == parameters.end()) return false;
    // Only a successful change is logged, but the result is true either way: a device's name that
    // Quality::Set refuses does not lead on to the class's name.
    if (Quality::Set(name->second)) Nembrio::Log::Info("Quality: " + name->second);
    return true;
}

} // namespace Performance
