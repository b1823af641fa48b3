#pragma once

#include "game/rewind/recorders/IntervalFrameRecorder.h"
#include "game/rewind/recorders/ValueChangeTracker.h"
#include "game/world/traffic/ITrafficEntityStateRecorder.h"

namespace Lotmark {

// What the recorders of a car and of a person on the lanes share. Such a one sits on the object above its
// entity, which stays active while the entity is in the pool. Poses are sampled; all that jumps is one
// `Facts`, whose default value is that of an entity in the pool.
template <class Record, class Facts>
class TrafficEntityStateRecorder : public IntervalFrameRecorder<Record>,
                                   public TrafficSystem::ITrafficEntityStateRecorder {
    using Base = IntervalFrameRecorder<Record>;

public:
    void RestartClear() override {
        Base::Reset();
        facts.Clear();
    }
    void InitVariables() override { RecordFacts(0); }

    void Reset() override {
        RestartClear();
        InitVariables();
    }
    void RecordFrame(float time) override {
        bool hasAppeared = !wasOut;
        RecordFacts(time);
        if (wasOut) hasAppeared ? this->RecordObjectState(time) : Base::RecordFrame(time);
    }
    void StartRewind(float time) override {
        if (!CanBeRewound()) return;
        RecordFacts(time);
        if (wasOut) Base::StartRewind(time);
        isRewinding = true;
        Hold();
    }
    void SetFrame(float time) override {
        if (!isRewinding) return;
        const Facts& then = facts.GetValue(time);
        Show(then);
        if (then.initialized) Base::SetFrame(time);
    }
    void StopRewind(float time) override {
        Base::StopRewind(time);
        facts.RemoveToTime(time);
        if (std::exchange(isRewinding, false)) Resume(facts.GetValue(time));
    }

protected:
    virtual bool CanBeRewound() const = 0;
    virtual bool IsOut() const = 0;          // on the lanes, and not in the pool
    virtual void Read(Facts& now) const = 0; // while it is out
    virtual void Hold() = 0;
    virtual void Show(const Facts& then) = 0;   // only what is seen of them
    virtual void Resume(const Facts& then) = 0; // all of them

private:
    void RecordFacts(float time) {
        static const Facts inPool{};
        wasOut = IsOut();
        if (wasOut) Read(present);
        facts.Track(time, wasOut ? present : inPool, this->BufferLengthSeconds());
    }

    ValueChangeTracker<Facts> facts;
    Facts present; // kept, so that its lists keep their room
    bool wasOut = false;
    bool isRewinding = false;
};

} // namespace Lotmark
