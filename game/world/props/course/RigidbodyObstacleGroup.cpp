/*
 * Loosens a group of kinematic bodies, notes where they lie after a delay, and later removes those
 * that moved from there. Activate runs SetKinematic over several frames, which then starts
 * TakeStartPoints; without a start point no obstacle counts as moved. StartFadeOutCountingDown
 * gives each moved obstacle its own FadeOut routine. That routine leaves its progress in
 * objectState and shrinksAt, from which BringBack tells what a rewind has to undo.
 */
#include "game/world/props/course/RigidbodyObstacleGroup.h"

#include "engine/base/Random.h"
#include "engine/physics/Collider.h"
#include "engine/physics/RigidBody.h"
#include "game/common/Moment.h"
#include "game/common/properties/SharedProperties.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(RigidbodyObstacleGroup::ActivationMethod) {
    c.VALUE(TRIGGER).VALUE(EXTERNAL);
}
DESCRIBE(RigidbodyObstacleGroup::Obstacle) {
    c.FIELD(rigidbody);
}
DESCRIBE(RigidbodyObstacleGroup) {
    c.Base<Component>().FIELD(playerTag).FIELD(activationMethod).FIELD(deactivationMethos);
    c.FIELD(gettingStartingPointDelay).FIELD(startPositionThreshold).FIELD(fadeOutAfter);
    c.FIELD(maxObjectsAmountToWorkOnPerFrame).FIELD(obstacles);
    c.METHOD(CacheBobos).METHOD(Activate).METHOD(Deactivate).METHOD(GetStartPoints);
    c.METHOD(StartFadeOutCountingDown).METHOD(StopFadeOutCountingDown);
}

void RigidbodyObstacleGroup::OnCreated() {
    if (obstacles.empty()) CacheBobos();
    Moment::WentBack.Add(this, &RigidbodyObstacleGroup::BringBack);
}

void RigidbodyObstacleGroup::CacheBobos() {
    // FadeOut routines hold an index into the list, which would point past its end once the list
    // is cleared.
    StopRoutines();
    obstacles.clear();
    for (const Handle<RigidBody>& body : Object().GetAllBelow<RigidBody>()) obstacles.push_back({body});
}

void RigidbodyObstacleGroup::OnTriggerEnter(Handle<Collider> other) {
    // Colliders with another tag are not entered, so they cannot count as the first.
    bool isFirst = other->Object().Tag() == playerTag && collidersInside.Enter(*this, other);
    if (isFirst && activationMethod == ActivationMethod::TRIGGER) Activate();
}

void RigidbodyObstacleGroup::OnTriggerExit(Handle<Collider> other) {
    bool wasLast = collidersInside.Leave(*this, other);
    if (wasLast && deactivationMethos == ActivationMethod::TRIGGER) StartFadeOutCountingDown();
}

Routine RigidbodyObstacleGroup::SetKinematic(bool isKinematic) {
    const auto batch = std::size_t(std::max(maxObjectsAmountToWorkOnPerFrame, 1.0f));
    for (std::size_t i = 0; i < obstacles.size(); ++i) {
        // Only Idle obstacles come loose, so one that is fading or gone is left alone. Making them
        // kinematic takes in all that have a body.
        if (!obstacles[i].rigidbody || (!isKinematic && obstacles[i].objectState != ObjectState::Idle))
            continue;
        obstacles[i].rigidbody->SetKinematic(isKinematic);
        // Spreads the work over frames: with 5, body 0 is done first, then 1 to 5, then 6 to 10.
        if (i % batch == 0) co_await NextFrame();
    }
    if (!isKinematic) GetStartPoints(gettingStartingPointDelay);
}

Routine RigidbodyObstacleGroup::TakeStartPoints(float delay) {
    co_await Seconds(delay);
    for (Obstacle& obstacle : obstacles) {
        if (obstacle.rigidbody) obstacle.startLocalPosition = obstacle.rigidbody->Transform().LocalPosition();
    }
}

bool RigidbodyObstacleGroup::DidObjectMove(const Obstacle& obstacle, float threshold) {
    return obstacle.rigidbody && obstacle.startLocalPosition &&
           Distance(obstacle.rigidbody->Transform().LocalPosition(), *obstacle.startLocalPosition) >
               threshold;
}

void RigidbodyObstacleGroup::StartFadeOutCountingDown() {
    constexpr float scatter = 2; // seconds
    for (std::size_t i = 0; i < obstacles.size(); ++i) {
        Obstacle& obstacle = obstacles[i];
        bool isGoing = obstacle.fading.IsRunning() || obstacle.objectState == ObjectState::FadedOut;
        // A countdown under way is not restarted when the player leaves again.
        if (isGoing || !DidObjectMove(obstacle, startPositionThreshold)) continue;
        obstacle.objectState = ObjectState::Moved;
        obstacle.fading = Start(FadeOut(i, Random::Shared().Range(fadeOutAfter, fadeOutAfter + scatter)));
    }
}

void RigidbodyObstacleGroup::StopFadeOutCountingDown() {
    for (Obstacle& obstacle : obstacles) obstacle.fading.Stop();
}

Routine RigidbodyObstacleGroup::FadeOut(std::size_t index, float delay) {
    constexpr float shrinking = 0.25f, hovering = 0.2f, sinking = 3; // seconds
    const Handle<RigidBody> body = obstacles[index].rigidbody;
    obstacles[index].objectState = ObjectState::FadingOut;
    co_await Seconds(delay);
    while (Moment::isRewinding) co_await NextFrame();

    body->SetUsesGravity(false);
    const Vector3 full = body->Transform().LocalScale(), small = full * Random::Shared().Range(0.2f, 0.35f);
    // Noted before the next wait, since BringBack restores the body only where this mark exists.
    obstacles[index].shrinksAt = SharedProperties::ElapsedTime()->Value();
    obstacles[index].fullScale = full;
    for (float elapsed = 0; elapsed < shrinking;) {
        co_await NextFrame();
        elapsed += FrameTime();
        body->Transform().SetLocalScale(Lerp(full, small, std::min(elapsed / shrinking, 1.0f)));
    }
    co_await Seconds(hovering);

    body->SetUsesGravity(true);
    // As triggers the colliders no longer hold the body up, so gravity pulls it through the
    // ground. A sleeping body would not start to fall, hence the Wake.
    for (const Handle<Collider>& collider : body->Object().GetAllBelow<Collider>())
        collider->SetTrigger(true);
    body->Wake();
    co_await Seconds(sinking);

    body->SetKinematic(true);
    body->Object().SetActive(false);
    obstacles[index].objectState = ObjectState::FadedOut;
}

void RigidbodyObstacleGroup::BringBack() {
    const float now = SharedProperties::ElapsedTime()->Value();
    for (Obstacle& obstacle : obstacles) {
        // Shrinking that began by the present time stays: begun at 40, it is undone by a rewind to
        // 30 but not by one to 45. An obstacle without a mark passes this test, so a mere
        // countdown is stopped too.
        if (!obstacle.rigidbody || (obstacle.shrinksAt && *obstacle.shrinksAt <= now)) continue;
        obstacle.fading.Stop();
        obstacle.objectState = ObjectState::Idle;
        // No mark means that the body still has its size and colliders. Clearing it keeps a later
        // rewind from restoring the body twice.
        if (!std::exchange(obstacle.shrinksAt, std::nullopt)) continue;
        SceneObject& object = obstacle.rigidbody->Object();
        object.SetActive(true);
        object.Transform().SetLocalScale(obstacle.fullScale);
        obstacle.rigidbody->SetUsesGravity(true);
        for (const Handle<Collider>& collider : object.GetAllBelow<Collider>()) collider->SetTrigger(false);
    }
}

} // namespace Lotmark
