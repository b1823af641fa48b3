/*
 * Gives a component the parameters that suit the machine, on creation and after each change of
 * performance class.
 */
#include "game/common/performance/ChangeParametersOnTargetPerformanceBaseClass.h"

namespace Performance {

using namespace engine;

DESCRIBE(ChangeParametersOnTargetPerformanceBaseClass) {
    c.Base<Component>();
}

void ChangeParametersOnTargetPerformanceBaseClass::OnCreated() {
    DevicePerformance::PerformanceClassChanged.Add(
        this, &ChangeParametersOnTargetPerformanceBaseClass::HandlePerformanceClassChanged);
    // The event tells only of later changes, so the present class is applied here.
    HandlePerformanceClassChanged();
}

void ChangeParametersOnTargetPerformanceBaseClass::HandlePerformanceClassChanged() {
    InitFunctionalityParams(functionality);
    const Parameters* ofDevice = localParameters.GetParamsForCurrentDevice();
    // SetParameters can turn down the device's set by returning false, and then the set of the
    // class gets its turn.
    if (ofDevice && SetParameters(*ofDevice)) return;
    if (const Parameters* ofClass = localParameters.GetValueForCurrentClass()) SetParameters(*ofClass);
}

} // namespace Performance
