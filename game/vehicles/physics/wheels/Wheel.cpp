/*
 * Prepares a wheel before its first step and shows it afterwards. OnStarted gathers the car's
 * parts, settles radius, rim, mass and inertia in that order, and then derives the tyre's
 * stiffness from them. The physics step leaves compression, spin and slip in fields that OnFrame
 * turns into the pose of model and caliper and into smoke. Skidmarks are drawn from the step
 * itself, each one continuing the trail held in lastSkid.
 */
#include "game/vehicles/physics/wheels/Wheel.h"

#include "engine/render/Renderer.h"
#include "framework/core/logging/Log.h"
#include "game/vehicles/physics/Axles.h"
#include "game/vehicles/physics/CarDynamics.h"
#include "game/vehicles/physics/HookOrder.h"
#include "game/vehicles/physics/drivetrain/Drivetrain.h"
#include "game/vehicles/physics/wheels/ISkidParticles.h"
#include "game/vehicles/physics/wheels/Skidmarks.h"

namespace Kordyn {

using namespace engine;

DESCRIBE(ISkidParticles) {}

DESCRIBE(WheelPos) {
    c.VALUE(FRONT_LEFT).VALUE(FRONT_RIGHT).VALUE(REAR_LEFT).VALUE(REAR_RIGHT);
}

DESCRIBE(Wheel) {
    c.Base<Component>().Order(StartOrder::wheel).Order(Hook::PhysicsStep, StepOrder::wheel);
    c.FIELD(model).FIELD(caliperModel).FIELD(wheelPos);
    c.FIELD(autoCalculateRadius).FIELD(radius).FIELD(rimRadius).FIELD(width);
    c.FIELD(mass).FIELD(rotationalInertia).FIELD(wheelFrictionTorque);
    c.FIELD(tirePressureEnabled).FIELD(tirePuncture).FIELD(gripMaterial);
}

// CalculateIdealSlipRatioIdealSlipAngle reads effectiveGrip, which CalcForces first computes on
// the ground; until then the grip of the material stands in.
void Wheel::OnCreated() {
    effectiveGrip = gripMaterial;
}

void Wheel::OnStarted() {
    body = Object().Parent()->GetAbove<RigidBody>();
    cardynamics = Object().Parent()->GetAbove<CarDynamics>();
    drivetrain = cardynamics->Get<Drivetrain>();
    axles = cardynamics->Get<Axles>();
    skidmarks = cardynamics->skidmarks;
    if (skidmarks) skidSmoke = GetBelow<ISkidParticles>();
    groundFilter.layers = LayerMask::Of({"Chanks"});
    // A car scaled by 2 with a wheel scaled by 1 gives 0.5, so 0.1 m of spring travel moves the
    // model by 0.05 local units.
    localScale = 1 / (cardynamics->Transform().LocalScale().y * Transform().LocalScale().y);

    if (autoCalculateRadius) MeasureModel();
    // SetTireStiffness divides by the rim radius, so it must not stay 0. A radius of 0.34 gives a
    // rim of about 0.25.
    if (rimRadius == 0) rimRadius = 0.735f * radius;
    radiusLoaded = radius;
    springLength = suspensionTravel;
    mass = std::max(mass, 50 * cardynamics->invFixedTimeStepScalar);
    rotationalInertia = std::max(rotationalInertia, 0.5f * mass * radius * radius);
    if (!model) {
        model = Object().CreateChild("temp_model");
        Nembrio::Log::WarningFormat("Kordyn: wheel model in {0} is missing. Using empty object ({1})",
                                    TextOfValue(ClassOf<WheelPos>(), &wheelPos),
                                    cardynamics->Object().Name());
    }
    InitWheel();
    // It was placed where it rests, half way down its spring.
    Transform().SetLocalPosition(SpaceAxis::Y,
                                 Transform().LocalPosition().y + suspensionTravel / 2 * localScale);
}

// In its own axes, so that it is as large on a slope as on the flat.
void Wheel::MeasureModel() {
    Handle<Renderer> renderer = GetBelow<Renderer>();
    if (!renderer) return;
    Matrix4 toOwnAxes = Matrix4::Rotate(Transform().Rotation().Inverse()) * renderer->Transform().World();
    Vector3 size = renderer->LocalBounds().Transformed(toOwnAxes).size;
    // The largest side counts as the diameter, so the mesh may be built along whichever axis. A
    // rim radius set beforehand is replaced here.
    radius = std::max({size.x, size.y, size.z}) / 2;
    rimRadius = 0.6f * radius;
}

void Wheel::InitWheel() {
    SetTireStiffness();
    Transform().SetLocalAngles(SpaceAxis::Z, camber);
}

// NextSpin would otherwise turn impulses from the old place into spin, and the next skidmark would
// be joined to the trail left there.
void Wheel::ComeToRest() {
    angularVelocity = differentialSlipRatio = tanSlipAngle = normalVelocity = 0;
    roadTorqueImpulse = wheelImpulse = lockingTorqueImpulse = 0;
    ResetSkidmarks();
}

// With radius 0.34, rim 0.25, width 0.2 and pressure 200, the sidewall is 0.09 m, the vertical
// stiffness about 151000 N/m and the lateral one 109120 N/m. Needs the final mass, because the
// damping follows from it.
void Wheel::SetTireStiffness() {
    constexpr float dampingRatio = 0.6f;
    constexpr float leastLateralStiffness = 20000;
    sidewallHeight = radius - rimRadius;
    verticalTireStiffness = radius / rimRadius * 0.25f * width * pressure * 1000 / sidewallHeight;
    tireDampingRate = dampingRatio * 2 * std::sqrt(mass * verticalTireStiffness);
    float lateral = 4 * (pressure + 0.24f * optimalPressure) * (width - sidewallHeight) * 1000;
    // Zero is kept as a mark of its own: LeanOnCarcass and RelaxationLength take it as a tyre
    // without carcass. Other results, even negative ones from a sidewall taller than the width,
    // are raised to the least stiffness.
    lateralTireStiffness = pressure == 0 || lateral == 0 ? 0 : std::max(lateral, leastLateralStiffness);
    longitudinalTireStiffness = 4 * lateralTireStiffness;
}

void Wheel::OnFrame() {
    if (FrameTime() == 0) return;
    if (skidSmoke) CalcSkidSmoke();
    if (model) CalcWheelMovement();
}

Quaternion Wheel::Steered() const {
    return Quaternion::AngleAxis(maxSteeringAngle * steering, Vector3::Up());
}

void Wheel::CalcWheelMovement() {
    rotation = Repeat(rotation + angularVelocity * FrameTime(), 2 * Pi);
    // The angle is added to itself each frame, so a single NaN would otherwise stay for good.
    if (!std::isfinite(rotation)) rotation = 0;
    Vector3 hub = Vector3::Up() * (HubHeight() * localScale);
    Quaternion steered = Steered();
    model->Transform().SetLocalPosition(hub);
    // The spin is applied first and the steering after it, so the axle about which the model spins
    // turns along with the steering.
    model->Transform().SetLocalRotation(steered *
                                        Quaternion::AngleAxis(ToDegrees(rotation), Vector3::Right()));
    if (!caliperModel) return;
    caliperModel->Transform().SetLocalPosition(hub);
    caliperModel->Transform().SetLocalRotation(steered);
}

const ISkidParticles* Wheel::SkidOverrides() const {
    return skidSmoke && skidSmoke->overrideSettings && Ground().canBeOverriden ? skidSmoke.Get() : nullptr;
}

void Wheel::CalcSkidmarks() {
    if (!isSkidMark || slipVelo <= slipVeloThreshold) return ResetSkidmarks();
    const ISkidParticles* overrides = SkidOverrides();
    float intensity = (slipVelo - slipVeloThreshold) / slipSmokeVeloThreshold;
    skidmarks->markWidth = width;
    // The contact point was found before the body moved, so the mark is set ahead by one step of
    // travel.
    lastSkid =
        skidmarks->AddSkidMark(hitDown.point + wheelVelo * FrameTime(), hitDown.normal, intensity, lastSkid,
                               overrides ? overrides->skidMarkColor : Ground().skidmarksColor);
}

void Wheel::CalcSkidSmoke() {
    constexpr float dustPerKmh = 0.13f; // of slip; loose ground is raised by rolling too
    // At 30 km/h loose ground adds 3.9, which passes a threshold of 3 without slip.
    float raised = slipVeloSmoke + (surfaceType == SurfaceType::track ? 0 : dustPerKmh * velo);
    if (!onGroundDown || !isSkidSmoke || raised <= slipSmokeVeloThreshold) return skidSmoke->Stop();
    skidSmoke->Play(Ground().skidmarksIndex);
    skidSmoke->Emit(int((slipVeloSmoke - slipVeloThreshold) / slipSmokeVeloThreshold), velo);
}

} // namespace Kordyn
