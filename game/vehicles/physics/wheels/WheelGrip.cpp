/*
 * Turns the contact found by the suspension step into the force of the tyre. Carry calls RoadForce
 * once normalForce and radiusLoaded are known; it reads the ground, lays axes into the road plane
 * and lets CalcForces work out Fx and Fy. Slip is state carried from step to step, and the
 * relaxation lengths found at the end of one step govern how fast it builds up in the next. The
 * resulting road torque is later taken from the spin by NextSpin.
 */
#include "game/vehicles/physics/CarDynamics.h"
#include "game/vehicles/physics/drivetrain/Drivetrain.h"
#include "game/vehicles/physics/wheels/ISkidParticles.h"
#include "game/vehicles/physics/wheels/Wheel.h"

namespace Kordyn {

using namespace engine;

namespace {

constexpr float maxLoad = 20; // kN up to which the curves hold

// Without load the curves are 0 divided by 0.
float FiniteOrZero(float force) {
    return std::isfinite(force) ? force : 0;
}

// A flat or airless tyre has a stiffness of 0 and gets length 0; IntegrateSlip then falls back on
// its least length.
float RelaxationLength(float curveStiffness, float carcassStiffness) {
    return carcassStiffness > 0 ? 100 * curveStiffness / carcassStiffness : 0;
}

} // namespace

// Falls back to a default material before the car is known or when the index is out of range; a
// negative index becomes huge as size_t and ends there too. The default is never deleted, so
// references to it stay valid.
const PhysicsMaterialData& Wheel::Ground() const {
    static const PhysicsMaterialData& plain = *new PhysicsMaterialData;
    auto index = std::size_t(skidParticlesIndex);
    return cardynamics && index < cardynamics->physicMaterials.size() ? cardynamics->physicMaterials[index]
                                                                      : plain;
}

// A material that the car does not know counts as its first one.
void Wheel::ReadGround() {
    const std::vector<PhysicsMaterialData>& known = cardynamics->physicMaterials;
    // While isDirty is set the material is not looked up, and the wheel keeps the values it read
    // last.
    if (known.empty() || isDirty) return;
    Ref<PhysicsMaterial> material = hitDown.collider->Material();
    auto found =
        std::ranges::find_if(known, [&](const auto& entry) { return entry.physicMaterial == material; });
    // Must be set before the lines below, since both Ground and SkidOverrides look the material up
    // by this index.
    skidParticlesIndex = found == known.end() ? 0 : int(found - known.begin());

    const PhysicsMaterialData& ground = Ground();
    const ISkidParticles* overrides = SkidOverrides();
    slipVeloThreshold = float(overrides ? overrides->skidMarkThreshold : ground.skidThreashold);
    slipSmokeVeloThreshold = float(overrides ? overrides->skidSmokeThreshold : ground.skidSmokeThreashold);
    gripMaterial = ground.grip;
    rollingFrictionCoefficient = ground.rollingFriction;
    staticFrictionCoefficient = ground.staticFriction;
    isSkidSmoke = ground.isSkidSmoke;
    isSkidMark = ground.isSkidMark;
    isDirty = ground.isDirty;
    surfaceType = ground.surfaceType;
}

void Wheel::CalculateIdealSlipRatioIdealSlipAngle() {
    tire.CalculateIdealSlipRatioIdealSlipAngle(forwardGripFactor * effectiveGrip,
                                               sidewaysGripFactor * effectiveGrip);
}

// What the tyre pushes with in the plane of the road.
Vector3 Wheel::RoadForce() {
    if (!HasTraction()) {
        Fx = Fy = roadTorqueImpulse = wheelImpulse = 0;
        return {};
    }
    ReadGround();
    right = Transform().DirectionToWorld(Steered() * Vector3::Right());
    // Rounding can push the product slightly past 1, for which the arcsine has no value.
    float inclinationSine = std::clamp(Dot(right, hitDown.normal), -1.0f, 1.0f);
    // Taking out the part along the normal leaves a vector in the road plane. It is not
    // normalized: a sine of 0.1 leaves a length of about 0.995.
    rightNormal = right - hitDown.normal * inclinationSine;
    forwardNormal = Cross(rightNormal, hitDown.normal);
    wheelRoadVelo = Dot(wheelVelo, forwardNormal);
    wheelRoadVeloLat = Dot(wheelVelo, rightNormal);

    CalcForces(std::clamp(-(ToDegrees(Asin(inclinationSine)) + camber), -15.0f, 15.0f));
    roadTorqueImpulse = Fx * radiusLoaded * FrameTime();
    wheelImpulse = drivetrain && drivetrain->IsCoupled() ? CalcWheelImpulse() : 0;
    return forwardNormal * Fx + rightNormal * Fy;
}

// Both directions share one budget of grip: each curve is read at the combined slip and gives its share.
void Wheel::CalcForces(float inclination) {
    float load = normalForce * 0.001f;
    // Load beyond the curves is made up by grip: 30 kN reads the curves at 20 kN with 1.5 times
    // the grip. Above 40 kN the factor stays at 2.
    float overload = std::clamp(load / maxLoad, 1.0f, 2.0f);
    load = std::min(load, maxLoad);
    effectiveGrip = overload * (gripMaterial + gripSlip + gripVelo) * gripPressure;
    IdealSlip ideal = tire.LookupIdealSlipRatioIdealSlipAngle(load);
    idealSlipRatio = ideal.ratio;
    idealSlipAngle = ideal.angle;

    // Has to follow the lookup, because it compares the slip angle with the ideal one for this
    // load.
    IntegrateSlip();
    longitudinalSlip = slipRatio / ideal.ratio;
    lateralSlip = slipAngle / ideal.angle;
    // Slips of 0.6 along and 0.8 across combine to 1, so both curves are read at their ideal slip
    // and give 0.6 and 0.8 of that force. The lower bound keeps the divisions below from dividing
    // by 0.
    float slip = std::max(Vector2{longitudinalSlip, lateralSlip}.Length(), 0.0001f) / handlingMultiplier;

    float sideGrip = sidewaysGripFactor * effectiveGrip;
    Tire::Response along =
        tire.CalcLongitudinalForce(load, slip * ideal.ratio, forwardGripFactor * effectiveGrip);
    Tire::Response across =
        tire.CalcLateralForce(load, slip * ideal.angle, inclination, std::abs(wheelRoadVelo), sideGrip);
    Fx = FiniteOrZero(longitudinalSlip / slip * along.force);
    Fy = FiniteOrZero(lateralSlip / slip * across.force);
    bool isFelt = cardynamics->enableForceFeedback && maxSteeringAngle != 0;
    Mz = isFelt ? tire.CalcAligningForce(load, slipAngle, inclination, sideGrip) : 0;
    relaxLong = RelaxationLength(along.stiffness, longitudinalTireStiffness);
    relaxLat = RelaxationLength(across.stiffness, lateralTireStiffness);
}

// Slip builds up over a length of road, which keeps it calm at a standstill and at long steps.
void Wheel::IntegrateSlip() {
    float stepScale = cardynamics->invFixedTimeStepScalar;
    // At 100 km/h the lengths are doubled.
    float stretch = std::max(velo * 0.02f, 1.0f); // above 50 km/h
    float lengthAlong = std::max(relaxLong, 0.35f * stepScale) * stretch;
    float lengthAcross = std::max(relaxLat, 0.5f * stepScale) * stretch;
    // The lower bound lets old slip fade even when the wheel stands still.
    float rolling = std::max(std::abs(wheelRoadVelo), cardynamics->dampAbsRoadVelo);

    wheelTireVelo = angularVelocity * radiusLoaded;
    // Settles where the bracket is 0: a tread at 11 m/s on a road passing at 10 m/s ends at a
    // ratio of 0.1.
    differentialSlipRatio +=
        (wheelTireVelo - wheelRoadVelo - rolling * differentialSlipRatio) / lengthAlong * FrameTime();
    slipRatio = std::clamp(differentialSlipRatio, -1.5f, 1.5f);

    // Rear tyres answer small angles more sharply, so that the tail stays in line when the load shifts.
    float softness = 1;
    // slipAngle is still that of the last step here. An ideal angle of 0 fails the comparison, so
    // nothing is divided by it.
    float smallAngle = idealSlipAngle / 2;
    if (IsRear() && std::abs(slipAngle) < smallAngle)
        softness = Lerp(cardynamics->factor, 1, std::abs(slipAngle) / smallAngle);
    tanSlipAngle += (wheelRoadVeloLat - rolling * tanSlipAngle) / lengthAcross * FrameTime();
    slipAngle = std::clamp(-ToDegrees(PseudoAtan(tanSlipAngle)) / softness, -90.0f, 90.0f);
}

float Wheel::CalcWheelImpulse() const {
    float momentum = (rotationalInertia + drivetrainInertia) * angularVelocity;
    // Friction gives no more than the momentum the wheel has: with 30 N·m·s of momentum, 500 N·m
    // over 0.02 s count as 10.
    return -(roadTorqueImpulse + ClampLength(momentum, std::abs(totalFrictionTorque) * FrameTime()));
}

} // namespace Kordyn
