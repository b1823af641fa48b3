#include "engine/physics/PhysicsSettings.h"
#include "game/vehicles/physics/Axles.h"
#include "game/vehicles/physics/CarDynamics.h"
#include "game/vehicles/physics/CarMaths.h"
#include "game/vehicles/physics/wheels/Wheel.h"

namespace Kordyn {

using namespace engine;

namespace {

// A damper is softer above the transition speed, so that it lets sharp bumps pass.
float Damper(float speed, float transition, float rate, float fastFactor) {
    return speed < transition ? speed * rate : (transition + (speed - transition) * fastFactor) * rate;
}

} // namespace

void Wheel::OnPhysicsStep() {
    if (axlesNumber == 0) return;
    velo = cardynamics->velo * kmhPerMetreASecond;
    pos = Transform().Position();
    up = SuspensionAxis();
    totalFrictionTorque = wheelFrictionTorque + normalForce * rollingFrictionCoefficient * radiusLoaded +
                          2 * (brakeFrictionTorque * brake + handbrakeFrictionTorque * handbrake);
    onGroundDown = FindGround();
    if (!onGroundDown) return LeaveGround();
    wheelVelo = body->VelocityAt(pos);
    RollOverEdge();

    // Forces act at the hub. At the ground they would tip the car over in every fast bend.
    Vector3 hub = pos + Transform().Up() * HubHeight();
    Carry(hub);
    // Most of the change is taken back, or the stiff tyre would swing from step to step.
    float spin = NextSpin();
    angularVelocity = spin - (spin - angularVelocity) * 0.85f * Clamp01(cardynamics->invFixedTimeStepScalar);
    LeanOnCarcass();
    HoldOnSlope(hub);
    MeasureSlide();
    if (skidmarks) CalcSkidmarks();
}

Vector3 Wheel::SuspensionAxis() const {
    return camber == 0 ? Transform().Up() : Quaternion::AngleAxis(-camber, forwardNormal) * Transform().Up();
}

bool Wheel::FindGround() {
    return Raycast(pos, -up, suspensionTravel + radiusLoaded, groundFilter, hitDown);
}

// The face of a kerb is too steep to be climbed from a standstill, but only the ray stands on it: a wheel
// reaches over it.
void Wheel::RollOverEdge() {
    constexpr float slow = 1, steep = 0.8f; // m/s, cosine
    if (wheelVelo.LengthSquared() < slow * slow && Dot(hitDown.normal, up) < steep) hitDown.normal = up;
}

void Wheel::LeaveGround() {
    compression = normalForce = suspensionForce = 0;
    roadTorqueImpulse = wheelImpulse = Fx = Fy = 0;
    wheelTireVelo = wheelRoadVelo = wheelRoadVeloLat = relaxLong = relaxLat = 0;
    idealSlipRatio = idealSlipAngle = slipRatio = slipAngle = longitudinalSlip = lateralSlip = 0;
    slipVelo = slipVeloSmoke = 0;
    wheelVelo = {};
    radiusLoaded = radius;
    springLength = suspensionTravel;
    rimScraping = false;
    ResetSkidmarks();
    angularVelocity = NextSpin();
}

// Finds the load on the wheel and pushes the body with spring, bump stop and tyre.
void Wheel::Carry(const Vector3& hub) {
    cos = Dot(hitDown.normal, up);
    float sinking = -(cos >= 0.99f ? cos * Dot(wheelVelo, hitDown.normal) : Dot(wheelVelo, up));
    deltaVelocity = sinking - normalVelocity;
    normalVelocity = sinking;

    if (!IsRigid()) FeelPressure();
    if (!HasCarcass()) springLength = hitDown.distance - radiusLoaded;
    float overTravel = -springLength;
    float nextOverTravel = overTravel + (normalVelocity + deltaVelocity) * FrameTime();
    compression = Limit(suspensionTravel - springLength, 0, suspensionTravel);
    tireForce = TireForce();
    suspensionForce = SuspensionForce(compression);

    float bumpStopForce = 0;
    if (overTravel >= 0 || nextOverTravel >= 0) {
        bumpStopForce = std::max(BumpStopForce(overTravel) - suspensionForce, 0.0f);
        body->AddForceAt(up * bumpStopForce, pos);
    }
    normalForce = suspensionForce + bumpStopForce;
    body->AddForceAt(RoadForce() + hitDown.normal * suspensionForce, hub);
}

void Wheel::FeelPressure() {
    rimScraping = tirePuncture;
    gripPressure = 1;
    if (tirePuncture) {
        gripPressure = 0.1f;
        radiusLoaded = radius - sidewallHeight;
    } else if (HasCarcass()) {
        gripPressure = std::sqrt(std::clamp(pressure / optimalPressure, 0.5f, 1.0f));
    }
}

float Wheel::TireForce() {
    if (!HasCarcass()) {
        deflectionVelocity = verticalTireStiffness = lateralTireStiffness = longitudinalTireStiffness = 0;
        radiusLoaded = radius;
        return 0;
    }
    if (verticalTireStiffness == 0) SetTireStiffness(); // a flat tyre was mended
    radiusLoaded = Limit(hitDown.distance - springLength, radius - sidewallHeight, radius);
    float deflection = radius - radiusLoaded;
    return std::max(deflection * verticalTireStiffness + deflectionVelocity * tireDampingRate, 0.0f);
}

float Wheel::SpringAndDamperForce(float springCompression) {
    normalVelocity -= 0.05f * deltaVelocity + deflectionVelocity;
    float transition = cardynamics->transitionDamperVelo;
    damperForce = normalVelocity > 0 ? Damper(normalVelocity, transition, bumpRate, fastBumpFactor)
                                     : -Damper(-normalVelocity, transition, reboundRate, fastReboundFactor);
    return suspensionRate * springCompression + damperForce;
}

float Wheel::SuspensionForce(float springCompression) {
    float force = std::max(SpringAndDamperForce(springCompression) + antiRollBarForce, 0.0f);
    if (!HasCarcass()) return force;

    // The wheel is a mass between the spring above and the tyre below.
    float stepScale = cardynamics->invFixedTimeStepScalar;
    deflectionVelocity += FrameTime() * (force - tireForce) / std::max(mass, 150 * stepScale);
    springLength += (deflectionVelocity - normalVelocity) * FrameTime();
    if (springLength <= 0) force = std::max(force, damperForce + tireForce);
    springLength = Limit(springLength, 0, suspensionTravel);
    if (stepScale >= 1) deflectionVelocity = 0;
    return force;
}

// A stiff, critically damped spring at the end of the travel.
float Wheel::BumpStopForce(float overTravel) const {
    float stepScalar = cardynamics->fixedTimeStepScalar;
    float axleMass = body->Mass() / float(axlesNumber);
    float weight = std::max(-physicsSettings.Gravity().y, 0.0f) * axleMass; // none where things fall up
    float rate = 32 * weight * Clamp01(2 * stepScalar);
    float damping = 2 * std::sqrt(axleMass / float(axleWheelsLength) * rate) * stepScalar;
    float rising = cos < 0.8f ? Dot(wheelVelo, up) : cos * Dot(wheelVelo, hitDown.normal);
    return (overTravel + 0.01f) * rate - rising * damping;
}

// Friction stops the wheel but never turns it round.
float Wheel::NextSpin() const {
    float inertia = rotationalInertia + drivetrainInertia;
    float spin = angularVelocity + (lockingTorqueImpulse - roadTorqueImpulse) / inertia;
    return MoveTowards(spin, 0, totalFrictionTorque * FrameTime() / inertia);
}

// A side force shifts the tread, and the load then stands beside the hub.
void Wheel::LeanOnCarcass() {
    if (lateralTireStiffness == 0) return;
    float deflection = Fy / lateralTireStiffness;
    if (std::abs(deflection) <= 0.0001f) return;
    body->AddTorque(Transform().Forward() * (-deflection * normalForce));
    Mz += Fx * deflection;
}

// The curves of the tyre need slip to make force, so with them alone a parked car would creep downhill.
void Wheel::HoldOnSlope(const Vector3& hub) {
    float speedSquared = body->Velocity().LengthSquared();
    if (speedSquared > 4) return;
    float weight = -CalculateFractionalMass() * physicsSettings.Gravity().y;
    float braking = speedSquared < 1 ? std::max(brake, handbrake) : 0;

    Vector3 side = rightNormal;
    if (braking != 0) side = right * (1 - braking) - Cross(Transform().Forward(), hitDown.normal) * braking;
    float sideLimit = staticFrictionCoefficient * effectiveGrip * sidewaysGripFactor * weight;
    Vector3 force = side * Limit(cos * weight * side.y, -sideLimit, sideLimit);

    if (braking != 0) {
        Vector3 forward = Cross(Transform().Right(), hitDown.normal);
        float hold = forward.y * weight * effectiveGrip * forwardGripFactor * BrakeShare();
        force += forward * (Limit(hold, -totalFrictionTorque, totalFrictionTorque) * braking);
    }
    body->AddForceAt(force, hub);
}

// Up to 2 on an axle that brakes alone, because it has to hold the other one's weight too.
float Wheel::BrakeShare() const {
    auto own = [this](float frontShare) { return 2 * (IsRear() ? 1 - frontShare : frontShare); };
    float balance = cardynamics->frontRearBrakeBalance;
    float byPedal = balance >= 0.9f || balance <= 0.1f ? own(balance) * brake : 1;
    return std::max({byPedal, own(cardynamics->frontRearHandBrakeBalance) * handbrake, 1.0f});
}

float Wheel::CalculateFractionalMass() const {
    float front = cardynamics->frontRearWeightRepartition;
    if (front == 0 || front == 1) front = 0.5f;
    const Axle& axle = IsRear() ? axles->rearAxle : axles->frontAxle;
    return (IsRear() ? 1 - front : front) * body->Mass() / float(axle.wheels.size());
}

void Wheel::MeasureSlide() {
    longitudinalSlipVelo = std::abs(wheelTireVelo - wheelRoadVelo);
    lateralSlipVelo = wheelRoadVeloLat;
    float alongSquared = longitudinalSlipVelo * longitudinalSlipVelo;
    slipVelo = std::sqrt(alongSquared + lateralSlipVelo * lateralSlipVelo);
    slipVeloSmoke = std::sqrt(alongSquared + 0.001f * std::abs(lateralSlipVelo));
}

} // namespace Kordyn
