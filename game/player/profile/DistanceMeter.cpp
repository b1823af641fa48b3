/*
 * Sums speed over time for the player's own car and passes the metres to ExperienceModule in
 * batches. OnStarted binds a body only on that car, so elsewhere OnFrame does nothing.
 */
#include "game/player/profile/DistanceMeter.h"

#include "engine/physics/RigidBody.h"
#include "framework/core/Core.h"
#include "game/player/profile/ExperienceModule.h"
#include "game/vehicles/entities/PoweredVehicle.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(DistanceMeter) {
    c.Base<Component>();
}

namespace {

constexpr float shortestLeg = 1;  // metres
constexpr float longestLeg = 100; // no more is lost when the program is killed after a save

} // namespace

void DistanceMeter::OnStarted() {
    Handle<PoweredVehicle> car = Get<PoweredVehicle>();
    if (car && car->IsPlayers()) body = Get<RigidBody>();
}

void DistanceMeter::OnFrame() {
    if (!body || body->IsKinematic()) return;
    // At 20 metres a second, a frame of 0.02 seconds adds 0.4 metres.
    float way = body->Velocity().Length() * FrameTime();
    distance += way;
    driven += way;
    if (distance >= longestLeg) HandOver();
}

void DistanceMeter::HandOver() {
    // A metre or less waits for a later handover; what is handed over is zeroed, so it counts
    // once.
    if (distance > shortestLeg && Core::IsInitialized())
        ExperienceModule::SaveDistance(std::exchange(distance, 0));
}

} // namespace Lotmark
