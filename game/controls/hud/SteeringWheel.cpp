/*
 * Turns a drag around the wheel's centre into an angle, and that into the steering value.
 * currentAngle drives the value, while shownAngle is what the picture has reached and trails
 * behind. OnDrag adds the turn from one grip to the next; when the last finger lets go, OnDragEnd
 * starts a timed return that OnFrame plays until both angles are 0.
 */
#include "game/controls/hud/SteeringWheel.h"

#include "game/common/GameplayEvents.h"
#include "game/controls/SteeringInputs.h"
#include "game/vehicles/PlayersCar.h"
#include "game/vehicles/entities/CompoundVehicle.h"
#include "game/vehicles/physics/controllers/CarController.h"

namespace Steering::UI {

using namespace engine;
using Lotmark::GameplayEvents;
using Lotmark::PlayersCar;

namespace {

constexpr float rotationSpeed = 5;        // per second, at which the picture catches up
constexpr float minTouchSqrDistance = 30; // squared pixels around the centre that turn nothing
constexpr float usualReturnTime = 0.2f;   // seconds, for a car that names none

} // namespace

DESCRIBE(SteeringWheel) {
    c.Base<InputControllBase>().FIELD(maximumAngle).FIELD(returnTime).FIELD(model);
}

void SteeringWheel::OnCreated() {
    InputControl::OnCreated();
    GameplayEvents::VehicleLoaded.Add(this, &SteeringWheel::HandleCarLoaded);
    GameplayEvents::GameFinished.Add(this, &SteeringWheel::HandleGameFinished);
    HandleCarLoaded();
}

void SteeringWheel::HandleCarLoaded() {
    if (!PlayersCar::Vehicle()) return;
    if (auto controller = PlayersCar::Vehicle()->Get<Kordyn::CarController>())
        returnTime = controller->steerReleaseTime;
    // Also covers a car whose own release time is 0.
    if (Approximately(returnTime, 0.f)) returnTime = usualReturnTime;
}

void SteeringWheel::HandleGameFinished() {
    currentAngle = 0;
    returning.reset();
}

void SteeringWheel::Rest() {
    InputControl::Rest();
    fingers.Clear();
    // The end of a game clears only the steering angle and lets the picture follow; here the
    // picture jumps back as well.
    HandleGameFinished();
    ShowAngle(0);
}

Vector2 SteeringWheel::FromCentre(const PointerEvent& e) const {
    Vector3 centre = model->Position();
    return e.position - (e.pressCamera ? e.pressCamera->WorldToScreen(centre) : centre).XY();
}

void SteeringWheel::OnDragBegin(PointerEvent& e) {
    fingers.Hold(e);
    lastGrip = FromCentre(e) - (e.position - e.pressPosition); // it has been turned a little already
    returning.reset();
}

void SteeringWheel::OnDrag(PointerEvent& e) {
    fingers.Hold(e);
    // With several fingers on the wheel, only the last one turns it.
    if (!fingers.IsLast(e)) return;
    Vector2 grip = FromCentre(e);
    // Small steps are added up, so a turn from 170 by 20 degrees gives 190 and not -170, if
    // maximumAngle allows it. Close to the centre a tiny move would mean a large angle, so it is
    // passed over.
    if (grip.LengthSquared() > minTouchSqrDistance && lastGrip != Vector2())
        currentAngle = ClampLength(currentAngle + SignedAngle(lastGrip, grip), maximumAngle);
    lastGrip = grip;
}

void SteeringWheel::OnDragEnd(PointerEvent& e) {
    fingers.LetGo(e);
    if (fingers) {
        // Starts afresh from the finger that remains, or the angle between the two fingers would
        // count as a turn.
        lastGrip = FromCentre(fingers.Last());
        return;
    }
    // The time shrinks with the angle: released at half of maximumAngle with a returnTime of 0.2,
    // it takes 0.1 seconds.
    returning = Return{currentAngle, shownAngle, returnTime * std::abs(currentAngle / maximumAngle)};
    lastGrip = {};
}

void SteeringWheel::OnFrame() {
    if (returning)
        RotateBack();
    else if (std::abs(shownAngle - currentAngle) > 0.1f)
        ShowAngle(Lerp(shownAngle, currentAngle, FrameTime() * rotationSpeed));
    SetValue(BendSteer(-currentAngle / maximumAngle));
}

void SteeringWheel::RotateBack() {
    // Tested before the time is added, so the last pass sets exactly 0. A release at angle 0 has 0
    // seconds and is over at once, without the division.
    bool isOver = returning->passed >= returning->seconds;
    float left = isOver ? 0 : 1 - returning->passed / returning->seconds;
    currentAngle = returning->fromAngle * left;
    ShowAngle(returning->fromShownAngle * left);
    returning->passed += FrameTime();
    if (isOver) returning.reset();
}

void SteeringWheel::ShowAngle(float degrees) {
    shownAngle = degrees;
    if (model) model->SetLocalAngles({0, 0, degrees});
}

} // namespace Steering::UI
