#pragma once

#include "game/rewind/recorders/ObjectStateRecorder.h"

namespace TrafficSystem {
class TrafficGroupTrigger;
}

namespace Lotmark {

// Notes when something was first visited, and takes the visit back in a rewind to before then.
class VisitStateRecorder : public ObjectStateRecorder {
    DESCRIBED(VisitStateRecorder)

public:
    void InitObject(float bufferLengthSeconds) override;
    void Reset() override;
    void RecordFrame(float time) override;
    void StartRewind(float time) override { RecordFrame(time); }
    void SetFrame(float time) override;
    void StopRewind(float time) override { RecordFrame(time); }

protected:
    virtual bool IsVisited() const = 0;
    virtual void SetVisited(bool isVisited) = 0;

private:
    std::optional<float> visitTime;
};

// For the trigger on its object.
class TrafficGroupTriggerStateRecorder final : public VisitStateRecorder {
    DESCRIBED(TrafficGroupTriggerStateRecorder)

public:
    void OnCreated() override;

private:
    bool IsVisited() const override;
    void SetVisited(bool isVisited) override;

    engine::Handle<TrafficSystem::TrafficGroupTrigger> trigger;
};

} // namespace Lotmark
