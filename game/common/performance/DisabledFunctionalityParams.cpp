#include "game/common/performance/DisabledFunctionalityParams.h"

#include "engine/device/Device.h"
#include "engine/device/Machine.h"
#include "engine/reflect/Describe.h"

namespace Performance {

using namespace engine;

DESCRIBE(DevicePerformanceClass) {
    c.VALUE(None).VALUE(Slow).VALUE(Medium_Slow).VALUE(Medium).VALUE(Medium_Fast).VALUE(Fast);
}

const Parameters* DisabledFunctionalityParams::GetParamsForCurrentDevice() const {
    auto found = std::ranges::find(deviceParams, Device::Get<Machine>().Model(),
                                   &DisabledDeviceParam::deviceIdentifier);
    return found == deviceParams.end() ? nullptr : &found->parameters;
}

const Parameters* DisabledFunctionalityParams::GetValueForCurrentClass() const {
    const DisabledClassParam* best = nullptr;
    for (const DisabledClassParam& each : classParams) {
        if (!DevicePerformance::ClassSlowerEqual(each.performanceClass)) continue;
        if (!best || each.performanceClass < best->performanceClass) best = &each;
    }
    return best ? &best->parameters : nullptr;
}

} // namespace Performance
