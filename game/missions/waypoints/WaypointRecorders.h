#pragma once

#include "game/rewind/recorders/ValueChangeTracker.h"
#include "game/rewind/recorders/VisitRecorders.h"

namespace GameFinishMonitor::Waypoints {
class WaypointElement;
}

namespace Lotmark {

// Lets a rewind take back the visit of the waypoint on its object, and tells the route of it.
class WaypointStateRecorder : public VisitStateRecorder {
    DESCRIBED(WaypointStateRecorder)

public:
    void OnCreated() override;

protected:
    bool IsVisited() const override;
    void SetVisited(bool isVisited) override;

    engine::Handle<GameFinishMonitor::Waypoints::WaypointElement> waypoint;
};

// For a checkpoint it also restores whether that was switched on.
class CheckpointStateRecorder final : public WaypointStateRecorder {
    DESCRIBED(CheckpointStateRecorder)

public:
    void Reset() override;
    void RecordFrame(float time) override;
    void SetFrame(float time) override;
    void StopRewind(float time) override;

private:
    ValueChangeTracker<bool> scriptEnabledChanges;
};

} // namespace Lotmark
