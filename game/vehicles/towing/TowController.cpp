/*
 * Hooks an object behind a truck, carries it and lets it go. The trigger calls choose towObject,
 * OnFrame measures its angle and raises the hook state, and HookApply either releases it or joins
 * it through AddJointToCar and starts PlaceObject to glide it in. The object becomes a child of
 * the trailer, whose body the joint holds. While hooked is false, towObject is merely a candidate.
 * TowControllerManager hands a hooked object from one truck of the player to the next.
 */
#include "game/vehicles/towing/TowController.h"

#include "framework/core/logging/Log.h"
#include "game/common/GameplayEvents.h"
#include "game/common/util/Util.h"
#include "game/vehicles/entities/CompoundVehicle.h"
#include "game/vehicles/entities/Trailer.h"
#include "game/vehicles/physics/Axles.h"
#include "game/vehicles/physics/CarDynamics.h"
#include "game/vehicles/physics/wheels/Wheel.h"
#include "game/vehicles/towing/TowControllerManager.h"
#include "game/vehicles/towing/TowObject.h"

namespace Kordyn {

using namespace engine;
using Lotmark::GameplayEvents;

DESCRIBE(TowController) {
    c.Base<Component>();
    c.FIELD(HookTime).FIELD(maxHookAngle).FIELD(cameraTarget).FIELD(cameraTargetDestination);
}

void TowController::OnStarted() {
    if (cameraTarget) cameraTargetOrigin = cameraTarget->LocalPosition();
    cabin = GetAbove<RigidBody>();
    trailer = cabin->Object().Parent()->GetBelow<Lotmark::Trailer>(true);
    // Measured before anything moves, since each later hooking puts the trailer back at this
    // offset.
    trailerPositionOffset = cabin->Transform().ToLocal(trailer->Transform().Position());
    joint = GetAbove<CharacterJoint>();
    SaveJointSettings();
    // The template's joint has served once its settings are saved. This call also hides the
    // trailer and raises OnObjectDetached, although nothing was hooked yet.
    RemoveJointFromCar();
    GameplayEvents::LevelWillUnload.Add(this, &TowController::Release);
    GameplayEvents::VehicleDestroyed.Add(this, &TowController::OnVehicleDestroyed);
    if (TowControllerManager::HookAvailable && IsPlayers()) TakeOverRemembered();
}

Box TowController::LoadBounds() const {
    if (!hooked || !towObject) return {};
    Box load = Lotmark::Util::CalculateObjectBounds(towObject->Object());
    // Swaps the object's own position for the trailer's offset from the cab. With the object at
    // (10, 0, 50), a box centre of (10, 1, 50) and an offset of (0, 0, -6), the centre becomes (0,
    // 1, -6).
    load.centre += trailerPositionOffset - towObject->Transform().Position();
    return load;
}

bool TowController::IsPlayers() const {
    return cabin->Get<CarDynamics>()->isPlayers;
}

void TowController::SaveJointSettings() {
    // The limits are rounded down to whole degrees: 44.9 becomes 44, and -44.1 becomes -45.
    jointSettings = {joint->anchor,
                     joint->axis,
                     joint->swingAxis,
                     std::floor(joint->lowTwistLimit.limit),
                     std::floor(joint->highTwistLimit.limit),
                     std::floor(joint->swing1Limit.limit),
                     std::floor(joint->swing2Limit.limit)};
}

void TowController::LoadJointSettings() {
    joint->connectedBody = trailer->Body();
    joint->anchor = jointSettings.anchor;
    joint->axis = jointSettings.axis;
    joint->swingAxis = jointSettings.swingAxis;
    joint->lowTwistLimit = {jointSettings.lowTwistLimit};
    joint->highTwistLimit = {jointSettings.highTwistLimit};
    joint->swing1Limit = {jointSettings.swing1Limit};
    joint->swing2Limit = {jointSettings.swing2Limit};
}

void TowController::TakeOverRemembered() {
    towObject = TowControllerManager::Parent;
    if (!towObject) {
        // The remembered object is gone, so the memory is cleared, or the next truck would try to
        // take it over again.
        TowControllerManager::Clear();
        return Nembrio::Log::Error("[TowController] TowObject is null!");
    }
    AddJointToCar();
    MoveIntoPlace(1);

    // The joint keeps whatever gap it finds, so a truck that was made elsewhere gets its load straight
    // behind.
    constexpr float widestGap = 0.5f; // m
    const Vector3& position = TowControllerManager::TrailerPosition;
    const Quaternion& rotation = TowControllerManager::TrailerRotation;
    // Where the coupling was by the remembered pose. The anchor is given from the cab, so taking
    // off the trailer's offset gives it from the trailer: an anchor of (0, 0, -3) and an offset of
    // (0, 0, -5) put it 2 m ahead of the trailer's origin.
    Vector3 coupling = position + rotation * (jointSettings.anchor - trailerPositionOffset);
    // If the old coupling is close enough to the new cab's, the trailer gets its old pose back,
    // bend included. Otherwise it stays where CalculateOffset put it.
    if ((coupling - cabin->Transform().ToWorld(jointSettings.anchor)).Length() < widestGap)
        trailer->Transform().SetPose(position, rotation);
}

// The next truck may start before this one's end, which comes with that of the frame.
void TowController::OnVehicleDestroyed() {
    if (IsPlayers()) LeaveBehind();
}

void TowController::LeaveBehind() {
    // Both VehicleDestroyed and OnDestroyed can lead here, and clearing hooked at once turns the
    // second call into a no-op.
    if (!std::exchange(hooked, false) || !towObject) return;
    gliding.Stop();
    // Only the object that is remembered for the player goes back to the level to await the next
    // truck; another one is simply let go.
    if (TowControllerManager::Parent != towObject) return std::exchange(towObject, nullptr)->LetGo();
    TowControllerManager::TrailerPosition = trailer->Transform().Position();
    TowControllerManager::TrailerRotation = trailer->Transform().Rotation();
    std::exchange(towObject, nullptr)->ReturnToLevel();
}

void TowController::OnTriggerStay(Handle<Collider> other) {
    // The first free object found stays the candidate, and others are ignored until it has left.
    if (hooked || towObject || !other) return;
    Handle<TowObject> found = other->GetAbove<TowObject>();
    if (found && !found->Attached) towObject = found;
}

void TowController::OnTriggerExit(Handle<Collider>) {
    if (hooked || !towObject) return;
    auto isCandidates = [this](const Handle<Collider>& inside) {
        return inside && inside->Object().IsBelow(towObject->Object());
    };
    // An object may have several colliders in the volume, so it is dropped only when none of them
    // is left inside.
    if (std::ranges::none_of(Get<Collider>()->Inside(), isCandidates)) towObject = nullptr;
}

void TowController::OnFrame() {
    if (hooked && !towObject) Release(); // it was destroyed on the hook
    if (!towObject) return OnHookState.Raise(HookState::Empty);
    if (hooked) return OnHookState.Raise(HookState::Ready);
    currentAngle = Angle(towObject->Transform().Forward(), Transform().Forward());
    bool isLinedUp = currentAngle < maxHookAngle;
    // Stays true once set, so after the first line-up HookApply also works at a wider angle, while
    // the state raised below still says Askew.
    canAttachObject = canAttachObject || isLinedUp;
    OnHookState.Raise(isLinedUp ? HookState::Ready : HookState::Askew);
}

void TowController::HookApply() {
    if (hooked) return Release();
    if (!canAttachObject || !towObject) return;
    AddJointToCar();
    // hooked is already true during the glide, so another HookApply in that time releases the
    // object and stops the routine.
    gliding = Start(PlaceObject());
}

void TowController::Release() {
    if (!std::exchange(hooked, false)) return;
    gliding.Stop();
    if (towObject) std::exchange(towObject, nullptr)->LetGo();
    // Otherwise the player's next truck would take over an object that was let go.
    if (IsPlayers()) TowControllerManager::Clear();
    canAttachObject = true;
    RemoveJointFromCar();
}

void TowController::RemoveJointFromCar() {
    if (cameraTarget) cameraTarget->SetLocalPosition(cameraTargetOrigin);
    joint->DestroyNow();
    OnObjectDetached.Raise();
    trailer->Body()->SetKinematic(true);
    trailer->Object().SetActive(false);
}

void TowController::AddJointToCar() {
    hooked = true;
    // The trailer has to be in its place before the joint is made, as the joint keeps the gap it
    // finds.
    CalculateOffset();
    trailer->Object().SetActive(true);
    RigidBody& body = *trailer->Body();
    body.SetKinematic(cabin->IsKinematic());
    // Starts the trailer at the cab's speed, so that the joint need not jerk it up from rest.
    body.SetVelocity(cabin->Velocity());
    towObject->RemoveRigidbody();
    // If the object gives no mass, the trailer's body is not given a new one. The inertia is reset
    // afterwards because it depends on the mass.
    if (std::optional<float> mass = towObject->Mass()) body.SetMass(*mass);
    body.ResetInertiaTensor();

    towObject->OnAttach();
    towObject->Object().SetParent(&trailer->Object());
    AssignTowObjectWheels();
    joint = cabin->Object().Add<CharacterJoint>();
    LoadJointSettings();
    if (IsPlayers()) {
        TowControllerManager::HookAvailable = true;
        TowControllerManager::Parent = towObject;
    }
    OnObjectAttached.Raise();
}

// From the cab's true pose: its object may show a blend.
void TowController::CalculateOffset() {
    trailer->Transform().SetPose(cabin->Position() + cabin->Rotation() * trailerPositionOffset,
                                 cabin->Rotation());
}

void TowController::AssignTowObjectWheels() {
    auto assign = [this](Wheel& wheel, const Vector3& place, engine::Transform& picture) {
        wheel.Transform().SetLocalPosition(place);
        wheel.SetModel(&picture.Object());
        wheel.radius = towObject->wheelRadius;
        wheel.ComeToRest();
    };
    // The object's back wheels lend their places, radius and pictures to the wheels of the
    // trailer's front axle.
    const Axle& axle = trailer->Get<Axles>()->frontAxle;
    assign(*axle.leftWheel, towObject->leftWheelPosition, *towObject->leftBackWheel);
    assign(*axle.rightWheel, towObject->rightWheelPosition, *towObject->rightBackWheel);
}

Routine TowController::PlaceObject() {
    co_await NextFrame();
    // With a HookTime of 1.5 s and frames of 0.03 s, t grows by 0.02 a frame, so the glide takes
    // about 50 frames. towObject is tested each time because it may vanish while the routine
    // waits.
    for (float t = 0; t < 1 && towObject; t += FrameTime() / HookTime) {
        MoveIntoPlace(t);
        co_await NextFrame();
    }
    // The loop ends without a step at 1, so this one closes the remaining gap.
    if (towObject) MoveIntoPlace(1);
}

// By this share of the way that is left.
void TowController::MoveIntoPlace(float share) {
    engine::Transform& towed = towObject->Transform();
    // Repeated shares multiply what is left: two steps of 0.5 bring 4 m to 2 m and then to 1 m,
    // while a share of 1 leaves nothing.
    towed.SetLocalPosition(towed.LocalPosition() * (1 - share));
    towed.SetLocalRotation(share < 1 ? Slerp(towed.LocalRotation(), Quaternion(), share) : Quaternion());
    if (cameraTarget)
        cameraTarget->SetLocalPosition(Lerp(cameraTarget->LocalPosition(), cameraTargetDestination, share));
}

} // namespace Kordyn
