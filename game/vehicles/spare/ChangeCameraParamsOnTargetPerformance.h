#pragma once

#include "game/common/spare/ChangeParametersOnTargetPerformanceBaseClass.h"

namespace Lotmark::Cameras {

struct CameraClassParameters {
    Performance::DevicePerformanceClass devicePerformance = Performance::DevicePerformanceClass::Slow;
    float distance = 0; // metres
};

struct CameraDeviceParameters {
    std::string deviceType; // the model
    float distance = 0;     // metres
};

// Sets how far the camera of its object sees, by the machine's model or else by its class.
class ChangeCameraParamsOnTargetPerformance
    : public Performance::ChangeParametersOnTargetPerformanceBaseClass {
    DESCRIBED(ChangeCameraParamsOnTargetPerformance)

public:
    std::string distanceParamName = "distance";
    std::vector<CameraClassParameters> cameraClassParameters;
    std::vector<CameraDeviceParameters> cameraDeviceParameters;

    void OnCreated() override;

protected:
    void InitFunctionalityParams(Performance::PerformanceFunctionality func) override;
    bool SetParameters(const Performance::Parameters& parameters) override;
};

} // namespace Lotmark::Cameras
