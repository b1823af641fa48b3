/*
 * Runs a small flock in the local space of its object. OnFrame brings the number of birds towards
 * the wanted one, then lets Decide choose between circling, landing and sitting, and Fly move
 * those who are not sitting. A bird's index ties it to one landing spot, so no two share a spot,
 * and birds beyond the last spot keep circling. The car drives the changes: near a spot, it scares
 * off the bird that sits or lands there.
 */
#include "game/world/props/FlockController.h"

#include "engine/base/Clock.h"
#include "engine/base/Random.h"
#include "engine/physics/Queries.h"
#include "engine/scene/Template.h"
#include "game/common/performance/PerformanceConfigNode.h"
#include "game/vehicles/PlayersCar.h"
#include "game/vehicles/entities/CompoundVehicle.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(FlockController) {
    c.Base<Component>();
    c.FIELD(birdTemplate).FIELD(desiredCount).FIELD(landingSpots).FIELD(radii).FIELD(heights).FIELD(speed);
    c.FIELD(flyTimes).FIELD(sitTimes).FIELD(scareDistance).FIELD(sightDistance);
}

namespace {

float ChanceWithin(const Vector2& range) {
    return Random::Shared().Range(range.x, range.y);
}

} // namespace

void FlockController::OnCreated() {
    constexpr float belly = 0.09f; // metres from a bird's middle to the ground
    for (Vector3& spot : landingSpots) {
        RayHit ground;
        // Finds ground from 1 m above the spot to 1 m below. Either way the spot is then raised,
        // so that it marks the bird's middle and Decide can use it as a position.
        if (Raycast(Transform().ToWorld(spot) + Vector3::Up(), {0, -1, 0}, 2, {LayerMask::Of({"Chanks"})},
                    ground))
            spot = Transform().ToLocal(ground.point);
        spot.y += belly;
    }
}

int FlockController::SittingCount() const {
    return int(std::ranges::count(birds, Doing::Sitting, &Bird::doing));
}

void FlockController::OnFrame() {
    // At most one bird comes or goes per frame. With 30 desired and a limit of 12, the flock grows
    // to 12 in as many frames. Removing the last one leaves the other birds their spots.
    int wanted = std::clamp(desiredCount, 0, Performance::PerformanceConfigNode::CurrentTier().maxBirds);
    if (Count() < wanted && birdTemplate) AddBird();
    if (Count() > wanted) {
        birds.back().object->Destroy();
        birds.pop_back();
    }

    Handle<CompoundVehicle> vehicle = PlayersCar::Vehicle();
    // Without a car, a place straight below stands in for it. Its distance equals sightDistance,
    // which the test below still lets through, so the flock goes on moving.
    Vector3 car =
        vehicle ? Transform().ToLocal(vehicle->Transform().Position()) : Vector3{0, -sightDistance, 0};
    if (car.Length() > sightDistance) return;
    for (std::size_t i = 0; i < birds.size(); ++i) {
        const Vector3* spot = i < landingSpots.size() ? &landingSpots[i] : nullptr;
        Decide(birds[i], spot, car);
        // A bird that has just sat down must not fly in this frame, or Fly would undo its pose and
        // folded wings.
        if (birds[i].doing != Doing::Sitting) Fly(birds[i], spot);
    }
}

void FlockController::AddBird() {
    Bird& bird = birds.emplace_back();
    bird.object = birdTemplate->Create(&Object());
    // The template needs children with these two names, as SpreadWings relies on both.
    bird.leftWing = bird.object->FindBelow("LeftWing");
    bird.rightWing = bird.object->FindBelow("RightWing");
    bird.radius = ChanceWithin(radii);
    bird.height = ChanceWithin(heights);
    // The random phase of the wings also serves as the angle on the circle where the bird begins.
    bird.beat = ChanceWithin({0, 2 * Pi});
    bird.timeLeft = ChanceWithin({0, flyTimes.y});
    bird.position = {bird.radius * Cos(bird.beat), bird.height, bird.radius * Sin(bird.beat)};
    bird.object->Transform().SetLocalPosition(bird.position);
}

void FlockController::Decide(Bird& bird, const Vector3* spot, const Vector3& car) {
    bird.timeLeft -= FrameTime();
    // Measured from the spot, not from the bird. A missing spot counts as unsafe, so the landing
    // branch below can use it without a test.
    bool isSafe = spot && Distance(*spot, car) > scareDistance;
    if (bird.doing == Doing::Circling) {
        if (isSafe && bird.timeLeft < 0) bird.doing = Doing::Landing;
    } else if (!isSafe || (bird.doing == Doing::Sitting && bird.timeLeft < 0)) {
        bird.doing = Doing::Circling;
        bird.timeLeft = ChanceWithin(flyTimes);
        // Away from the car and upwards in equal parts: at speed 6 that is 3 sideways and 3 up.
        bird.velocity = ((bird.position - car).WithY(0).Normalized() + Vector3::Up()) * (speed / 2);
    } else if (bird.doing == Doing::Landing && Distance(bird.position, *spot) < 0.15f) {
        bird.doing = Doing::Sitting;
        bird.timeLeft = ChanceWithin(sitTimes);
        bird.object->Transform().SetLocalPosition(bird.position = *spot);
        bird.object->Transform().SetLocalAngles({-20, bird.object->Transform().LocalAngles().y, 0});
        SpreadWings(bird, 0, 80, 0.55f);
    }
}

void FlockController::Fly(Bird& bird, const Vector3* spot) {
    constexpr float beatsPerSecond = 4, agility = 4;
    Vector3 wish;
    if (bird.doing == Doing::Landing) {
        wish = ClampLength((*spot - bird.position) * 1.2f, speed);
    } else {
        Vector3 outwards = bird.position.WithY(0).Normalized();
        Vector3 toCircle = outwards * bird.radius + Vector3{0, bird.height, 0} - bird.position;
        // Along the circle, plus a quarter of the way back to it. A bird 4 m too far out thus
        // heads inwards at 45 degrees, and the speed stays the same.
        wish = (Vector3{-outwards.z, 0, outwards.x} + toCircle * 0.25f).Normalized() * speed;
    }
    bird.velocity = Lerp(bird.velocity, wish, agility * FrameTime());
    bird.position += bird.velocity * FrameTime();
    engine::Transform& place = bird.object->Transform();
    place.SetLocalPosition(bird.position);
    if (bird.velocity.WithY(0).LengthSquared() > 0.01f)
        place.SetLocalRotation(Quaternion::LookRotation(bird.velocity.WithY(bird.velocity.y / 2)));

    // On its circle it glides for one second in three.
    bool glides = bird.doing == Doing::Circling && bird.velocity.y < 1 && Repeat(bird.timeLeft, 3) < 1;
    // A gliding bird keeps its phase and flaps on from there. At 60 frames a second one beat takes
    // 15 frames, and the lift swings between -38 and 48 degrees.
    if (!glides) bird.beat = Repeat(bird.beat + 2 * Pi * beatsPerSecond * FrameTime(), 2 * Pi);
    SpreadWings(bird, glides ? 12 : 5 + 43 * Sin(bird.beat), 0, 1);
}

// Degrees up and back, and a share of their length.
void FlockController::SpreadWings(const Bird& bird, float lift, float sweep, float length) {
    Quaternion right = Quaternion::Euler(0, sweep, lift);
    bird.rightWing->Transform().SetLocalRotation(right);
    // The same turn mirrored left to right, which flips the signs of y and z.
    bird.leftWing->Transform().SetLocalRotation({right.x, -right.y, -right.z, right.w});
    // Both wings are scaled together, so the right one speaks for both, and in steady flight
    // nothing is written.
    if (bird.rightWing->Transform().LocalScale().x == length) return;
    for (const Handle<SceneObject>& wing : {bird.leftWing, bird.rightWing})
        wing->Transform().SetLocalScale(Vector3::One() * length);
}

} // namespace Lotmark
