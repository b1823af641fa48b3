/*
 * Turns the steering wheel in the cabin, either by rotating its transform or by driving an
 * Animator's left and right clips. Both ways take their direction from SignedSteering, which looks
 * for the car's controller until it has one and reports 0 until then.
 */
#include "game/vehicles/effects/CabinWheelAnimation.h"

#include "engine/animation/Animator.h"
#include "game/vehicles/physics/controllers/CarController.h"

namespace Kordyn {

using namespace engine;

DESCRIBE(CabinWheelAnimationBase) {
    c.Base<Component>().FIELD(inverse).FIELD(smooth).FIELD(backSmooth);
}

DESCRIBE(CabinWheelRotation) {
    c.Base<CabinWheelAnimationBase>().FIELD(maxAngle);
}

DESCRIBE(CabinWheelAnimation) {
    c.Base<CabinWheelAnimationBase>().FIELD(forwardSpeed).FIELD(backSpeed);
}

float CabinWheelAnimationBase::SignedSteering() {
    if (!carController) carController = GetAbove<CarController>();
    if (!carController) return 0;
    return std::clamp(inverse ? carController->steering : -carController->steering, -1.0f, 1.0f);
}

void CabinWheelRotation::OnCreated() {
    rotation = Transform().LocalAngles();
    rotation.z = 0;
}

void CabinWheelRotation::OnFrame() {
    float target = maxAngle * SignedSteering();
    // True when the target lies nearer the centre or beyond it: at 60 with target 20 the product
    // is negative, so backSmooth applies.
    bool isReturning = (target - rotation.z) * rotation.z < 0;
    float angle = SmoothDamp(rotation.z, target, zVelo, isReturning ? backSmooth : smooth, FrameTime());
    // A NaN kept in the angle would carry over into the following frames.
    if (std::isnan(angle)) return;
    rotation.z = angle;
    Transform().SetLocalAngles(rotation);
}

void CabinWheelAnimation::OnCreated() {
    animator = Get<Animator>();
}

void CabinWheelAnimation::OnFrame() {
    AnimatorStateInfo state = animator->State();
    bool isIdle = state.id == StateId::Of("Base.Idle");
    bool isLeft = state.id == StateId::Of("Base.Left");
    bool isRight = state.id == StateId::Of("Base.Right");
    bool isCentred = state.normalizedTime <= 0;
    float steering = SignedSteering();

    // A clip plays back to its start before the other one may begin.
    auto wanted = [&](bool isSteeredThere, bool playsThat, bool playsOther) {
        // When steered there, the flag is set from idle, during its own clip, or once the other
        // clip is back at its start. Otherwise it holds only until its own clip has run back.
        return isSteeredThere ? isIdle || playsThat || (playsOther && isCentred) : playsThat && !isCentred;
    };
    animator->Set(ParameterId::Of("Left"), wanted(steering < 0, isLeft, isRight));
    animator->Set(ParameterId::Of("Right"), wanted(steering > 0, isRight, isLeft));

    if ((steering < 0 && isLeft) || (steering > 0 && isRight)) {
        TurnAway();
    } else if (isLeft || isRight) {
        // Time past the end would have to run back first, with the wheel standing still meanwhile,
        // so the clip is put at its end.
        if (state.normalizedTime > 1) animator->Play(state.id, 0, 1);
        TurnBack();
    } else {
        speed = speedVelo = 0;
    }
    animator->Set(ParameterId::Of("Speed"), speed);
}

void CabinWheelAnimation::TurnAway() {
    // Drops what is left of the way back and starts with a fifth of forwardSpeed.
    if (speed < 0) {
        speed = forwardSpeed / 5;
        speedVelo = 0;
    }
    speed = SmoothDamp(speed, forwardSpeed, speedVelo, smooth, FrameTime());
}

void CabinWheelAnimation::TurnBack() {
    // Forward speed is dropped at once, or the wheel would turn on a little after the release.
    if (speed > 0) speed = speedVelo = 0;
    speed = SmoothDamp(speed, backSpeed, speedVelo, backSmooth, FrameTime());
}

} // namespace Kordyn
