#include "game/world/props/course/VehicleHitSparks.h"

#include "engine/physics/Contact.h"
#include "engine/render/ParticleSystem.h"
#include "game/vehicles/entities/Vehicle.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(VehicleHitSparks) {
    c.Base<Component>().FIELD(vehicle).FIELD(particles);
}

void VehicleHitSparks::OnCreated() {
    if (!vehicle) vehicle = Get<Vehicle>();
    if (!particles) particles = GetBelow<ParticleSystem>();
    vehicle->VehicleCollision.Add(this, &VehicleHitSparks::Spark);
}

void VehicleHitSparks::Spark(const Contact& contact) {
    if (contact.points.empty()) return;
    particles->Transform().SetPosition(contact.points.front().position);
    particles->Play();
}

} // namespace Lotmark
