/*
 * Carries a rigid body along a path received over the network. Snapshots enter through
 * SetPosition: with BestPrecision the timed ones are buffered and OnPhysicsStep plays them back,
 * with MinimalLatency they are chased on arrival. Either way the new pose goes through MoveBody,
 * which jumps, places or pushes the body. OnStarted has to run first, since it finds the body,
 * keeps the starting pose and subscribes to the view. OnPhysicsStep settles the reach and counts
 * the steps that MoveBody and Put rely on.
 */
#include "game/multiplayer/cars/NetworkingViewController.h"

#include "engine/physics/RigidBody.h"
#include "framework/core/logging/Log.h"
#include "framework/networking/Networking.h"

namespace Lotmark::Multiplayer {

using namespace engine;
namespace Networking = Nembrio::Networking;

DESCRIBE(InterpolationType) {
    c.VALUE(BestPrecision).VALUE(MinimalLatency);
}

DESCRIBE(NetworkingViewController) {
    c.Base<Component>();
    c.Order(Hook::PhysicsStep, 10); // after its view has handed out the snapshot
    c.FIELD(view).FIELD(myRigidbody).FIELD(interpolation).FIELD(updatePositionFrequency);
}

namespace {

constexpr float longestStride = 4; // metres in one step; driven further, a body would be a missile
constexpr int stepsOutOfReach = 2; // from one place to the next; more would be seen as a jump

// Radians, about its direction. Small angles keep their precision, which they lose in an arc cosine.
Vector3 TurnBetween(const Quaternion& from, const Quaternion& to) {
    // The vector part is the axis times the sine of half the angle, so twice that is nearly the
    // angle: 0.09996 for 0.1, but 1.41 for a right angle of 1.57. A negative w means the longer
    // way round, hence the flipped sign.
    Quaternion turn = to * from.Inverse();
    return Vector3{turn.x, turn.y, turn.z} * (turn.w < 0 ? -2.0f : 2.0f);
}

} // namespace

void NetworkingViewController::OnStarted() {
    SetupRigidbody();
    SetupInitialData();
    if (view) view->setPosition.Add(this, &NetworkingViewController::SetPosition);
    if (IsControlledHere()) SetPositionSynchronized(true);
}

void NetworkingViewController::SetPositionSynchronized(bool isSynchronized) {
    positionSynchronized = isSynchronized;
    // Raised again even if it was synchronised already. The flag is set before, for listeners that
    // read it.
    if (isSynchronized) ReceivedSyncData.Raise();
}

void NetworkingViewController::SetupRigidbody() {
    if (!myRigidbody && view) myRigidbody = view->myRigidbody;
    // With overrideKinematicFlag set, OnPhysicsStep leaves the kinematic state alone, so it is
    // settled here.
    if (myRigidbody && view && Networking::overrideKinematicFlag && view->viewID() > 0)
        myRigidbody->SetKinematic(!view->isControlledByMe());
}

void NetworkingViewController::SetupInitialData() {
    if (view && view->myRigidbody) {
        initial = {view->myRigidbody->Position(), view->myRigidbody->Rotation()};
    } else {
        const engine::Transform& place = view ? view->Transform() : Transform();
        initial = {place.Position(), place.Rotation()};
    }
    simulated = initial;
}

void NetworkingViewController::SetPosition(const Networking::NetworkObjectData& data) {
    bool isTimed = view->syncMode == Networking::SyncMode::RigidbodyPrediction;
    if (isTimed && data.reciveTimestamp == 0) return; // none has come yet
    // An untimed snapshot is never usable: it is not buffered, nor does it synchronise the copy.
    bool isUsable = isTimed && SnapshotPlayback::TimestampValid(data);

    if (interpolation == InterpolationType::MinimalLatency) {
        if (positionSynchronized) return Chase(data);
        if (isUsable) SetPositionSynchronized(true);
        return Place(data);
    }
    if (!isUsable) return Place(data);
    playback.BufferData(data, Networking::timestamp());
    if (!positionSynchronized && playback.BufferedCount() >= 2) SetPositionSynchronized(true);
}

void NetworkingViewController::Chase(const Networking::NetworkObjectData& data) {
    constexpr float bendAhead = 4; // degrees for each radian per second
    if (!myRigidbody) return;
    // At 10 per second and a step of 0.02 s the share is 0.2, a fifth of the remaining way for
    // each snapshot.
    float share = Clamp01(Clock::StepTime() * updatePositionFrequency);
    auto age = float(Networking::timestamp() - data.sendTimestamp);
    // Aims at where the sender has got to since. The bend does not grow with the age: a turn of
    // 0.5 rad/s swings the velocity by 2 degrees.
    Vector3 target =
        data.position + Quaternion::Euler(data.angularVelocity * bendAhead) * data.velocity * age;
    MoveBody(
        {Lerp(myRigidbody->Position(), target, share), Slerp(myRigidbody->Rotation(), data.rotation, share)});
}

void NetworkingViewController::Place(const Networking::NetworkObjectData& data) {
    if (!myRigidbody) return;
    // A position of exactly zero counts as not filled in, and the body goes back to its starting
    // pose.
    if (data.position != Vector3()) return MoveBody({data.position, data.rotation});
    if (!std::exchange(hasToldOfNoPosition, true)) {
        Nembrio::Log::ErrorFormat("'{0}' has not initialized data pos: {1} rot: {2} st: {3} rt: {4}",
                                  view->viewID(), data.position, data.rotation.Angles(), data.sendTimestamp,
                                  data.reciveTimestamp);
    }
    MoveBody(initial);
}

// A body that has always been controlled here is left alone, so whoever locks it need not know of this.
void NetworkingViewController::OnPhysicsStep() {
    // The step after control has come back here still passes, so that the body is released from
    // being kinematic.
    bool wasFollowing = std::exchange(isFollowing, !IsControlledHere());
    if (!myRigidbody || !(isFollowing || wasFollowing)) return;
    isOutOfReach = isFollowing && IsOutOfReach();
    if (!Networking::overrideKinematicFlag)
        myRigidbody->SetKinematic(isFollowing && (!positionSynchronized || isOutOfReach));
    if (!isFollowing || !positionSynchronized || interpolation == InterpolationType::MinimalLatency) return;
    // Counts in either case. Out of reach, the first step is skipped and the second plays both;
    // coming into reach after a skipped step also plays two at once.
    if (++stepsToPlay < stepsOutOfReach && isOutOfReach) return;
    if (auto pose = playback.Step(Networking::timestamp(), float(stepsToPlay) * Clock::StepTime()))
        MoveBody(*pose);
    stepsToPlay = 0;
}

// By velocities, so that it pushes with its mass, and is shown blended between two steps.
void NetworkingViewController::MoveBody(const SnapshotPlayback::Pose& pose) {
    RigidBody& body = *myRigidbody;
    simulated = pose;
    // Tested first, so that a long way never becomes a velocity: 4 m in a step of 0.02 s would be
    // 200 m/s.
    if (pose.isJump || Distance(body.Position(), pose.position) > longestStride)
        return PutAtRest(pose.position, pose.rotation);
    if (isOutOfReach) return Put(pose);
    if (body.IsKinematic()) {
        body.MoveTo(pose.position);
        body.RotateTo(pose.rotation);
        return;
    }
    Vector3 centre = body.CentreOfMass();
    // Velocity acts on the centre of mass, so the way is that of the centre. With the centre 0.5 m
    // up, a roll of 0.1 rad alone moves it by about 0.05 m.
    Vector3 way = pose.position - body.Position() + pose.rotation * centre - body.Rotation() * centre;
    body.SetVelocity(way / Clock::StepTime());
    body.SetAngularVelocity(TurnBetween(body.Rotation(), pose.rotation) / Clock::StepTime());
}

// It keeps its speed, which others read and with which it would drive on.
void NetworkingViewController::Put(const SnapshotPlayback::Pose& pose) {
    RigidBody& body = *myRigidbody;
    // The chase does not count steps and leaves stepsToPlay at 0, hence at least one.
    const float seconds = float(std::max(stepsToPlay, 1)) * Clock::StepTime();
    // Both speeds come from the distance to the old pose, so they must be reckoned before SetPose.
    body.SetVelocity((pose.position - body.Position()) / seconds);
    body.SetAngularVelocity(TurnBetween(body.Rotation(), pose.rotation) / seconds);
    body.Transform().SetPose(pose.position, pose.rotation);
}

void NetworkingViewController::PutAtRest(const Vector3& position, const Quaternion& rotation) {
    // Recorded as a jump even when there is no body.
    simulated = {position, rotation, true};
    if (!myRigidbody) return;
    myRigidbody->SetPosition(position);
    myRigidbody->SetRotation(rotation);
    myRigidbody->SetVelocity({});
    myRigidbody->SetAngularVelocity({});
}

} // namespace Lotmark::Multiplayer
