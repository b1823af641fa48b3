/*
 * Adapts the car dynamics to a vehicle with one wheel per axle. The body itself is kept from
 * rolling; leaning is worked out in each physics step and shown by turning the chassis between
 * steps. A wheelie comes from moving the centre of mass with the throttle, while a counter-torque
 * limits the angle.
 */
#include "game/vehicles/physics/bikes/BikeDynamics.h"

#include "game/vehicles/physics/Axles.h"
#include "game/vehicles/physics/bikes/BikeWheel.h"
#include "game/vehicles/physics/controllers/CarController.h"
#include "game/vehicles/physics/drivetrain/Drivetrain.h"

namespace Kordyn {

using namespace engine;

DESCRIBE(BikeDynamics) {
    c.Base<CarDynamics>();
    c.FIELD(useWheelie).FIELD(disableOnSteer).FIELD(useOnAllGears);
    c.FIELD(wheelieStopForce).FIELD(maxWheelieAngle).FIELD(wheelieCenterOfMass);
    c.FIELD(chassis).FIELD(chassisVerticalLean).FIELD(chassisForwardHorizontalLean);
    c.FIELD(chassisReverseHorizontalLean).FIELD(leanSpeed).FIELD(pedalsChainRing);
}

void BikeDynamics::SetController(Controller) {
    // Whatever kind is asked for, the bike takes the controller already on its object; none is
    // added or enabled.
    controller = Controller::external;
    UseController(Get<CarController>());
}

void BikeDynamics::OnStarted() {
    SetCenterOfMass();
    // Kept as the fixed base from which Wheelie shifts the weight.
    centerOfMassPosition = markerPosition;
    body->SetCentreOfMass(Scale(markerPosition, Transform().LocalScale()));
    body->SetFreezesRoll(true);
    body->SetMaxAngularSpeed(2);
    StartWheels();
}

void BikeDynamics::SetWheelsParams() {
    // Unlike on a car, the rear steering angle keeps its sign and no grip or handling factors are
    // applied. Camber is zero because a single wheel has no side to lean to.
    for (const Axle* axle : {&axles->frontAxle, &axles->rearAxle}) {
        for (const Handle<Wheel>& wheel : axle->wheels) {
            CopySuspension(*axle, *wheel);
            if (Handle<BikeWheel> own = As<BikeWheel>(wheel)) own->isFrontWheel = axle == &axles->frontAxle;
            wheel->axlesNumber = 2;
            wheel->camber = wheel->deltaCamber = 0;
            wheel->InitWheel();
        }
    }
}

void BikeDynamics::OnPhysicsStep() {
    // The base step is not called, so no anti-roll bars act and the marker is not read again; the
    // centre of mass stays where OnStarted or Wheelie put it.
    StandUpright();
    MeasureStep();
    velo2 = ForwardSpeed();
    Lean();
    MeasureLoad();
    if (useWheelie) Wheelie();
}

// Putting a body somewhere makes it forget its contacts, so rounding is no reason to.
void BikeDynamics::StandUpright() {
    Vector3 angles = Transform().Angles();
    if (std::abs(FixAngle(angles.z)) > 0.001f) body->SetRotation(Quaternion::Euler(angles.x, angles.y, 0));
}

void BikeDynamics::Lean() {
    float t = FrameTime() * leanSpeed * Clock::TimeScale();
    Vector3 turning = Transform().DirectionToLocal(body->AngularVelocity());
    float side = -Dot(Transform().Right(), body->Velocity());
    if (drivetrain->OnGround()) {
        horizontalDirLean = velo2 > 0 ? chassisForwardHorizontalLean : chassisReverseHorizontalLean;
        // On the ground only the direction of travel sets the sign. In the air the sideways speed
        // takes its place, with the last lean factor kept.
        side = velo2 > 0 ? -1 : 1;
    }
    verticalLean = ClampLength(Lerp(verticalLean, turning.x * chassisVerticalLean, t), 10);
    horizontalLean = ClampLength(Lerp(horizontalLean, horizontalDirLean * side * turning.y, t), 50);
    const float sway = Quaternion::Euler(chassisAngles).y + body->AngularVelocity().z;
    // Keeps the angles of the step before, so that ShowLean has both ends to blend between.
    lastChassisAngles = std::exchange(chassisAngles, {verticalLean, sway, horizontalLean});
    leanedAt = GameTime();
}

// Between two steps, as the body itself is shown: the rider's eye rides on it.
void BikeDynamics::ShowLean() {
    if (!chassis) return;
    // With steps of 0.02 s, a frame 0.005 s after the last one shows a quarter of the way. The
    // clamp stops at the newest angles when the next step is late.
    const float share = Clamp01(float((GameTime() - leanedAt) / Clock::StepTime()));
    chassis->Transform().SetLocalAngles(Lerp(lastChassisAngles, chassisAngles, share));
}

// Throttle moves the weight up and back; a torque that grows steeply with the angle keeps it from flipping.
void BikeDynamics::Wheelie() {
    DoWheelie = carController && (useOnAllGears || drivetrain->gear == 2) &&
                (!disableOnSteer || carController->steerInput == 0) && drivetrain->OnGround() && velo > 4;
    // Starts from the stored centre each time, so shifts don't add up, and without a wheelie the
    // weight returns there.
    body->SetCentreOfMass(centerOfMassPosition +
                          wheelieCenterOfMass * (DoWheelie ? carController->throttleInput : 0));
    if (!DoWheelie) return;
    // At half the allowed angle the torque is 0.5 to the power of 8, about 0.004 of the stop
    // force; at the full angle it is all of it. The allowed angle must not be zero.
    float height = std::abs(FixAngle(Transform().Angles().x)) / maxWheelieAngle;
    body->AddLocalTorque(Vector3::Right() * (Pow(height, 8) * wheelieStopForce));
}

void BikeDynamics::OnFrame() {
    // Goes before the early return, so the lean also shows on a bike that stands still or has no
    // chain ring.
    ShowLean();
    if (!pedalsChainRing || velo2 <= 0) return;
    // A gear outside the list throws here instead of reading past its end.
    float gearRatio = drivetrain->gearRatios.at(std::size_t(drivetrain->gear));
    pedalsChainRing->Turn({2 * Clock::TimeScale() * velo * gearRatio * drivetrain->throttle, 0, 0});
}

Vector3 BikeDynamics::FromTo(const Vector3& from, const Vector3& to, float amount) {
    // Goes on beyond `to`: from 2 to 5 with 0.5 gives 6.5, and an amount of 0 gives `to` itself.
    return to + (to - from) * amount;
}

Vector3 BikeDynamics::OrthoNormalize(const Vector3& a, const Vector3& b) {
    return Cross(Cross(a.Normalized(), b).Normalized(), b);
}

void BikeDynamics::AddTorqueAtPosition(RigidBody& target, const Vector3& torque, const Vector3& position) {
    // A unit arm at right angles to the torque. The opposite forces at its two ends cancel as a
    // push, and each adds half of the torque.
    Vector3 offset = Quaternion::LookRotation(torque) * Vector3::Right();
    Vector3 force = Cross(torque / 2, offset);
    target.AddForceAt(force, position + offset);
    target.AddForceAt(-force, position - offset);
}

} // namespace Kordyn
