/*
 * Samples a walker's pose, target and stopped flag while his object is active, and in a rewind
 * lays the sampled poses back on his transform. StartRewind fills `shown`, SetObjectState replaces
 * it with each moment it displays, and StopRewind empties it and gives its target back to the
 * agent. While `shown` is empty no rewind holds him, and SetObjectState leaves him alone.
 */
#include "game/rewind/traffic/NavMeshAgentStateRecorder.h"

#include "engine/animation/Animator.h"
#include "engine/navigation/NavigationAgent.h"
#include "engine/scene/Scene.h"
#include "engine/scene/Transform.h"
#include "game/flow/states/GameplaySettings.h"
#include "game/world/pedestrians/agents/BaseNavMeshAgent.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(NavMeshAgentStateRecorder) {
    c.Base<IntervalRecorder>();
}

void NavMeshAgentStateRecorder::OnCreated() {
    person = Get<BaseNavMeshAgent>();
}

void NavMeshAgentStateRecorder::OnDisabled() {
    Reset();
    // Emptying `shown` here also makes a later StopRewind return early, so someone disabled in
    // mid-rewind is not sent off to a target.
    if (std::exchange(shown, std::nullopt)) Freeze(false);
}

void NavMeshAgentStateRecorder::RecordFrame(float time) {
    if (IsActive()) IntervalFrameRecorder::RecordFrame(time);
}

void NavMeshAgentStateRecorder::SetRecordValue(NavMeshAgentStateRecord& record) {
    record.body = BodyRecord::Of(Transform(), nullptr);
    record.target = person->Target();
    record.isStopped = person->IsStopped();
}

void NavMeshAgentStateRecorder::StartRewind(float time) {
    if (!IsActive() || GameplaySettings::IsInServerRoom()) return;
    IntervalFrameRecorder::StartRewind(time);
    shown = Records().Newest();
    person->SetCarried(true);
    Freeze(true);
}

void NavMeshAgentStateRecorder::Freeze(bool isFrozen) {
    if (Handle<Animator> animator = GetBelow<Animator>(true)) animator->SetEnabled(!isFrozen);
}

void NavMeshAgentStateRecorder::SetObjectState(const Sampled<NavMeshAgentStateRecord>& moment) {
    if (!shown) return;
    const auto& [record, next, progress, seconds] = moment;
    // Target and stopped flag cannot be blended, so they come whole from `record`; only the pose
    // moves on towards `next`.
    shown = record;
    record.body.Towards(next.body, progress, seconds).Place(Transform(), nullptr);
}

void NavMeshAgentStateRecorder::StopRewind(float time) {
    IntervalFrameRecorder::StopRewind(time);
    std::optional<NavMeshAgentStateRecord> then = std::exchange(shown, std::nullopt);
    if (!then) return;
    Freeze(false);
    person->SetCarried(false);
    person->Stop();
    // Someone who stood still at that moment is given WaitTime() again, while someone who was
    // walking gets 0.
    person->SetNewTarget(then->isStopped ? person->WaitTime() : 0, then->target);
}

} // namespace Lotmark
