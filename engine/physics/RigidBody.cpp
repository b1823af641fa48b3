/*
 * Holds the settings and speeds of a body and passes what is done to it on to its BodyState, which
 * exists only while the body is in the world. Setters store the value, then mark the mass as stale
 * or wake the body where a sleeping one would miss the change. Forces and targets wait in the
 * state for the next step, while velocities are kept here and change at once. Poses go through
 * ReadObject first, so that a direct write to the Transform is taken up before it is read or
 * replaced.
 */
#include "engine/physics/RigidBody.h"

#include "engine/base/Log.h"
#include "engine/physics/PhysicsSettings.h"
#include "engine/physics/world/BodyState.h"
#include "engine/physics/world/Finite.h"
#include "engine/physics/world/PhysicsWorld.h"

namespace engine {

namespace {

// Impulses and forces are divided by the mass, and Bullet takes a mass of 0 for a body that cannot
// move, so it has to stay above 0.
constexpr float minMass = 1e-4f;

} // namespace

DESCRIBE(CollisionDetection) {
    c.Name("CollisionDetection").VALUE(Discrete).VALUE(Continuous);
}

DESCRIBE(RigidBody) {
    c.Name("RigidBody").Base<Component>().Order(-1000); // others find it in the world
    c.FIELD(mass).FIELD(drag).FIELD(angularDrag).FIELD(usesGravity).FIELD(isKinematic).FIELD(hasCollisions);
    c.FIELD(detection).FIELD(isInterpolated).FIELD(freezesRoll).FIELD(centreOfMass).FIELD(inertiaTensor);
    c.FIELD(sleepThreshold).FIELD(maxAngularSpeed);
}

void LogRefusal(const RigidBody& body, const char* what) {
    // Reads and sets the flag in one go: a body that is fed a NaN each frame warns once, not each
    // frame.
    if (std::exchange(body.wasRefused, true)) return;
    LogWarning(std::string("a ") + what + " that is not finite was refused by " + body.Object().Path());
}

// Both are defined here because the header only declares BodyState, and a unique_ptr needs the
// full type to delete it.
RigidBody::RigidBody() = default;
RigidBody::~RigidBody() = default;

void RigidBody::OnEnabled() {
    PhysicsWorld::Get().Add(*this);
}

void RigidBody::OnDisabled() {
    PhysicsWorld::Get().Remove(*this);
    // A body that is enabled again starts at rest.
    velocity = angularVelocity = {};
}

// Only leaves a mark. BodyState::UpdateMass works the values out later, so several changes in a
// row cost one computation.
void RigidBody::MassChanged() {
    if (state) state->isMassStale = true;
}

void RigidBody::SetMass(float kilograms) {
    if (kilograms == mass || !RequireFinite(*this, "mass", kilograms)) return;
    mass = std::max(kilograms, minMass);
    MassChanged();
}

void RigidBody::SetDrag(float share) {
    if (RequireFinite(*this, "drag", share)) drag = std::max(share, 0.0f);
}

void RigidBody::SetAngularDrag(float share) {
    if (RequireFinite(*this, "drag", share)) angularDrag = std::max(share, 0.0f);
}

void RigidBody::SetUsesGravity(bool uses) {
    if (usesGravity == uses) return;
    usesGravity = uses;
    // A sleeping body is not accelerated, so without this it would stay in the air when gravity is
    // switched on.
    Wake();
}

void RigidBody::SetKinematic(bool kinematic) {
    if (isKinematic == kinematic) return;
    isKinematic = kinematic;
    // Only on the way in: a body that becomes free again keeps the speed it has and flies on.
    if (kinematic) velocity = angularVelocity = {};
    if (state) state->SetKinematic(kinematic);
}

void RigidBody::SetCollisions(bool on) {
    if (hasCollisions == on) return;
    hasCollisions = on;
    if (state) PhysicsWorld::Get().CollisionsChanged(*state);
}

void RigidBody::SetDetection(CollisionDetection newDetection) {
    detection = newDetection;
}

void RigidBody::SetInterpolated(bool interpolated) {
    if (isInterpolated == interpolated) return;
    isInterpolated = interpolated;
    if (!state) return;
    // A pose written to the Transform is taken up first, or showing the true pose would overwrite
    // it.
    state->ReadObject();
    state->Show(state->pose);
}

Vector3 RigidBody::CentreOfMass() const {
    if (centreOfMass) return *centreOfMass;
    return state ? PhysicsWorld::Get().Current(*state).centre : MassProperties::Of(*this).centre;
}

void RigidBody::SetCentreOfMass(const Vector3& centre) {
    if (centreOfMass == centre || !RequireFinite(*this, "centre of mass", centre)) return;
    centreOfMass = centre;
    MassChanged();
    // Called for its effect: the velocity belongs to the centre of mass, so it is fitted to the
    // new centre now, before anyone reads it.
    if (state) PhysicsWorld::Get().Current(*state);
}

void RigidBody::ResetCentreOfMass() {
    centreOfMass.reset();
    MassChanged();
}

Vector3 RigidBody::WorldCentreOfMass() const {
    return state ? PhysicsWorld::Get().Current(*state).WorldCentre()
                 : Position() + Rotation() * CentreOfMass();
}

Vector3 RigidBody::InertiaTensor() const {
    if (inertiaTensor) return *inertiaTensor;
    // The tensor from MassProperties is for 1 kg and still needs the mass; the one in the state
    // already contains it.
    return state ? PhysicsWorld::Get().Current(*state).inertia : MassProperties::Of(*this).inertia * mass;
}

void RigidBody::SetInertiaTensor(const Vector3& tensor) {
    if (inertiaTensor == tensor || !RequireFinite(*this, "inertia tensor", tensor)) return;
    inertiaTensor = tensor;
    MassChanged();
}

void RigidBody::ResetInertiaTensor() {
    inertiaTensor.reset();
    MassChanged();
}

Vector3 RigidBody::Velocity() const {
    return velocity;
}

void RigidBody::SetVelocity(const Vector3& newVelocity) {
    if (velocity == newVelocity || !RequireFinite(*this, "velocity", newVelocity)) return;
    velocity = newVelocity;
    if (!isKinematic) Wake();
}

Vector3 RigidBody::AngularVelocity() const {
    return angularVelocity;
}

void RigidBody::SetAngularVelocity(const Vector3& newVelocity) {
    if (angularVelocity == newVelocity || !RequireFinite(*this, "angular velocity", newVelocity)) return;
    angularVelocity = newVelocity;
    LimitTurning();
    if (!isKinematic) Wake();
}

Vector3 RigidBody::VelocityAt(const Vector3& worldPoint) const {
    return velocity + Cross(angularVelocity, worldPoint - WorldCentreOfMass());
}

void RigidBody::SetMaxAngularSpeed(float radiansPerSecond) {
    // Written as a negation so that NaN is refused too. Infinity passes and means no limit.
    if (!(radiansPerSecond >= 0)) return LogRefusal(*this, "largest angular speed");
    maxAngularSpeed = radiansPerSecond;
    LimitTurning();
}

void RigidBody::SetFreezesRoll(bool freezes) {
    if (freezesRoll == freezes) return;
    freezesRoll = freezes;
    MassChanged();
}

// Roll goes first so that it does not use up the limit. With a limit of 5, a roll of 12 and a
// pitch of 4, clamping first would leave a pitch of about 1.6; this order leaves 4.
void RigidBody::LimitTurning() {
    if (freezesRoll) angularVelocity = ProjectOnPlane(angularVelocity, Rotation() * Vector3::Forward());
    angularVelocity = ClampLength(angularVelocity, maxAngularSpeed);
}

void RigidBody::AddForce(const Vector3& newtons) {
    if (!state || isKinematic || newtons == Vector3() || !RequireFinite(*this, "force", newtons)) return;
    state->force += newtons;
    state->Wake();
}

void RigidBody::AddForceAt(const Vector3& newtons, const Vector3& worldPoint) {
    if (!state || isKinematic || newtons == Vector3()) return;
    if (!RequireFinite(*this, "force", newtons, worldPoint)) return;
    state->force += newtons;
    state->torque += Cross(worldPoint - WorldCentreOfMass(), newtons);
    state->Wake();
}

void RigidBody::AddTorque(const Vector3& newtonMetres) {
    if (!state || isKinematic || newtonMetres == Vector3()) return;
    if (!RequireFinite(*this, "torque", newtonMetres)) return;
    state->torque += newtonMetres;
    state->Wake();
}

void RigidBody::AddLocalTorque(const Vector3& newtonMetres) {
    AddTorque(Rotation() * newtonMetres);
}

void RigidBody::AddImpulse(const Vector3& newtonSeconds) {
    // 30 N·s on 10 kg change the velocity by 3 m/s.
    AddVelocity(newtonSeconds / mass);
}

void RigidBody::AddVelocity(const Vector3& change) {
    if (isKinematic || !RequireFinite(*this, "impulse", change)) return;
    SetVelocity(velocity + change);
}

Vector3 RigidBody::Position() const {
    if (!state) return Transform().Position();
    state->ReadObject();
    return state->pose.position;
}

Quaternion RigidBody::Rotation() const {
    if (!state) return Transform().Rotation();
    state->ReadObject();
    return state->pose.rotation;
}

void RigidBody::SetPosition(const Vector3& position) {
    if (!RequireFinite(*this, "position", position)) return;
    if (!state) return Transform().SetPosition(position);
    // Jump needs the whole pose, so a rotation just written to the Transform is read first and
    // kept.
    state->ReadObject();
    state->Jump({position, state->pose.rotation});
    state->Show(state->pose);
}

void RigidBody::SetRotation(const Quaternion& rotation) {
    if (!RequireFinite(*this, "rotation", rotation)) return;
    if (!state) return Transform().SetRotation(rotation);
    state->ReadObject();
    state->Jump({state->pose.position, rotation.Normalized()});
    state->Show(state->pose);
}

// Only notes the target; a later call before the step replaces it. BeginStep carries a kinematic
// body there with a speed and lets a free one jump.
void RigidBody::MoveTo(const Vector3& position) {
    if (!state || !RequireFinite(*this, "position", position)) return;
    state->targetPosition = position;
}

void RigidBody::RotateTo(const Quaternion& rotation) {
    if (!state || !RequireFinite(*this, "rotation", rotation)) return;
    state->targetRotation = rotation.Normalized();
}

void RigidBody::Sleep() {
    if (!state || isKinematic) return;
    velocity = angularVelocity = {};
    // Forces collected so far would otherwise act once the body wakes.
    state->force = state->torque = {};
    state->bullet.forceActivationState(ISLAND_SLEEPING);
}

void RigidBody::Wake() {
    if (state) state->Wake();
}

bool RigidBody::IsAsleep() const {
    return state && state->IsAsleep();
}

float RigidBody::SleepThreshold() const {
    // Asked anew on each call, so a change of the setting reaches bodies without a value of their
    // own.
    return sleepThreshold.value_or(physicsSettings.SleepThreshold());
}

void RigidBody::SetSleepThreshold(float threshold) {
    if (RequireFinite(*this, "sleep threshold", threshold)) sleepThreshold = std::max(threshold, 0.0f);
}

} // namespace engine
