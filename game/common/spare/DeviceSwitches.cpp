/*
 * Decides by device model and performance class whether an object loses its sky, its animation or
 * itself. The components share one test, IsMeant, and repeat it when the performance events they
 * follow arrive. They also test at once if the initialization they wait for is already over.
 */
#include "game/common/spare/DeviceSwitches.h"

#include "engine/animation/ClipPlayer.h"
#include "engine/render/Camera.h"
#include "framework/core/Core.h"

namespace Performance {

using namespace engine;

DESCRIBE(DisableSkyboxOnDevices) {
    c.Base<Component>().FIELD(disabledPerformanceClass).FIELD(disabledDevices);
}
DESCRIBE(DestroyOnSpecifiedDevices) {
    c.Base<Component>().FIELD(functionalityType).FIELD(performanceClass).FIELD(devices);
}
DESCRIBE(DestroyAnimOnSpecifiedDevices) {
    c.Base<DestroyOnSpecifiedDevices>();
}

namespace {

// Builds a temporary rule from one class and the listed devices and lets it judge. The devices are
// entered without parameters, since only whether the rule applies is of interest.
bool IsMeant(PerformanceFunctionality functionality, DevicePerformanceClass upTo,
             const std::vector<iOSDeviceType>& devices) {
    DisabledFunctionalityParams rule{.functionalityType = functionality, .classParams = {{upTo}}};
    for (iOSDeviceType device : devices) rule.deviceParams.push_back(DisabledDeviceParam::Of(device));
    return rule.Applies(upTo);
}

} // namespace

void DisableSkyboxOnDevices::OnCreated() {
    DevicePerformance::PerformanceClassChanged.Add(this, &DisableSkyboxOnDevices::Decide);
    Core::InitializationSucceeded.Add(this, &DisableSkyboxOnDevices::Decide);
    if (Core::IsInitialized()) Decide();
}

void DisableSkyboxOnDevices::Decide() {
    bool isPlain = IsMeant(PerformanceFunctionality::SKYBOX, disabledPerformanceClass, disabledDevices);
    // Both outcomes are written, so a later change of class can bring the sky back.
    if (Handle<Camera> camera = Get<Camera>())
        camera->clearMode = isPlain ? ClearMode::Color : ClearMode::Sky;
}

void DestroyOnSpecifiedDevices::OnStarted() {
    DevicePerformance::PerformanceInitialized.Add(this, &DestroyOnSpecifiedDevices::Check);
    // A derived type can decline later class changes; it then acts on initialization alone.
    if (FollowsClass())
        DevicePerformance::PerformanceClassChanged.Add(this, &DestroyOnSpecifiedDevices::Check);
    if (DevicePerformance::IsPerformanceInitialized()) Check();
}

void DestroyOnSpecifiedDevices::Check() {
    if (IsMeant(functionalityType, performanceClass, devices)) Act();
}

void DestroyAnimOnSpecifiedDevices::Act() {
    // Only the clip player goes, while the object and this component stay.
    if (Handle<ClipPlayer> animation = Get<ClipPlayer>()) animation->Destroy();
}

} // namespace Performance
