/*
 * Hangs one particle emitter on each wheel and switches them all together. Initialize has to run
 * first, and again for another car, since Start and Stop work on the list it builds and do nothing
 * while that is empty.
 */
#include "game/world/weather/RainWheelsParticles.h"

#include "engine/render/ParticleSystem.h"
#include "engine/scene/Template.h"
#include "framework/core/logging/Log.h"
#include "game/vehicles/PlayersCar.h"
#include "game/vehicles/entities/CompoundVehicle.h"
#include "game/vehicles/physics/wheels/Wheel.h"

namespace Lotmark::Weather {

using namespace engine;

DESCRIBE(RainWheelsParticles) {
    c.Base<Component>().FIELD(particleTemplate).METHOD(StartParticles).METHOD(StopParticles);
}

void RainWheelsParticles::Initialize() {
    // Empties the list before anything else, so a repeated call does not double the spray, and a
    // missing car or template leaves none of the old emitters behind.
    for (const Handle<SceneObject>& emitter : std::exchange(emitters, {})) {
        if (emitter) emitter->Destroy();
    }
    Handle<CompoundVehicle> vehicle = PlayersCar::Vehicle();
    if (!vehicle || !particleTemplate) return;
    // Searching from the car's parent also finds wheels on objects beside the car. Without a
    // parent the car's own are used.
    Handle<SceneObject> parts = vehicle->Object().Parent();
    auto wheels = (parts ? *parts : vehicle->Object()).GetAllBelow<Kordyn::Wheel>(true);
    Nembrio::Log::InfoFormat("number of wheels {0}", int(wheels.size()));
    for (const Handle<Kordyn::Wheel>& wheel : wheels) {
        Handle<SceneObject> emitter = emitters.emplace_back(particleTemplate->Create(&wheel->Object()));
        emitter->Transform().SetLocalPosition({0, -0.1f, 0});
        emitter->Transform().SetLocalRotation(Quaternion::Identity());
    }
    // New emitters stay off until StartParticles is called.
    StopParticles();
}

void RainWheelsParticles::StartParticles() {
    for (const Handle<SceneObject>& emitter : emitters) {
        if (!emitter) continue;
        emitter->SetActive(true);
        if (Handle<ParticleSystem> spray = emitter->GetBelow<ParticleSystem>()) spray->Play();
    }
}

void RainWheelsParticles::StopParticles() {
    for (const Handle<SceneObject>& emitter : emitters) {
        if (emitter) emitter->SetActive(false);
    }
}

} // namespace Lotmark::Weather
