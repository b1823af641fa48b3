/*
 * Keeps a visit as the one time at which it was first seen, not as a row of samples. A rewind sets
 * the flag by comparing the shown time with it; the derived recorder reads and writes that flag on
 * its trigger.
 */
#include "game/rewind/recorders/VisitRecorders.h"

#include "engine/scene/Scene.h"
#include "game/world/roads/TrafficGroupTrigger.h"

namespace Lotmark {

DESCRIBE(VisitStateRecorder) {
    c.Base<ObjectStateRecorder>();
}

DESCRIBE(TrafficGroupTriggerStateRecorder) {
    c.Base<VisitStateRecorder>();
}

void VisitStateRecorder::InitObject(float bufferLengthSeconds) {
    ObjectStateRecorder::InitObject(bufferLengthSeconds);
    Reset();
}

// A visit from before the history can never be taken back.
void VisitStateRecorder::Reset() {
    visitTime.reset();
    // An earlier visit gets the time 0, which no shown moment comes before.
    RecordFrame(0);
}

void VisitStateRecorder::RecordFrame(float time) {
    if (!IsVisited())
        visitTime.reset();
    else if (!visitTime)
        visitTime = time;
}

void VisitStateRecorder::SetFrame(float time) {
    // Visited at 12 s, it is unvisited at 11.9 s and visited again at 12 s. The time itself is
    // kept until RecordFrame next finds the flag off.
    if (visitTime && IsVisited() != (time >= *visitTime)) SetVisited(time >= *visitTime);
}

void TrafficGroupTriggerStateRecorder::OnCreated() {
    trigger = Get<TrafficSystem::TrafficGroupTrigger>();
}

bool TrafficGroupTriggerStateRecorder::IsVisited() const {
    return trigger && trigger->wasVisited;
}

void TrafficGroupTriggerStateRecorder::SetVisited(bool isVisited) {
    if (trigger) trigger->wasVisited = isVisited;
}

} // namespace Lotmark
