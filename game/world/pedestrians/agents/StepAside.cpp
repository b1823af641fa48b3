#include "game/world/pedestrians/agents/StepAside.h"

#include "engine/animation/Animator.h"
#include "engine/base/Clock.h"
#include "engine/navigation/NavigationAgent.h"
#include "engine/physics/Queries.h"
#include "game/common/Moment.h"
#include "game/vehicles/PlayersCar.h"
#include "game/vehicles/entities/CompoundVehicle.h"
#include "game/vehicles/entities/PoweredVehicle.h"
#include "game/vehicles/entities/Trailer.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(StepAside) {
    c.Base<Component>();
}

namespace {

constexpr float pace = 1.4f;         // metres per second
constexpr float chest = 0.9f;        // metres above the ground
constexpr float highestStep = 0.35f; // metres

// How a place lies to one part of the player's car.
struct BesideCar {
    const Transform* part = nullptr;
    Vector3 place;
    float sideways = -1000, along = -1000; // metres to where a person has room; negative beyond

    // Metres by which he is in its way; negative when he is clear of it. Nobody stays close before it.
    float Depth() const { return std::min(sideways, along + 0.3f); }
};

// The part that he is nearest to.
BesideCar FindCar(const Vector3& position) {
    constexpr float room = 0.3f; // metres between his middle and the car
    BesideCar nearest;
    auto look = [&](const Vehicle& vehicle, const Vector3& pivot) {
        if (!vehicle.IsActive()) return;
        const Box& bounds = vehicle.vehicleBounds;
        const Vector3 place = vehicle.Transform().ToLocal(position) + pivot - bounds.centre;
        const BesideCar found{&vehicle.Transform(), place, bounds.Extents().x + room - std::abs(place.x),
                              bounds.Extents().z + room - std::abs(place.z)};
        if (found.Depth() > nearest.Depth()) nearest = found;
    };
    const Handle<CompoundVehicle>& car = PlayersCar::Vehicle();
    if (!car) return nearest;
    look(*car->mainPoweredVehicle, {});
    for (std::size_t i = 0; i < car->Trailers().size(); ++i)
        look(*car->Trailers()[i], car->TrailerPlaces()[i]);
    return nearest;
}

const QueryFilter& Scenery() {
    static const QueryFilter filter = {.layers = LayerMask::Of({"Default", "Chanks"}), .triggers = false};
    return filter;
}

bool MeetsWall(const Vector3& place, const Vector3& way, RayHit& wall) {
    constexpr float shoulder = 0.25f; // metres
    return Raycast(place + Vector3::Up() * highestStep, way, way.Length() + shoulder, Scenery(), wall);
}

// Along walls, and not where it goes down or higher up than a step.
Vector3 OverGround(const Vector3& place, Vector3 way) {
    constexpr float deepest = 0.5f; // metres
    RayHit hit;
    if (MeetsWall(place, way, hit)) way = ProjectOnPlane(way, hit.normal).WithY(0);
    if (!Raycast(place + way + Vector3::Up() * chest, Vector3::Down(), chest + deepest, Scenery(), hit))
        return {};
    const float climb = chest - hit.distance;
    return climb > highestStep ? Vector3() : way.WithY(climb);
}

} // namespace

void StepAside::Begin() {
    isTouched = true;
    SetEnabled(true);
}

void StepAside::OnEnabled() {
    agent = Get<NavigationAgent>();
    animator = GetBelow<Animator>();
    home = Transform().Position();
    facing = Transform().Rotation();
}

void StepAside::OnDisabled() {
    isTouched = false;
    if (!agent) Transform().SetPose(home, facing);
}

void StepAside::OnFrame() {
    constexpr float leaves = 0.5f; // metres
    const float seconds = FrameTime();
    if (!Moment::isRewinding) isTouched = isTouched && FindCar(Transform().Position()).Depth() > -leaves;
    const Vector3 way = WayOut(seconds);
    if (!agent) return Step(way == Vector3() ? WayHome(seconds) : way, seconds);
    if (!isTouched) return SetEnabled(false);
    // Round a car that stands he finds a way himself.
    constexpr float standing = 0.1f; // metres per second
    const Handle<CompoundVehicle>& car = PlayersCar::Vehicle();
    if (!agent->IsGoingRound() || (car && car->Velocity() > standing)) agent->Push(way);
}

// Who is before it hurries on until he has got to its side.
Vector3 StepAside::WayOut(float seconds) const {
    constexpr float fastest = 4;      // metres per second; a car that is faster drives through him
    constexpr float touching = 1e-3f; // metres
    const Vector3 here = Transform().Position();
    const BesideCar car = FindCar(here);
    if (car.Depth() < touching) return {};
    auto inWorld = [&](float x, float z) { return car.part->DirectionToWorld({x, 0, z}).WithY(0); };
    Vector3 side = inWorld(std::copysign(1.0f, car.place.x), 0);
    if (car.sideways == car.Depth())
        return OverGround(here, side * std::min(car.sideways, fastest * seconds));
    RayHit wall;
    if (MeetsWall(here, side * car.sideways, wall)) side = -side;
    const Vector3 ahead = inWorld(0, std::copysign(std::max(car.along, 0.0f), car.place.z));
    return OverGround(here, ClampLength(ahead + side * (pace * seconds), fastest * seconds));
}

Vector3 StepAside::WayHome(float seconds) const {
    const Vector3 here = Transform().Position(), way = ClampLength(home - here, pace * seconds);
    return FindCar(here + way).Depth() > 0 ? Vector3() : way;
}

void StepAside::Step(const Vector3& way, float seconds) {
    constexpr float turnSpeed = 360; // degrees per second
    const bool isMoving = way.WithY(0).Length() > 1e-3f;
    const Vector3 place = Transform().Position() + way;
    const Quaternion rotation =
        RotateTowards(Transform().Rotation(), isMoving ? Quaternion::LookRotation(way.WithY(0)) : facing,
                      turnSpeed * seconds);
    Transform().SetPose(place, rotation);
    animator->Set(ParameterId::Of("Move"), isMoving);
    if (!isMoving && !isTouched && Distance(place, home) < 0.01f && Approximately(rotation, facing))
        SetEnabled(false);
}

} // namespace Lotmark
