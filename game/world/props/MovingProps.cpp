/*
 * Moves scenery by writing transforms and by starting animators at chosen points. The classes
 * share no state. Rocking and FerrisWheel first store a resting pose and then work from it each
 * frame, while Barrier and RollercoasterAnimatorController use routines that wait between frames.
 */
#include "game/world/props/MovingProps.h"

#include "engine/animation/Animator.h"
#include "engine/base/Clock.h"
#include "engine/base/Random.h"
#include "engine/scene/SceneObject.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(Rocking) {
    c.Base<Component>();
    c.FIELD(amplitude).FIELD(frequency).FIELD(xPositionOffsetMultiplier).FIELD(zPositionOffsetMultiplier);
}

DESCRIBE(RotateObject) {
    c.Base<Component>().FIELD(rotationSpeed).FIELD(randomize);
}

DESCRIBE(FerrisWheel) {
    c.Base<Component>().FIELD(trolleys).FIELD(rotationSpeed);
}

DESCRIBE(RollercoasterAnimatorController) {
    c.Base<Component>().FIELD(animators);
}

DESCRIBE(Barrier) {
    c.Base<Component>().FIELD(openAngle).FIELD(speed).METHOD(Open).METHOD(Close);
}

void Rocking::OnStarted() {
    Vector3 place = Transform().Position();
    baseHeight = place.y;
    timeOffset = place.x * xPositionOffsetMultiplier + place.z * zPositionOffsetMultiplier;
}

void Rocking::OnFrame() {
    // Worked out from the stored height, not added to the present one, so rounding can't build up
    // into a drift.
    float wave = float(std::sin(Clock::RealTime() * frequency + timeOffset));
    Transform().SetPosition(SpaceAxis::Y, baseHeight + wave * amplitude);
}

void RotateObject::OnCreated() {
    for (int axis = 0; randomize && axis < 3; ++axis) rotationSpeed[axis] *= Random::Shared().Value();
}

void RotateObject::OnFrame() {
    Transform().Turn(rotationSpeed * FrameTime());
}

void FerrisWheel::OnCreated() {
    // Empty entries go first, because baseRotations is matched to trolleys by index.
    std::erase_if(trolleys, [](const Handle<SceneObject>& trolley) { return !trolley; });
    for (const Handle<SceneObject>& trolley : trolleys)
        baseRotations.push_back(trolley->Transform().Rotation());
}

void FerrisWheel::OnLateFrame() {
    Transform().Turn(rotationSpeed * FrameTime());
    // The wheel's turn carries the gondolas along; putting their rotation back afterwards leaves
    // only their change of place.
    for (std::size_t i = 0; i < trolleys.size(); ++i) trolleys[i]->Transform().SetRotation(baseRotations[i]);
}

Routine RollercoasterAnimatorController::Spread() {
    co_await NextFrame(); // an animator begins anew when it wakes, which may be after this
    // Four wagons start at 0, 0.25, 0.5 and 0.75 of the animation; an empty entry keeps its gap.
    for (std::size_t i = 0; i < animators.size(); ++i) {
        if (animators[i])
            animators[i]->Play(StateId::Of("Base.WagonikAnimation"), 0, float(i) / float(animators.size()));
    }
}

void Barrier::Open() {
    // Otherwise two routines would pull at the same angle. The new one goes on from the angle
    // reached so far.
    StopRoutines();
    Start(TurnTo(openAngle));
}

void Barrier::Close() {
    StopRoutines();
    Start(TurnTo(0));
}

Routine Barrier::TurnTo(float wanted) {
    while (angle != wanted) {
        angle = MoveTowards(angle, wanted, speed * FrameTime());
        Transform().SetLocalAngles({0, 0, angle});
        co_await NextFrame();
    }
}

} // namespace Lotmark
