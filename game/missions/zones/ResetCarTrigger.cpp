/*
 * Answers a car's entry with an effect straight away and, half a second later, with a move to the
 * nearest road, or to restartPoint where no road will do. The enter handler plays particles and
 * sound on each entry and starts the routine that does the move, unless one is still running. The
 * routine holds the lock on the car's physics across the move and one more frame. Disabling the
 * trigger ends the routine and gives the lock back.
 */
#include "game/missions/zones/ResetCarTrigger.h"

#include "engine/physics/Collider.h"
#include "engine/render/ParticleSystem.h"
#include "framework/core/Core.h"
#include "framework/core/services/IAudioService.h"
#include "game/common/Moment.h"
#include "game/flow/states/GameplayCommands.h"
#include "game/missions/finish/FinishConditionElement.h"
#include "game/missions/finish/GameFinishController.h"
#include "game/missions/zones/ResetCarPosition.h"
#include "game/vehicles/PlayersCar.h"
#include "game/vehicles/entities/CompoundVehicle.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(ResetCarTrigger) {
    c.Base<EndGameTrigger>();
    c.FIELD(restartPoint).FIELD(particles).FIELD(audioKey).FIELD(moveParticlesToCollision);
}

void ResetCarTrigger::OnCreated() {
    EndGameTrigger::OnCreated();
    if (!particles) particles = Get<ParticleSystem>();
}

void ResetCarTrigger::OnDisabled() {
    EndGameTrigger::OnDisabled();
    // The routine may be stopped between its lock and its unlock, so the lock is released here in
    // its place, after nothing can take it again.
    resetting.Stop();
    GameplayCommands::UnlockPhysicsInMyCar(this);
}

void ResetCarTrigger::HandleTriggerEnter(Handle<Collider> other) {
    if (particles) {
        if (moveParticlesToCollision)
            particles->Transform().SetPosition(thisTrigger->ClosestPoint(other->Transform().Position()));
        if (!audioKey.empty()) Core::Audio()->Play(audioKey);
        particles->Play();
    }
    if (!resetting.IsRunning()) resetting = Start(ResettingCar());
}

// In a mission to the next goal, or as he drove; in the town with the traffic.
Vector3 ResetCarTrigger::WayOn() {
    using GameFinishMonitor::GameFinishController;
    Handle<CompoundVehicle> vehicle = PlayersCar::Vehicle();
    // A zero way states no preference between the directions of a lane.
    if (Moment::isOpenWorld || !vehicle) return {};
    Handle<GameFinishController> goals = GameFinishController::Instance();
    auto next = goals ? goals->NextElement() : nullptr;
    const engine::Transform& car = vehicle->Transform();
    return next ? next->Transform().Position() - car.Position() : car.Forward();
}

Routine ResetCarTrigger::ResettingCar() {
    constexpr float sinking = 0.5f /* seconds */, range = 100 /* metres */;
    co_await Seconds(sinking);
    if (Moment::isRewinding) co_return; // he gets out by himself
    GameplayCommands::LockPhysicsInMyCar(this);
    // The way is worked out after the wait, from where the car is by then. Without a restartPoint
    // a failed reset leaves the car where it is.
    if (!ResetCarPosition::ResetToNearestTrafficPoint(range, WayOn()) && restartPoint) {
        const engine::Transform& point = restartPoint->Transform();
        ResetCarPosition::ResetToPosition(point.Position(), point.Rotation());
    }
    co_await NextFrame();
    GameplayCommands::UnlockPhysicsInMyCar(this);
}

} // namespace Lotmark
