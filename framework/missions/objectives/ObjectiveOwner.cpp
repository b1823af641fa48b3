/*
 * Connects an owner to its objectives in two layers. Track adds the listeners for failing,
 * starting and stopping, which stay until Untrack. Starting and stopping then add and remove those
 * for status and progress, so an objective that stops and starts again is heard without another
 * Track.
 */
#include "framework/missions/objectives/ObjectiveOwner.h"

namespace Nembrio::Missions {

using namespace engine;

void ObjectiveOwner::Track(ObjectiveBase& objective) {
    objective.Failed.Add(this, &ObjectiveOwner::OnSubobjectiveFailed);
    objective.StartedTracking.Add(this, &ObjectiveOwner::OnSubobjectiveStartedTracking);
    objective.StoppedTracking.Add(this, &ObjectiveOwner::OnSubobjectiveStoppedTracking);
    // StartTracking would answer false and raise nothing here, so the second layer is added by
    // hand.
    if (objective.IsTracking()) return OnSubobjectiveStartedTracking(objective); // somebody else was first
    objective.StartTracking();
}

void ObjectiveOwner::Untrack(ObjectiveBase& objective) {
    // Stops while the listeners are still there, because StoppedTracking is what removes those for
    // status and progress.
    objective.StopTracking();
    objective.Failed.Remove(this, &ObjectiveOwner::OnSubobjectiveFailed);
    objective.StartedTracking.Remove(this, &ObjectiveOwner::OnSubobjectiveStartedTracking);
    objective.StoppedTracking.Remove(this, &ObjectiveOwner::OnSubobjectiveStoppedTracking);
}

void ObjectiveOwner::OnSubobjectiveStartedTracking(ObjectiveBase& objective) {
    objective.StatusUpdated.Add(this, &ObjectiveOwner::SubobjectiveStatusChanged);
    objective.ProgressUpdated.Add(this, &ObjectiveOwner::SubobjectiveProgressChanged);
}

void ObjectiveOwner::OnSubobjectiveStoppedTracking(ObjectiveBase& objective) {
    objective.StatusUpdated.Remove(this, &ObjectiveOwner::SubobjectiveStatusChanged);
    objective.ProgressUpdated.Remove(this, &ObjectiveOwner::SubobjectiveProgressChanged);
}

} // namespace Nembrio::Missions
