/*
 * Turns two lists of view distances, one by performance class and one by device type, into the
 * text parameters that the base class works with, and writes a chosen distance to the camera's far
 * plane. InitFunctionalityParams files each distance under distanceParamName and SetParameters
 * looks up the same name, so the name must not change between the two.
 */
#include "game/vehicles/spare/ChangeCameraParamsOnTargetPerformance.h"

#include "engine/base/Number.h"
#include "engine/render/Camera.h"
#include "framework/core/logging/Log.h"

namespace Lotmark::Cameras {

using namespace engine;

DESCRIBE(CameraClassParameters) {
    c.FIELD(devicePerformance).FIELD(distance);
}

DESCRIBE(CameraDeviceParameters) {
    c.FIELD(deviceType).FIELD(distance);
}

DESCRIBE(ChangeCameraParamsOnTargetPerformance) {
    c.Base<Performance::ChangeParametersOnTargetPerformanceBaseClass>();
    c.FIELD(distanceParamName).FIELD(cameraClassParameters).FIELD(cameraDeviceParameters);
}

void ChangeCameraParamsOnTargetPerformance::OnCreated() {
    // Set before the base's OnCreated runs, so that the base already finds it there.
    functionality = Performance::PerformanceFunctionality::CAMERA_SETTINGS;
    ChangeParametersOnTargetPerformanceBaseClass::OnCreated();
}

void ChangeCameraParamsOnTargetPerformance::InitFunctionalityParams(
    Performance::PerformanceFunctionality func) {
    // Distances travel as text with two decimals: 150 becomes "150.00", and anything finer than a
    // centimetre is lost.
    auto of = [&](float distance) {
        return Performance::Parameters{{distanceParamName, Format("{0:F2}", distance)}};
    };
    // Assigning the whole struct drops earlier entries, so a second call does not double the
    // lists.
    localParameters = {.functionalityType = func};
    for (const CameraClassParameters& each : cameraClassParameters)
        localParameters.classParams.push_back({each.devicePerformance, of(each.distance)});
    for (const CameraDeviceParameters& each : cameraDeviceParameters)
        localParameters.deviceParams.push_back({each.deviceType, of(each.distance)});
}

bool ChangeCameraParamsOnTargetPerformance::SetParameters(const Performance::Parameters& parameters) {
    auto text = parameters.find(distanceParamName);
    // A missing entry and text that is no number end alike: the far plane stays as it is and the
    // caller gets false.
    std::optional<float> distance = text == parameters.end() ? std::nullopt : ParseFloat(text->second);
    if (!distance) return false;
    Nembrio::Log::InfoFormat("SETTING DISTANCE {0}", *distance);
    Get<engine::Camera>()->far = *distance;
    return true;
}

} // namespace Lotmark::Cameras
