/*
 * Records a pedestrian of the lanes: pose, animation and invisibility time as samples, and crash,
 * speed, groups and points as facts. During a rewind Show sets what is visible of the facts and
 * SetObjectState lays pose and animation over it. Resume returns him to the pool if he was there
 * at the chosen moment, and otherwise restores the facts and lets the manager take him up again.
 */
#include "game/rewind/traffic/PedestrianStateRecorder.h"

#include "engine/scene/Scene.h"
#include "engine/scene/Transform.h"
#include "game/world/pedestrians/lanes/PedestrianBehaviour.h"
#include "game/world/pedestrians/lanes/PedestrianManager.h"
#include "game/world/roads/TrafficCrossing.h"

namespace Lotmark {

using namespace engine;
using namespace TrafficSystem;

DESCRIBE(PedestrianStateRecorder) {
    c.Base<IntervalRecorder>().Base<ITrafficEntityStateRecorder>();
}

void PedestrianStateRecorder::OnCreated() {
    person = GetBelow<PedestrianBehaviour>(true);
}

bool PedestrianStateRecorder::CanBeRewound() const {
    return person && person->manager && !BaseTrafficManager::IsInServerRoom();
}

bool PedestrianStateRecorder::IsOut() const {
    return person && person->Initialized;
}

void PedestrianStateRecorder::Read(PedestrianState& now) const {
    // Filled by position, so the order must match the members of PedestrianState. The leading true
    // is `initialized`: this runs only while he is out.
    now = {true,
           person->Crashed,
           person->Velocity,
           person->NextGroup,
           person->CurrentGroup,
           person->LastCrossing,
           person->CurrentPoint,
           person->NextPoint};
}

void PedestrianStateRecorder::SetRecordValue(PedestrianStateRecord& record) {
    record.body = BodyRecord::Of(person->Transform(), nullptr);
    record.animation = person->AnimationController()->State();
    record.invisibleStartTime = person->InvisibleStartTime;
}

void PedestrianStateRecorder::Hold() {
    // A rewind also starts for someone in the pool, who has nothing to halt but may still appear
    // at an earlier moment.
    if (IsOut()) person->OnStartTimeRewind();
}

void PedestrianStateRecorder::Show(const PedestrianState& then) {
    constexpr float walking = 0.8f;
    person->Object().SetActive(then.initialized);
    if (!then.initialized) return;
    // Show runs for each displayed moment, so the ragdoll is touched only when the crash flag
    // changes. Scrubbing back over the crash switches it once, not once per frame.
    if (std::exchange(person->Crashed, then.crashed) != then.crashed) person->SetRagdoll();
    // A speed of 1.2 shows him walking; 0.5, or exactly 0.8, shows him standing.
    person->AnimationController()->Set(ParameterId::Of("Move"), then.velocity > walking);
}

void PedestrianStateRecorder::SetObjectState(const Sampled<PedestrianStateRecord>& moment) {
    const auto& [record, next, progress, seconds] = moment;
    record.body.Towards(next.body, progress, seconds).Place(person->Transform(), nullptr);
    person->InvisibleStartTime = record.invisibleStartTime;
    // The base calls Show before it displays the pose, so `Crashed` already belongs to this
    // moment. No state is played on a crashed person, nor when the sample holds only the default
    // state id.
    if (!person->Crashed && record.animation.id != StateId())
        person->AnimationController()->Play(record.animation.id, 0, record.animation.normalizedTime);
}

void PedestrianStateRecorder::Resume(const PedestrianState& then) {
    if (!person->manager) return;
    if (!then.initialized) {
        // Someone already in the pool is left there and not disabled a second time.
        if (person->Initialized) person->manager->DisableEntity(*person);
        return;
    }
    // Also brings back `Crashed`, which the assignments below leave out.
    Show(then);
    person->Initialized = true;
    person->Velocity = then.velocity;
    person->NextGroup = then.nextGroup;
    person->CurrentGroup = then.currentGroup;
    person->LastCrossing = then.lastCrossing;
    person->CurrentPoint = then.currentPoint;
    person->NextPoint = then.nextPoint;
    // Comes after the assignments, so that the manager works with the restored groups and points.
    person->manager->UpdatePedestrianStatus(*person, true);
    person->InitAfterTimeRewind();
}

} // namespace Lotmark
