#include "game/world/props/course/VehicleHitSparks.h"

#include "engine/animation/Animator.h"
#include "engine/physics/Contact.h"
#include "engine/render/ParticleSystem.h"
#include "game/vehicles/effects/Jolt.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(VehicleHitSparks) {
    c.Base<Component>().FIELD(particles).FIELD(chips).FIELD(dust).FIELD(metal);
}

namespace {

void Throw(ParticleSystem& system, const Vector3& point, float count) {
    system.Transform().SetPosition(point);
    system.Emit(int(count));
}

} // namespace

void VehicleHitSparks::OnContactEnter(const Contact& contact) {
    constexpr float faintest = 1;      // m/s
    constexpr float looseShare = 0.2f; // of the own mass; what is heavier stands its ground
    if (contact.points.empty() || !contact.object) return;
    // People are no things, and the bones of one who falls touch a car many times.
    if (contact.object->GetAbove<Animator>(true)) return;

    bool isMetal = contact.otherCollider->Material() == metal;
    const Vector3& point = contact.points.front().position;
    float ownMass = Get<RigidBody>()->Mass();
    if (contact.body && contact.body->Mass() < looseShare * ownMass) {
        float pace = contact.relativeVelocity.Length();
        if (pace >= faintest) HitLoose(point, pace, isMetal);
        return;
    }
    float kick = contact.impulse.Length() / ownMass; // m/s that the vehicle loses
    if (kick < faintest) return;
    HitFixed(point, kick, contact.body || isMetal);
}

void VehicleHitSparks::HitLoose(const Vector3& point, float pace, bool isMetal) {
    Throw(isMetal ? *particles : *chips, point, 1.4f * pace);
    Throw(*dust, point, 2 + pace / 4);
    Jolt(0.12f + pace / 80);
}

void VehicleHitSparks::HitFixed(const Vector3& point, float kick, bool isMetal) {
    if (isMetal) Throw(*particles, point, 12 * kick);
    Throw(*dust, point, kick);
    Jolt(0.15f + kick / 12);
}

} // namespace Lotmark
