/*
 * Carries the common course of an objective: Update and Fail become events, and tracking is
 * switched on and off. IsCompleted gives the raw answer, over which GetCurrentCompletedStatus lays
 * the permanent mark. Listeners may end the mission in the middle of a call, so state is written
 * before events are raised.
 */
#include "framework/missions/objectives/ObjectiveBase.h"

#include "engine/base/Number.h"

namespace Nembrio::Missions {

using namespace engine;

DESCRIBE(ObjectiveBase) {
    c.Base<Identified>().FIELD(saveProgress).FIELD(completesPermanently).FIELD(presentation);
}

bool ObjectiveBase::GetCurrentCompletedStatus() {
    if (GetData().completedPermanently) return true;
    bool isCompleted = IsCompleted();
    if (isCompleted && completesPermanently) GetData().completedPermanently = true;
    return isCompleted;
}

std::string ObjectiveBase::ProgressText() const {
    return engine::ToText(Progress());
}

void ObjectiveBase::Update() {
    Ref<ObjectiveBase> alive(this); // its mission may end here, and be let go
    ProgressUpdated.Raise(*this);
    bool isCompleted = GetCurrentCompletedStatus();
    // The new status is stored before the event, so a listener that calls Update again does not
    // announce the same change twice.
    if (std::exchange(lastCompletedStatus, isCompleted) != isCompleted) StatusUpdated.Raise(*this);
    // Stops last, since an owner drops its status listener when tracking stops and would miss the
    // completion.
    if (GetData().completedPermanently && completesPermanently) StopTracking();
}

void ObjectiveBase::Fail() {
    Ref<ObjectiveBase> alive(this);
    GetData().hasFailed = true;
    Failed.Raise(*this);
}

void ObjectiveBase::Reset() {
    GetData().Reset();
    Update();
}

bool ObjectiveBase::StartTracking() {
    // A permanently completed objective does not start again until that mark is gone from its
    // record.
    if (isTracking || GetData().completedPermanently) return false;
    isTracking = true;
    TrackingStarts();
    if (isTracking) StartedTracking.Raise(*this); // it may have failed its mission already
    return true;
}

bool ObjectiveBase::StopTracking() {
    // The flag is cleared first, so a nested call answers false and TrackingStops runs once.
    if (!std::exchange(isTracking, false)) return false;
    TrackingStops();
    StoppedTracking.Raise(*this);
    return true;
}

} // namespace Nembrio::Missions
