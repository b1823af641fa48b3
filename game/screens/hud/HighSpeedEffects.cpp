/*
 * Starts the particles when the car's velocity rises above the threshold and stops them when it no
 * longer does, acting only on a change.
 */
#include "game/screens/hud/HighSpeedEffects.h"

#include "game/vehicles/entities/Car.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(HighSpeedEffects) {
    c.Base<Component>().FIELD(particles).FIELD(highSpeedThreshold);
}

void HighSpeedEffects::OnCreated() {
    car = Get<Car>();
}

void HighSpeedEffects::OnFrame() {
    if (!car || isFast == (car->Velocity() > highSpeedThreshold)) return;
    isFast = !isFast;
    isFast ? particles->Play() : particles->Stop();
}

} // namespace Lotmark
