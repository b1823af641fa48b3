/*
 * Ties one RigidBody to its Bullet body and keeps poses, speeds and shapes of both in agreement.
 * In a step BeginStep takes up targets and forces, GiveSpeed hands the speeds to Bullet, and
 * EndStep reads the result back and shows it. Bullet's origin is the centre of mass, while pose is
 * that of the object, so the two are converted wherever they meet. Pose is the truth and shown is
 * what the Transform last held, which lets ReadObject tell foreign writes from its own.
 */
#include "engine/physics/world/BodyState.h"

#include "engine/physics/PhysicsSettings.h"
#include "engine/physics/world/BulletWorld.h"
#include "engine/physics/world/Finite.h"

namespace engine {

namespace {

constexpr int restlessSteps = 8; // within which a kinematic body is likely to be put elsewhere again

// What a torque does to a body with these factors about its own axes.
Vector3 Turned(const Quaternion& rotation, const Vector3& factors, const Vector3& v) {
    return rotation * Scale(factors, rotation.Inverse() * v);
}

// A factor of 0 stands for an axis that cannot be turned: inertia 2, 0, 4 gives 0.5, 0, 0.25.
Vector3 Inverted(const Vector3& v) {
    return {v.x > 0 ? 1 / v.x : 0, v.y > 0 ? 1 / v.y : 0, v.z > 0 ? 1 / v.z : 0};
}

} // namespace

BodyState::BodyState(RigidBody& body, BulletWorld& world, std::uint64_t number)
    : body(body), number(number), bullet(1, nullptr, &compound), world(world) {
    bullet.setUserIndex(int(ObjectKind::Body));
    bullet.setUserPointer(this);
    bullet.setFlags(0); // no gyroscopic forces
    bullet.setCollisionFlags(btCollisionObject::CF_CUSTOM_MATERIAL_CALLBACK);
    const Transform& transform = body.Transform();
    pose = previous = shown = {transform.Position(), transform.Rotation()};
    seenVersion = transform.Version();
    PlaceBullet();
    // Entered with empty layer masks, so it meets nothing until solid colliders are added.
    world.addRigidBody(&bullet, 0, 0);
    SetKinematic(body.IsKinematic());
}

BodyState::~BodyState() {
    // Bodies that rest on this one would otherwise sleep on in the air.
    world.WakeNeighbours(bullet);
    world.removeRigidBody(&bullet);
}

// Children are placed from the centre of mass. The old contacts belong to the shape as it was and
// are dropped before it changes.
void BodyState::AddSolid(ColliderState& collider) {
    world.ForgetContacts(bullet);
    compound.addChildShape(
        ToBullet(Pose{collider.placed.pose.position - centre, collider.placed.pose.rotation}),
        collider.form.get());
    isMassStale = areSolidsStale = true;
    UpdateLayers();
    UpdateBounds();
}

void BodyState::RemoveSolid(ColliderState& collider) {
    world.WakeNeighbours(bullet);
    world.ForgetContacts(bullet);
    compound.removeChildShape(collider.form.get());
    isMassStale = areSolidsStale = true;
    UpdateLayers();
    UpdateBounds();
}

void BodyState::MoveSolid(ColliderState& collider) {
    // Searched by pointer, since Bullet moves the last child into the gap when one is removed and
    // a stored index would not last.
    for (int i = 0; i < compound.getNumChildShapes(); ++i) {
        if (compound.getChildShape(i) != collider.form.get()) continue;
        const Pose& on = collider.placed.pose;
        compound.updateChildTransform(i, ToBullet(Pose{on.position - centre, on.rotation}));
    }
    isMassStale = areSolidsStale = true;
    UpdateBounds();
}

void BodyState::UpdateLayers(bool force) {
    // Solids on layers 3 and 5 give 8 + 32 = 40. Without collisions both sets stay 0 and the body
    // meets nothing.
    std::uint32_t layers = 0, meets = 0;
    for (const ColliderState* collider : colliders) {
        if (collider->isTrigger || !collider->form || !body.hasCollisions) continue;
        layers |= 1u << collider->layer;
        meets |= LayersMetBy(collider->layer).bits;
    }
    world.SetLayers(bullet, layers, meets, force);
}

void BodyState::UpdateMass() {
    if (!isMassStale) return;
    isMassStale = false;
    // The shapes are gone through only when they changed; a new mass alone reuses the computed
    // centre and the inertia for 1 kg.
    if (std::exchange(areSolidsStale, false)) ComputeMass();
    MoveCentre(body.centreOfMass.value_or(computed.centre));
    inertia = body.inertiaTensor.value_or(computed.inertia * body.mass);
    turnability = Inverted(inertia);
    if (body.freezesRoll) turnability.z = 0;
    if (body.isKinematic) return;
    bullet.setMassProps(body.mass, ToBullet(inertia));
    // Must follow setMassProps, which derives its own inverse and would undo the frozen roll.
    bullet.setInvInertiaDiagLocal(ToBullet(turnability));
    bullet.updateInertiaTensor();
}

void BodyState::ComputeMass() {
    std::vector<PlacedShape> solids;
    for (const ColliderState* collider : colliders) {
        if (!collider->isTrigger) solids.push_back(collider->placed);
    }
    computed = MassProperties::Of(solids);
    btVector3 low, high;
    compound.getAabb(btTransform::getIdentity(), low, high);
    thickness = std::max(0.0f, std::min({high.x() - low.x(), high.y() - low.y(), high.z() - low.z()}));
}

void BodyState::MoveCentre(const Vector3& newCentre) {
    Vector3 shift = newCentre - centre;
    if (shift == Vector3()) return;
    centre = newCentre;
    // The new centre of a turning body moves at another speed than the old one; the motion of the
    // body as a whole stays the same.
    if (!body.isKinematic) body.velocity += Cross(body.angularVelocity, pose.rotation * shift);
    for (int i = 0; i < compound.getNumChildShapes(); ++i) {
        btTransform child = compound.getChildTransform(i);
        // Children, and below them the contact points, go back by as much as Bullet's origin goes
        // forward. With the centre 0.2 up they go 0.2 down, and all stay in place in the world.
        child.getOrigin() -= ToBullet(shift);
        compound.updateChildTransform(i, child, false);
    }
    compound.recalculateLocalAabb();
    world.VisitContacts([&](btPersistentManifold& contact) {
        bool isFirst = contact.getBody0() == &bullet;
        if (!isFirst && contact.getBody1() != &bullet) return;
        for (int i = 0; i < contact.getNumContacts(); ++i) {
            btManifoldPoint& point = contact.getContactPoint(i);
            (isFirst ? point.m_localPointA : point.m_localPointB) -= ToBullet(shift);
        }
    });
    PlaceBullet();
}

void BodyState::SetKinematic(bool kinematic) {
    // A mass of 0 makes Bullet mark the body as static, so the flags are read before setMassProps
    // and written after it.
    int flags = bullet.getCollisionFlags() & ~btCollisionObject::CF_STATIC_OBJECT;
    if (kinematic) {
        bullet.setMassProps(0, {0, 0, 0});
        bullet.setLinearVelocity({0, 0, 0});
        bullet.setAngularVelocity({0, 0, 0});
        flags |= btCollisionObject::CF_KINEMATIC_OBJECT;
    } else {
        flags &= ~btCollisionObject::CF_KINEMATIC_OBJECT;
    }
    bullet.setCollisionFlags(flags);
    force = torque = {};
    targetPosition.reset();
    targetRotation.reset();
    wasCarried = false;
    // A body that becomes free still has a mass of 0 in Bullet until the next UpdateMass.
    isMassStale = true;
    UpdateLayers(true);
    bullet.forceActivationState(ACTIVE_TAG);
    bullet.setDeactivationTime(0);
}

void BodyState::Wake() {
    bullet.activate(true);
}

void BodyState::ReadObject() {
    const Transform& transform = body.Transform();
    std::uint32_t version = transform.Version();
    if (version == seenVersion) return;
    seenVersion = version;
    Pose read{transform.Position(), transform.Rotation()};
    // Compared with what was shown, not with the true pose. With x shown at 1.5 and truly at 2,
    // writing only the rotation leaves x at 2.
    bool isMoved = read.position != shown.position, isTurned = read.rotation != shown.rotation;
    if (!isMoved && !isTurned) return;
    // What was not written keeps its true value, though a blend may be shown.
    Pose target{isMoved ? read.position : pose.position, isTurned ? read.rotation : pose.rotation};
    if (!RequireFinite(body, "pose", target.position, target.rotation)) return Show(pose);
    shown = read;
    Jump(target);
}

void BodyState::Jump(const Pose& newPose) {
    // With both the same, no blend is drawn across the jump.
    pose = previous = newPose;
    isBlended = false;
    stepsAtPlace = 0;
    if (compound.getNumChildShapes() > 0) {
        world.WakeNeighbours(bullet);
        world.ForgetContacts(bullet);
    }
    PlaceBullet();
    UpdateBounds();
    Wake();
}

void BodyState::PlaceBullet() {
    btTransform transform = ToBullet(Pose{WorldCentre(), pose.rotation});
    bullet.setWorldTransform(transform);
    // Bullet takes the way between the two transforms for the motion of a kinematic body; with
    // both alike, a jump pushes nothing.
    bullet.setInterpolationWorldTransform(transform);
    bullet.updateInertiaTensor();
}

void BodyState::UpdateBounds() {
    world.updateSingleAabb(&bullet);
    for (ColliderState* collider : colliders) {
        if (!collider->isTrigger || !collider->object) continue;
        Box bounds = collider->WorldBounds();
        // The pairs of the next step are found before it moves.
        bounds.Encapsulate(Box{bounds.centre + body.velocity * physicsSettings.StepTime(), bounds.size});
        world.SetBounds(*collider->object, bounds);
    }
}

void BodyState::KeepMoving() {
    ++stepsAtPlace;
    world.KeepMoving(bullet);
    for (ColliderState* collider : colliders) {
        if (collider->object) world.KeepMoving(*collider->object);
    }
}

void BodyState::Show(const Pose& newPose) {
    Transform& transform = body.Transform();
    transform.SetPose(newPose.position, newPose.rotation);
    // Read back instead of copied, as any rounding in the Transform would look like a foreign
    // write to ReadObject.
    shown = {transform.Position(), transform.Rotation()};
    seenVersion = transform.Version();
    isBlended = false;
}

void BodyState::ShowBlend(float t) {
    // A body that has stopped is shown once more if a blend is still up, which puts it at its true
    // pose; after that nothing is written.
    bool isMoving = previous != pose;
    if (!body.isInterpolated || (!isMoving && !isBlended)) return;
    Show({previous.position + (pose.position - previous.position) * t,
          Slerp(previous.rotation, pose.rotation, t)});
    isBlended = isMoving;
}

void BodyState::ShowTrue() {
    if (isBlended) Show(pose);
}

// Marks the present Transform as seen without taking it into the pose, so the next ReadObject
// passes over it.
void BodyState::IgnoreObject() {
    const Transform& transform = body.Transform();
    shown = {transform.Position(), transform.Rotation()};
    seenVersion = transform.Version();
}

void BodyState::BeginStep(float seconds) {
    previous = pose;
    if (body.isKinematic) {
        FollowTarget(seconds);
        force = torque = {};
        return;
    }
    // A free body is put at its target and gets no speed from the way. This comes before the sleep
    // test because Jump wakes it.
    if (targetPosition || targetRotation) {
        Jump({targetPosition.value_or(pose.position), targetRotation.value_or(pose.rotation)});
        Show(pose);
        targetPosition.reset();
        targetRotation.reset();
    }
    wasAwake = !IsAsleep();
    if (wasAwake) Accelerate(seconds);
}

void BodyState::FollowTarget(float seconds) {
    wasAwake = targetPosition || targetRotation;
    if (!wasAwake) {
        // Clears the speed left by the last move, once; a speed set afterwards stays.
        if (wasCarried) body.velocity = body.angularVelocity = {};
        velocityBefore = {};
        wasCarried = false;
        if (stepsAtPlace < restlessSteps) KeepMoving();
        return;
    }
    Pose old = pose;
    pose = {targetPosition.value_or(pose.position), targetRotation.value_or(pose.rotation)};
    targetPosition.reset();
    targetRotation.reset();
    btTransform from = ToBullet(Pose{old.ToWorld(centre), old.rotation});
    btTransform to = ToBullet(Pose{WorldCentre(), pose.rotation});
    bullet.setInterpolationWorldTransform(from); // from both Bullet learns how fast it pushes
    bullet.setWorldTransform(to);
    btVector3 linear, angular;
    // A move of 0.1 m in a step of 0.02 s gives 5 m/s.
    btTransformUtil::calculateVelocity(from, to, seconds, linear, angular);
    body.velocity = velocityBefore = FromBullet(linear);
    body.angularVelocity = FromBullet(angular);
    wasCarried = true;
    Wake();
}

void BodyState::Accelerate(float seconds) {
    Vector3 gravity = body.usesGravity ? physicsSettings.Gravity() : Vector3();
    body.velocity += (gravity + force / body.mass) * seconds;
    // A drag of 0.5 with a step of 0.02 s keeps 0.99 of the speed. From a drag of 50 on, the
    // factor is held at 0, or the body would run backwards.
    body.velocity *= std::max(0.0f, 1 - body.drag * seconds);
    body.angularVelocity += Turned(pose.rotation, turnability, torque) * seconds;
    body.angularVelocity *= std::max(0.0f, 1 - body.angularDrag * seconds);
    body.LimitTurning();
    force = torque = {};
}

void BodyState::GiveSpeed() {
    if (body.isKinematic) return;
    velocityBefore = body.velocity;
    if (!wasAwake) return;
    bullet.setLinearVelocity(ToBullet(body.velocity));
    bullet.setAngularVelocity(ToBullet(body.angularVelocity));
    // The threshold is half the squared speed, so 0.01 gives about 0.14 m/s.
    float threshold = std::sqrt(2 * body.SleepThreshold());
    bullet.setSleepingThresholds(threshold, threshold);
}

Vector3 BodyState::VelocityFromCentre(const Vector3& point) const {
    return body.velocity + Cross(body.angularVelocity, point);
}

// Changes the speeds at once. An awake body loses what is added between GiveSpeed and EndStep, as
// that reads the speeds back from Bullet.
void BodyState::AddImpulseFromCentre(const Vector3& impulse, const Vector3& point) {
    body.velocity += impulse / body.mass;
    body.angularVelocity += Turned(pose.rotation, turnability, Cross(point, impulse));
}

// For an axis of length 1: an inertia of 4 about it gives 0.25, and 0 means that nothing turns the
// body.
float BodyState::Turnability(const Vector3& axis) const {
    return body.isKinematic ? 0 : Dot(axis, Turned(pose.rotation, turnability, axis));
}

// A forecast from the torque collected so far, without drag or limit; the torque stays for
// Accelerate.
Vector3 BodyState::NextSpin(float seconds) const {
    if (body.isKinematic) return body.angularVelocity;
    return body.angularVelocity + Turned(pose.rotation, turnability, torque) * seconds;
}

// The speed along way that an impulse of 1 N·s gives to the point. A mass of 2 kg gives 0.5 at the
// centre; an arm of 1 m at right angles with a turnability of 0.5 adds another 0.5.
float BodyState::YieldingFromCentre(const Vector3& way, const Vector3& point) const {
    Vector3 turn = Turned(pose.rotation, turnability, Cross(point, way));
    return 1 / body.mass + Dot(Cross(turn, point), way);
}

void BodyState::EndStep() {
    bool isAwake = !IsAsleep();
    if (body.isKinematic) {
        if (!wasAwake) return;
    } else {
        // A body that fell asleep in this step passes once more, to take its last pose and a speed
        // of 0.
        if (!isAwake && !wasAwake) return;
        const btTransform& transform = bullet.getWorldTransform();
        pose.rotation = FromBullet(transform.getRotation());
        // Needs the new rotation, so that is read first. Unturned, an origin at height 3 with the
        // centre 1 up puts the object at 2.
        pose.position = FromBullet(transform.getOrigin()) - pose.rotation * centre;
        body.velocity = isAwake ? FromBullet(bullet.getLinearVelocity()) : Vector3();
        body.angularVelocity = isAwake ? FromBullet(bullet.getAngularVelocity()) : Vector3();
        body.LimitTurning();
    }
    UpdateBounds();
    Show(pose);
}

} // namespace engine
