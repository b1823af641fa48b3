/*
 * Samples a car or trailer as it drives and puts it back along those samples during a rewind.
 * Smooth values sit in the ring of samples; gears and indicators, which jump, sit in change
 * trackers beside it. StartRewind takes a last sample and switches the simulating parts off,
 * SetFrame shows one moment after another, and StopRewind drops the later past. The car then goes
 * on with the motion of `shown`, once its body is no longer kinematic.
 */
#include "game/rewind/recorders/KordynStateRecorder.h"

#include "engine/base/Maths.h"
#include "engine/physics/RigidBody.h"
#include "engine/scene/Scene.h"
#include "engine/scene/Transform.h"
#include "game/common/GameplayEvents.h"
#include "game/controls/DrivingKeys.h"
#include "game/controls/TouchScreenCarController.h"
#include "game/rewind/recorders/BaseGameRecorder.h"
#include "game/vehicles/effects/SoundController.h"
#include "game/vehicles/entities/Car.h"
#include "game/vehicles/physics/Axles.h"
#include "game/vehicles/physics/CarDynamics.h"
#include "game/vehicles/physics/drivetrain/Drivetrain.h"
#include "game/vehicles/physics/wheels/Wheel.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(KordynStateRecorder) {
    c.Base<IntervalRecorder>();
}

void KordynStateRecorder::OnStarted() {
    body = Get<RigidBody>();
    axles = Get<Kordyn::Axles>();
    drivetrain = Get<Kordyn::Drivetrain>();
    controller = Get<Steering::TouchScreenCarController>();
    car = Get<Car>();
    // Without a body or axles it never registers, so the methods that the game's recorder calls
    // use both unchecked.
    if (!body || !axles) return;
    // A car that is put at a start keeps no speed from a rewind that the restart has ended.
    GameplayEvents::VehicleLoaded.Add(this, &KordynStateRecorder::WakeParts);
    IntervalFrameRecorder::OnStarted();
}

// The trailer of a tow hook comes and goes with its load. No rewind hooks or unhooks one.
void KordynStateRecorder::HandleCouplingChanged() {
    // Without a Car this is a trailer, and its coming or going ends the past of the whole game,
    // not just its own.
    if (BaseGameRecorder::Instance() && !Get<Car>()) BaseGameRecorder::Instance()->ForgetPast();
    IntervalFrameRecorder::Reset();
}

void KordynStateRecorder::Reset() {
    IntervalFrameRecorder::Reset();
    gearChanges.Clear();
    targetControllerGearChanges.Clear();
    indicatorChanges.Clear();
    // A change at time 0 gives each later moment a gear; without it GetValue would answer 0 until
    // the first shift.
    if (drivetrain) gearChanges.AddChange(0, drivetrain->gear);
    if (controller) targetControllerGearChanges.AddChange(0, controller->inputTargetGear);
}

void KordynStateRecorder::RecordFrame(float time) {
    // While the body is still locked, a sample would miss the speed that it is about to get back.
    if (!IsActive() || waitsForUnlock) return;
    IntervalFrameRecorder::RecordFrame(time);
    RecordGears(time);
    RecordIndicators(time);
}

// Every shift passes through neutral, where a resumed car would stay.
void KordynStateRecorder::RecordGears(float time) {
    if (drivetrain && drivetrain->gear != drivetrain->neutral)
        gearChanges.Track(time, drivetrain->gear, BufferLengthSeconds());
    if (controller)
        targetControllerGearChanges.Track(time, controller->inputTargetGear, BufferLengthSeconds());
}

void KordynStateRecorder::RecordIndicators(float time) {
    if (!car) return;
    indicatorChanges.Track(time, {car->LeftBlinkers->Value(), car->RightBlinkers->Value()},
                           BufferLengthSeconds());
}

void KordynStateRecorder::SetRecordValue(KordynStateRecord& record) {
    record.body = BodyRecord::Of(Transform(), body.Get());
    record.wheels.resize(axles->allWheels.size());
    for (std::size_t i = 0; i < record.wheels.size(); ++i) {
        const Kordyn::Wheel& wheel = *axles->allWheels[i];
        // The slot may hold an older sample, so a wheel without a model gets the defaults here,
        // not the old height.
        record.wheels[i] = {{}, 0, wheel.compression, wheel.angularVelocity, wheel.rotation};
        if (!wheel.model) continue;
        record.wheels[i].modelRotation = wheel.model->Transform().LocalRotation();
        record.wheels[i].modelHeight = wheel.model->Transform().LocalPosition().y;
    }
    record.engineAngularVelocity = drivetrain ? drivetrain->engineAngularVelo : 0;
    record.rpm = drivetrain ? drivetrain->rpm : 0;
    record.steer = controller ? controller->steering : 0;
    record.isOnRoad = std::ranges::all_of(axles->allWheels, [](const Handle<Kordyn::Wheel>& wheel) {
        return wheel->onGroundDown && wheel->surfaceType == Kordyn::SurfaceType::track;
    });
    ObjectStateSet.Raise(record);
}

// Walks back from the newest sample and adds up the road driven, from 0 again wherever a wheel was
// off it. At a steady 20 m/s the car needs 16 m to react and 40 m to brake; samples 0.3 s apart
// add 6 m each, so the tenth step back reaches 60 m and the answer is 3 s.
float KordynStateRecorder::SecondsToStoppingRoom() const {
    constexpr float reaction = 0.8f /* seconds */, braking = 5 /* m/s² */;
    const auto& past = Records();
    float road = 0; // metres of it that lay ahead
    for (std::size_t i = past.size(); i-- > 1;) {
        const float speed = past[i - 1].body.velocity.Length();
        const float seconds = past[i].frameTime - past[i - 1].frameTime;
        road = past[i - 1].isOnRoad ? road + speed * seconds : 0; // not its places: a reset is a leap
        if (road > speed * reaction + speed * speed / (2 * braking))
            return past.Newest().frameTime - past[i - 1].frameTime;
    }
    return 0;
}

void KordynStateRecorder::StartRewind(float time) {
    // isRecording then stays true, which makes SetFrame and StopRewind do nothing.
    if (!IsActive()) return;
    IntervalFrameRecorder::StartRewind(time);
    RecordGears(time);
    // The line above has just added a sample, so there is a newest one, and a rewind that stops
    // before it shows a frame resumes from it.
    shown = Records().Newest().body;
    isRecording = waitsForUnlock = false;
    Suspend(Get<Steering::DrivingKeys>());
    Suspend(controller);
    Suspend(drivetrain);
    for (const Handle<Kordyn::Wheel>& wheel : axles->allWheels) {
        Suspend(wheel);
        wheel->slipVelo = wheel->slipVeloSmoke = 0; // or the tyres would squeal on
    }
}

void KordynStateRecorder::Suspend(Handle<Component> part) {
    // A part that was off already stays off after the rewind, and none is listed twice.
    if (!part || !part->IsEnabled()) return;
    part->SetEnabled(false);
    suspended.push_back(part);
}

void KordynStateRecorder::SetFrame(float time) {
    if (isRecording) return;
    IntervalFrameRecorder::SetFrame(time);
    if (controller) controller->SetTargetGear(targetControllerGearChanges.GetValue(time));
    if (car) {
        const auto& [left, right] = indicatorChanges.GetValue(time);
        car->LeftBlinkers->SetValue(left);
        car->RightBlinkers->SetValue(right);
    }
    if (!drivetrain) return;
    drivetrain->changingGear = false;
    drivetrain->gear = gearChanges.GetValue(time);
    if (!controller) return;
    // Not recorded, but worked out from the gear, so the gear must be set first.
    controller->reverse =
        drivetrain->automatic && drivetrain->autoReverse && drivetrain->gear <= drivetrain->firstReverse;
}

void KordynStateRecorder::SetObjectState(const Sampled<KordynStateRecord>& moment) {
    const auto& [record, next, progress, seconds] = moment;
    // With samples at 2.0 s and 2.3 s, the time 2.1 s gives a progress of a third and 0.1 seconds.
    // The engine's values below do not blend: they hold those of the earlier sample.
    shown = record.body.Towards(next.body, progress, seconds);
    shown.Place(Transform(), body.Get());
    ShowWheels(moment);
    if (drivetrain) {
        drivetrain->engineAngularVelo = record.engineAngularVelocity;
        drivetrain->rpm = record.rpm;
    }
    if (controller) controller->steering = Lerp(record.steer, next.steer, progress);
    ObjectStateSet.Raise(record);
}

void KordynStateRecorder::ShowWheels(const Sampled<KordynStateRecord>& moment) {
    for (std::size_t i = 0; i < moment.record.wheels.size(); ++i) {
        const KordynStateRecord::Wheel& then = moment.record.wheels[i];
        // Wheels are matched by index, so the length and order of allWheels must not change while
        // samples are kept.
        Kordyn::Wheel& wheel = *axles->allWheels[i];
        wheel.compression = then.compression;
        wheel.angularVelocity = then.angularVelocity;
        wheel.rotation = then.rotation;
        if (!wheel.model) continue;
        engine::Transform& model = wheel.model->Transform();
        float height = Lerp(then.modelHeight, moment.next.wheels[i].modelHeight, moment.progress);
        model.SetLocalPosition(model.LocalPosition().WithY(height));
        model.SetLocalRotation(then.modelRotation);
    }
}

void KordynStateRecorder::StopRewind(float time) {
    // A second stop, or one without a start, ends here.
    if (std::exchange(isRecording, true)) return;
    IntervalFrameRecorder::StopRewind(time);
    gearChanges.RemoveToTime(time);
    targetControllerGearChanges.RemoveToTime(time);
    indicatorChanges.RemoveToTime(time);
    if (auto sounds = Get<Kordyn::SoundController>()) sounds->ClearAudio();
    for (const Handle<Kordyn::Wheel>& wheel : axles->allWheels) wheel->ResetSkidmarks();
    // Set before the call, which does nothing without it. If the body is still kinematic,
    // OnLateFrame tries again.
    waitsForUnlock = true;
    ResumeWhenFree();
}

void KordynStateRecorder::ResumeWhenFree() {
    if (!waitsForUnlock || body->IsKinematic()) return;
    WakeParts();
    shown.SetGoing(*body);
    if (car) car->SetVelocity(shown.velocity.Length());
    if (auto dynamics = Get<Kordyn::CarDynamics>()) dynamics->MeetSpeed();
}

// Also runs on VehicleLoaded, where clearing the flag drops the speed that was still to be given.
void KordynStateRecorder::WakeParts() {
    waitsForUnlock = false;
    for (const Handle<Component>& part : suspended) {
        if (part) part->SetEnabled(true);
    }
    suspended.clear();
}

} // namespace Lotmark
