/*
 * Runs the selection that derived components fill in. Each signal from DevicePerformance rebuilds
 * the parameters and then tries those of the device before those of the class.
 */
#include "game/common/spare/ChangeParametersOnTargetPerformanceBaseClass.h"

namespace Performance {

using namespace engine;

DESCRIBE(ChangeParametersOnTargetPerformanceBaseClass) {
    c.Base<Component>().FIELD(functionality);
}

void ChangeParametersOnTargetPerformanceBaseClass::OnCreated() {
    for (Event<>* change :
         {&DevicePerformance::PerformanceInitialized, &DevicePerformance::PerformanceClassChanged})
        change->Add(this, &ChangeParametersOnTargetPerformanceBaseClass::HandlePerformanceClassChanged);
    // Initialization may already be over, in which case its event cannot be relied on to start the
    // first selection.
    if (DevicePerformance::IsPerformanceInitialized()) HandlePerformanceClassChanged();
}

void ChangeParametersOnTargetPerformanceBaseClass::HandlePerformanceClassChanged() {
    InitFunctionalityParams(functionality);
    const Parameters* ofDevice = localParameters.GetParamsForCurrentDevice();
    // A device entry ends the search only if SetParameters accepts it; otherwise the class still
    // gets its turn.
    if (ofDevice && SetParameters(*ofDevice)) return;
    if (const Parameters* ofClass = localParameters.GetValueForCurrentClass()) SetParameters(*ofClass);
}

} // namespace Performance
