/*
 * Joins the car on its own object and the trailers below the same parent into one vehicle.
 * OnCreated must find the parts first: the events, bounds and trailer places are worked out from
 * those lists. From then on the trailers' collisions and triggers come out as its own, starting
 * and stopping the engine unlocks and locks the physics of the parts, and PlaceAt moves the whole
 * combination.
 */
#include "game/vehicles/entities/CompoundVehicle.h"

#include "engine/base/Clock.h"
#include "engine/physics/Queries.h"
#include "engine/scene/Scene.h"
#include "framework/core/logging/Log.h"
#include "game/vehicles/effects/SoundController.h"
#include "game/vehicles/entities/PoweredVehicle.h"
#include "game/vehicles/entities/Trailer.h"
#include "game/vehicles/physics/Axles.h"
#include "game/vehicles/physics/DrivingProperties.h"
#include "game/vehicles/physics/bikes/BikeDynamics.h"
#include "game/vehicles/physics/drivetrain/Drivetrain.h"
#include "game/vehicles/physics/wheels/Wheel.h"

namespace Lotmark {

using namespace engine;

namespace {

// Transform and body both get the pose. Drivetrain and wheels are stopped separately, as zeroing
// the body's velocities does not touch them.
void PutAtRest(Vehicle& part, const Vector3& position, const Quaternion& rotation) {
    part.Transform().SetPose(position, rotation);
    if (const Handle<RigidBody>& body = part.Body()) {
        body->SetPosition(position);
        body->SetRotation(rotation);
        body->SetVelocity({});
        body->SetAngularVelocity({});
    }
    if (Handle<Kordyn::Drivetrain> drivetrain = part.Get<Kordyn::Drivetrain>()) drivetrain->ComeToRest();
    if (Handle<Kordyn::Axles> axles = part.Get<Kordyn::Axles>()) {
        for (const Handle<Kordyn::Wheel>& wheel : axles->allWheels) wheel->ComeToRest();
    }
}

} // namespace

DESCRIBE(CompoundVehicle) {
    c.Base<Vehicle>().FIELD(vehicleID).FIELD(cameraTarget).FIELD(seat);
}

void CompoundVehicle::OnCreated() {
    Vehicle::OnCreated();
    FindParts();
    for (const Handle<Vehicle>& part : vehicles) {
        // Parts on this object are skipped: this component gets the contacts of its own object
        // itself, and forwarding would raise them twice.
        if (&part->Object() != &Object()) ForwardEventsOf(*part);
    }
    if (mainPoweredVehicle) {
        mainPoweredVehicle->EngineStarted.Add(this, &CompoundVehicle::UnlockPhysics);
        mainPoweredVehicle->EngineStopped.Add(this, &CompoundVehicle::LockPhysics);
        totalBounds = mainPoweredVehicle->vehicleBounds;
    }
    for (const Handle<Lotmark::Trailer>& trailer : trailers) {
        totalBounds.Encapsulate(trailer->vehicleBounds);
        // Same index as in trailers, on which PlaceAt relies.
        trailerPlaces.push_back(Transform().ToLocal(trailer->Transform().Position()));
    }
}

void CompoundVehicle::FindParts() {
    soundController = GetBelow<Kordyn::SoundController>();
    mainPoweredVehicle = Get<PoweredVehicle>();
    const SceneObject& whole = Object().Parent() ? *Object().Parent() : Object();
    vehicles = whole.GetAllBelow<Vehicle>(true);
    trailers = whole.GetAllBelow<Lotmark::Trailer>(true);
    // Trailers with the same index keep the order they were found in.
    std::ranges::stable_sort(trailers, {}, [](const auto& trailer) { return trailer->index; });
}

void CompoundVehicle::ForwardEventsOf(Vehicle& trailer) {
    trailer.VehicleCollision.Add(this, &Vehicle::OnVehicleCollision);
    // The part passed along stays the trailer, so listeners can tell which one touched the
    // trigger.
    trailer.VehicleTriggerEnter.Add(this, &Vehicle::OnVehicleTriggerEnter);
    trailer.VehicleTriggerExit.Add(this, &Vehicle::OnVehicleTriggerExit);
}

Handle<Trailer> CompoundVehicle::Trailer() const {
    return trailers.empty() ? nullptr : trailers.front();
}

float CompoundVehicle::Velocity() const {
    return mainPoweredVehicle ? mainPoweredVehicle->Velocity() : 0;
}

void CompoundVehicle::SetVelocity(float metresPerSecond) {
    mainPoweredVehicle->SetVelocity(metresPerSecond);
}

Handle<Transform> CompoundVehicle::CameraTarget() const {
    if (cameraTarget) return cameraTarget;
    Handle<SceneObject> named = Object().FindBelow("CameraTarget");
    if (!named) named = scenes.FindObject("CameraTarget");
    if (named) cameraTarget = &named->Transform();
    Nembrio::Log::ErrorFormat(
        "{0} has no camera target: set it in the CompoundVehicle of its template's cabin", Object().Path());
    return cameraTarget;
}

bool CompoundVehicle::Leans() const {
    return bool(Get<Kordyn::BikeDynamics>());
}

void CompoundVehicle::HandToPlayer(const Ref<Kordyn::InstalledParts>& parts) {
    if (mainPoweredVehicle) mainPoweredVehicle->HandToPlayer(parts);
}

void CompoundVehicle::PlaceAt(const Vector3& position, const Quaternion& rotation) {
    PutAtRest(*this, position, rotation);
    // The stored speed would otherwise last until the next physics step.
    if (mainPoweredVehicle) SetVelocity(0);
    if (mainPoweredVehicle && mainPoweredVehicle->IsPlayers())
        Kordyn::DrivingProperties::Tempomat()->SetValue(false); // or it drives off by itself
    for (std::size_t i = 0; i < trailers.size(); ++i) {
        // A place (0, 0, -8) behind a car that is set at (10, 0, 5) and turned 180 degrees about y
        // becomes (0, 0, 8), so that trailer goes to (10, 0, 13).
        if (trailers[i]) PutAtRest(*trailers[i], position + rotation * trailerPlaces[i], rotation);
    }
}

// Who drives in moves, and is no deeper inside than he has come in one step.
bool CompoundVehicle::HasDrivenInto(const SceneObject& trigger) const {
    constexpr float standing = 0.1f; // m/s
    constexpr float bumper = 0.3f;   // metres that may swing in besides
    // Motion along the nose counts, forwards or backwards; sliding sideways does not.
    const float speed = std::abs(Dot(Body()->Velocity(), Transform().Forward()));
    // At 20 m/s with steps of 0.02 s this is 0.4 + 0.3 = 0.7 m; a part that is 1 m deep cannot
    // have driven in, and the answer is false.
    const float step = speed * Clock::StepTime() + bumper;
    const Handle<Collider> zone = trigger.Get<Collider>();
    // No collider, or a speed under 0.1 m/s, gives false. Colliders of other vehicles are passed
    // over.
    return zone && speed >= standing &&
           std::ranges::none_of(zone->Inside(), [&](const Handle<Collider>& part) {
               return std::ranges::count(vehicles, part->GetAbove<Vehicle>()) > 0 &&
                      PenetrationDepth(*zone, *part) > step;
           });
}

void CompoundVehicle::LockPhysics() {
    Vehicle::LockPhysics();
    for (const Handle<Vehicle>& part : vehicles) {
        // The list contains this vehicle too; without the test the call would recurse without end.
        if (part && part.Get() != this) part->LockPhysics();
    }
}

void CompoundVehicle::UnlockPhysics() {
    Vehicle::UnlockPhysics();
    for (const Handle<Vehicle>& part : vehicles) {
        if (part && part.Get() != this) part->UnlockPhysics();
    }
}

} // namespace Lotmark
