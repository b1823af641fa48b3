/*
 * Turns the answer of IsMet into events and a lasting mark. Update raises ProgressUpdated each
 * time, and StatusUpdated only when the status differs from the last one. Reset clears the record
 * and then goes through Update, so listeners hear of the result.
 */
#include "framework/missions/requirements/RequirementBase.h"

#include "engine/base/Number.h"
#include "framework/missions/IMission.h"

namespace Nembrio::Missions {

using namespace engine;

DESCRIBE(RequirementBase) {
    c.Base<Identified>().FIELD(meetsPermanently).FIELD(canFailMission).FIELD(presentation);
}

bool RequirementBase::CurrentMetStatus() {
    if (GetData().metPermanently) return true;
    bool isMet = IsMet();
    if (isMet && meetsPermanently) GetData().metPermanently = true;
    return isMet;
}

std::string RequirementBase::ProgressText() const {
    return engine::ToText(Progress());
}

void RequirementBase::Update() {
    // Handlers may drop the last reference to this requirement, so it holds itself until the end.
    Ref<RequirementBase> alive(this);
    ProgressUpdated.Raise(*this);
    bool isMet = CurrentMetStatus();
    // The new status is stored before the event, so an Update made by a handler compares against
    // it.
    if (std::exchange(lastMetStatus, isMet) == isMet) return;
    StatusUpdated.Raise(*this);
    if (isMet && meetsPermanently) StopTracking();
}

void RequirementBase::Reset() {
    GetData().Reset();
    Update();
}

bool RequirementBase::StartTracking() {
    if (isTracking || GetData().metPermanently) return false;
    isTracking = true;
    TrackingStarts();
    if (isTracking) lastMetStatus = IsMet(); // so that losing it is a change even as the first one
    return true;
}

bool RequirementBase::StopTracking() {
    if (!std::exchange(isTracking, false)) return false;
    TrackingStops();
    return true;
}

} // namespace Nembrio::Missions
