/*
 * Works out the impulse that a clutch passes in one step, limited by how far it is closed.
 */
#include "game/vehicles/physics/drivetrain/Clutch.h"

#include "game/vehicles/physics/CarMaths.h"

namespace Kordyn {

float Clutch::GetDragImpulse(const Shaft& engine, const Shaft& wheels, float ratio, float seconds) {
    // Seen from the engine's side; `ratio` must not be 0. Wheels at 10 rad/s with inertia 4 and
    // ratio 2 count as 20 rad/s and 1.
    Shaft gearbox{wheels.speed * ratio, wheels.inertia / (ratio * ratio), wheels.impulse / ratio};
    speedDiff = engine.speed - gearbox.speed;
    float impulse =
        (gearbox.inertia * (engine.impulse + speedDiff * engine.inertia) - gearbox.impulse * engine.inertia) /
        (gearbox.inertia + engine.inertia);
    float limit = position * maxTorque * seconds;
    return Limit(impulse, -limit, limit);
}

} // namespace Kordyn
