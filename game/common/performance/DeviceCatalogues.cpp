/*
 * Describes the catalogues of device models and performance classes for reflection, and answers
 * questions about one model. The helper's queries all rest on GetDevice, which picks the entry,
 * and on GetDeviceParameters, which replaces a missing entry with default figures. The player's
 * own model is known by the stored property "deviceId".
 */
#include "game/common/performance/DeviceCatalogues.h"

#include "framework/core/Core.h"
#include "framework/core/config/Config.h"
#include "framework/core/services/IDataService.h"

namespace Performance {

using namespace engine;

DESCRIBE(ThreeDMarkBenchmark) {
    c.FIELD(overallScore).FIELD(graphicsScore).FIELD(physicsScore);
}
DESCRIBE(GraphicsAPI) {
    c.VALUE(OpenGLES2).VALUE(Metal).VALUE(OpenGLES3);
}
DESCRIBE(GraphicsAPIResults) {
    c.FIELD(api).FIELD(drawCallsPerSecond);
}
DESCRIBE(ApiOverheadBenchmark) {
    c.FIELD(results);
}
DESCRIBE(IosDeviceScreen) {
    c.FIELD(width).FIELD(height).FIELD(screenSize);
}
// The values have gaps in the header: iPad3 is 20, iPadMini 30 and iPod6 40. A place in this list
// therefore says nothing about the number.
DESCRIBE(DeviceParams::Model) {
    c.VALUE(Undefined).VALUE(iPhone5).VALUE(iPhone5C).VALUE(iPhone5S).VALUE(iPhone6);
    c.VALUE(iPhone6plus).VALUE(iPhone6S).VALUE(iPhone6Splus).VALUE(iPhoneSE).VALUE(iPhone7);
    c.VALUE(iPhone7plus).VALUE(iPhoneX).VALUE(iPad3).VALUE(iPad4).VALUE(iPadAir).VALUE(iPadAir2);
    c.VALUE(iPadPro).VALUE(iPadMini).VALUE(iPadMini2).VALUE(iPadMini3).VALUE(iPadMini4);
    c.VALUE(iPadMiniRetina).VALUE(iPadMiniRetina2).VALUE(iPadMiniRetina3).VALUE(iPadMiniRetina4);
    c.VALUE(iPod6);
}
DESCRIBE(DeviceParams) {
    c.FIELD(iOSDeviceType).FIELD(ram).FIELD(cpuClock).FIELD(gpuClock).FIELD(year).FIELD(resolution);
    c.FIELD(apiBenchmark).FIELD(slingShotBenchmark).FIELD(iceStormBenchmarkUnlimitted);
    c.FIELD(cameraDistanceMultiplier).FIELD(fog).FIELD(fogMultiplier).FIELD(performanceClass);
}
DESCRIBE(PerformanceSettings) {
    c.FIELD(cameraClipping).FIELD(cullingDistances).FIELD(fogActive).FIELD(fogMode);
    c.FIELD(fogMultiplier).FIELD(lightActive).FIELD(lightIntensity).FIELD(lightShadowType);
    c.FIELD(lightShadowBias).FIELD(lightShadowBiasNormal).FIELD(resolutionMultiplier);
    c.FIELD(fixedDeltaTime).FIELD(qualityLevel).FIELD(maxFps).FIELD(useLowQualityShaders);
    c.FIELD(motionBlurFrameBlending).FIELD(motionBlurShuttingAngle).FIELD(motionBlurSampleCount);
}
DESCRIBE(IosDeviceInfo) {
    c.Base<Lotmark::Item>().FIELD(id).FIELD(nameLocaleKey).FIELD(parameters).FIELD(performanceSettings);
}
DESCRIBE(IosDevicesConfigNode) {
    c.Base<Nembrio::Config::ConfigNode>().FIELD(items);
}
DESCRIBE(PerformanceClassParams) {
    c.FIELD(cameraDistanceMultiplier);
}
DESCRIBE(PerformanceClassInfo) {
    c.Base<Lotmark::Item>().FIELD(id).FIELD(nameLocaleKey).FIELD(parameters);
}
DESCRIBE(PerformanceClassesConfigNode) {
    c.Base<Nembrio::Config::ConfigNode>().FIELD(items);
}

// Can return null, for an id that is not listed or when the catalogue has no "Undefined" entry.
Ref<IosDeviceInfo> IosDevicesConfigHelper::GetDevice(Id id) {
    auto node =
        Core::Config()->GetDeserializedPropertyTree<IosDevicesConfigNode>(IosDevicesConfigNode::configKey);
    auto find = [&](Id wanted) {
        auto found = std::ranges::find(node->items, wanted, &IosDeviceInfo::id);
        return found == node->items.end() ? nullptr : *found;
    };
    auto current = Core::Data()->GetProperty<std::string>("deviceId");
    // A lookup can write: a stored id without an entry is replaced for good by "Undefined", even
    // when the caller asked for another model. It must come before the return, which reads the
    // stored id again.
    if (!find(current->Value())) current->SetValue("Undefined");
    return find(id.empty() ? current->Value() : id);
}

// Returns a copy, so a caller can change it without touching the catalogue. It includes the list
// of API results.
DeviceParams IosDevicesConfigHelper::GetDeviceParameters(Id id) {
    Ref<IosDeviceInfo> device = GetDevice(id);
    return device ? device->parameters : DeviceParams();
}

float IosDevicesConfigHelper::GetCameraDistanceMultiplier(Id id) {
    // Keeps the factor between 0.05 and 10: an entry with 0 gives 0.05, one with 25 gives 10. A
    // missing entry gives the default of 1.
    return std::clamp(GetDeviceParameters(id).cameraDistanceMultiplier, 0.05f, 10.f);
}

ThreeDMarkBenchmark IosDevicesConfigHelper::GetBenchmark(PublishedTest test, Id id) {
    DeviceParams device = GetDeviceParameters(id);
    return test == PublishedTest::SlingShotBenchmark ? device.slingShotBenchmark
                                                     : device.iceStormBenchmarkUnlimitted;
}

ThreeDMarkBenchmark IosDevicesConfigHelper::GetHighestBenchmark(Id id) {
    DeviceParams device = GetDeviceParameters(id);
    // A graphics score of 0 counts as a test that was not run, whatever the other two scores say.
    // With 0 for Sling Shot the Ice Storm figures are returned unchecked, so the result can be all
    // zeros.
    return device.slingShotBenchmark.graphicsScore != 0 ? device.slingShotBenchmark
                                                        : device.iceStormBenchmarkUnlimitted;
}

} // namespace Performance
