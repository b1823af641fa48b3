#pragma once

#include "engine/scene/Component.h"
#include "game/common/performance/DisabledFunctionalityParams.h"

namespace Performance {

// On listed machines, and up to a class, the camera on its object shows a plain colour for a sky.
class DisableSkyboxOnDevices final : public engine::Component {
    DESCRIBED(DisableSkyboxOnDevices)

public:
    DevicePerformanceClass disabledPerformanceClass = DevicePerformanceClass::Slow;
    std::vector<iOSDeviceType> disabledDevices;

    void OnCreated() override;

private:
    void Decide();
};

// Destroys its object on listed machines, and up to a class.
class DestroyOnSpecifiedDevices : public engine::Component {
    DESCRIBED(DestroyOnSpecifiedDevices)

public:
    PerformanceFunctionality functionalityType = PerformanceFunctionality::NONE;
    DevicePerformanceClass performanceClass = DevicePerformanceClass::Slow;
    std::vector<iOSDeviceType> devices;

    void OnStarted() override;

private:
    virtual bool FollowsClass() const { return true; }
    virtual void Act() { Object().Destroy(); }
    void Check();
};

// The same for the object's animation alone. A later change of class means nothing to it.
class DestroyAnimOnSpecifiedDevices final : public DestroyOnSpecifiedDevices {
    DESCRIBED(DestroyAnimOnSpecifiedDevices)

    bool FollowsClass() const override { return false; }
    void Act() override;
};

} // namespace Performance
