/*
 * Turns the steering force that CarDynamics measures into a whole number for a device, once a
 * frame. OnStarted has to find the car dynamics first, as OnFrame reads from them straight away.
 */
#include "game/vehicles/physics/extras/ForceFeedback.h"

#include "framework/core/logging/Log.h"
#include "game/vehicles/physics/CarDynamics.h"
#include "game/vehicles/physics/CarMaths.h"

namespace Kordyn {

using namespace engine;

DESCRIBE(ForceFeedback) {
    c.Base<Component>();
    c.FIELD(factor).FIELD(multiplier).FIELD(smoothingFactor).FIELD(clampValue).FIELD(invertForceFeedback);
}

void ForceFeedback::OnStarted() {
    cardynamics = Get<CarDynamics>();
    InitialiseForceFeedback();
}

void ForceFeedback::InitialiseForceFeedback() {
    // The exchange sets the flag and gives its former value, so a second call changes nothing and
    // only warns.
    if (std::exchange(forceFeedbackEnabled, true))
        Nembrio::Log::Warning("Kordyn: Force feedback attempted to initialise but was aleady running!");
}

void ForceFeedback::ShutDownForceFeedback() const {
    if (!forceFeedbackEnabled)
        Nembrio::Log::Warning("Kordyn:  Force feedback attempted to shutdown but wasn't running!");
}

void ForceFeedback::OnFrame() {
    forceFeedback = Limit(cardynamics->forceFeedback, float(-clampValue), float(clampValue));
    // The product loses its fraction before the factor scales it, so the force moves in steps of
    // the factor: 7.5 * 0.5 = 3.75 becomes 3, and 3000 with a factor of 1000.
    force = (invertForceFeedback ? -factor : factor) * int(forceFeedback * multiplier);
}

} // namespace Kordyn
