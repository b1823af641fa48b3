#pragma once

#include "game/rewind/recorders/BodyRecord.h"
#include "game/rewind/recorders/IntervalFrameRecorder.h"
#include "game/rewind/recorders/ValueChangeTracker.h"

namespace Kordyn {
class Axles;
class Drivetrain;
} // namespace Kordyn
namespace Steering {
class TouchScreenCarController;
}

namespace Lotmark {

class Car;

// One moment of a car or trailer.
struct KordynStateRecord {
    struct Wheel {
        engine::Quaternion modelRotation;
        float modelHeight = 0;
        float compression = 0;
        float angularVelocity = 0;
        float rotation = 0;
    };

    float frameTime = -1;
    BodyRecord body = {};
    std::vector<Wheel> wheels = {};
    float engineAngularVelocity = 0;
    float rpm = 0;
    float steer = 0;
    bool isOnRoad = false; // with all wheels
};

// Records the player's car, or one of its trailers: body, wheels, engine, gears and indicators. During a
// rewind their simulation rests.
class KordynStateRecorder : public IntervalFrameRecorder<KordynStateRecord> {
    DESCRIBED(KordynStateRecorder)

public:
    bool isRecording = true;                                // off while it shows the past
    engine::Event<const KordynStateRecord&> ObjectStateSet; // a sample was taken or shown

    // How far to go back for a moment on a road from which the car could have stopped before leaving it. 0
    // when there was none.
    float SecondsToStoppingRoom() const;

    void Reset() override;
    void RecordFrame(float time) override;
    void StartRewind(float time) override;
    void SetFrame(float time) override;
    void StopRewind(float time) override;

    void OnStarted() override;
    void OnEnabled() override { HandleCouplingChanged(); }
    void OnDisabled() override { HandleCouplingChanged(); }
    void OnLateFrame() override { ResumeWhenFree(); }

private:
    bool RecordsWithoutRewind() const override { return true; } // distances are counted from its samples
    void SetRecordValue(KordynStateRecord& record) override;
    void SetObjectState(const Sampled<KordynStateRecord>& moment) override;

    void RecordGears(float time);
    void RecordIndicators(float time);
    void ShowWheels(const Sampled<KordynStateRecord>& moment);
    void Suspend(engine::Handle<engine::Component> part);
    void ResumeWhenFree();
    void WakeParts();
    void HandleCouplingChanged();

    engine::Handle<engine::RigidBody> body;
    engine::Handle<Kordyn::Axles> axles;
    engine::Handle<Kordyn::Drivetrain> drivetrain;                 // a trailer has none,
    engine::Handle<Steering::TouchScreenCarController> controller; // and none of these
    engine::Handle<Car> car;

    ValueChangeTracker<int> gearChanges;
    ValueChangeTracker<int> targetControllerGearChanges;
    ValueChangeTracker<std::pair<bool, bool>> indicatorChanges; // left and right
    BodyRecord shown;
    std::vector<engine::Handle<engine::Component>> suspended;
    bool waitsForUnlock = false; // the rewind is over, but the body cannot take its speed yet
};

} // namespace Lotmark
