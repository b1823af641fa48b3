/*
 * Scales the drivetrain's two shift speeds in each physics step by how far the throttle has lately
 * been open. It waits until the drivetrain runs, since a shiftUpRPM of 0 is replaced only then.
 */
#include "game/vehicles/physics/drivetrain/ShiftPoints.h"

#include "engine/base/Maths.h"
#include "game/vehicles/physics/HookOrder.h"
#include "game/vehicles/physics/drivetrain/Drivetrain.h"

namespace Kordyn {

using namespace engine;

DESCRIBE(ShiftPoints) {
    c.Base<Component>()
        .Order(Hook::PhysicsStep, StepOrder::shiftPoints)
        .FIELD(gentlestUp)
        .FIELD(gentlestDown);
}

void ShiftPoints::OnStarted() {
    drivetrain = Get<Drivetrain>();
}

void ShiftPoints::OnPhysicsStep() {
    constexpr float secondsToFull = 0.6f, secondsToNone = 2.5f, secondsToSteady = 2.5f;
    if (!drivetrain->IsRunning() || drivetrain->changingGear) return; // a shift takes the pedal away
    float wanted = drivetrain->throttle;
    pedal = MoveTowards(pedal, wanted, FrameTime() / (wanted > pedal ? secondsToFull : secondsToNone));
    // A full value of 5000 rpm becomes 2100 with the pedal up and 3550 with it half down.
    up.Set(drivetrain->shiftUpRPM, Lerp(gentlestUp, 1, pedal));
    // Falls at once with the pedal but rises slowly: half a second adds at most 0.2.
    steadyPedal = std::min(pedal, MoveTowards(steadyPedal, 1, FrameTime() / secondsToSteady));
    down.Set(drivetrain->shiftDownRPM, Lerp(gentlestDown, 1, steadyPedal));
}

void ShiftPoints::Point::Set(float& field, float share) {
    // A value other than the last one written here comes from outside and becomes the new full
    // value. Without this test the share would be applied to its own result.
    if (field != set) full = field;
    field = set = full * share;
}

} // namespace Kordyn
