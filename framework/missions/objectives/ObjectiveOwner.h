#pragma once

#include "framework/missions/objectives/ObjectiveBase.h"

namespace Nembrio::Missions {

// For those who hold objectives: tracks them, and hears of their status and progress only while they track.
class ObjectiveOwner {
public:
    virtual ~ObjectiveOwner() = default;

protected:
    void Track(ObjectiveBase& objective);
    void Untrack(ObjectiveBase& objective);

    virtual void SubobjectiveStatusChanged(ObjectiveBase& objective) = 0;
    virtual void SubobjectiveProgressChanged(ObjectiveBase& objective) = 0;
    virtual void OnSubobjectiveFailed(ObjectiveBase& objective) = 0;
    virtual void OnSubobjectiveStartedTracking(ObjectiveBase& objective);
    virtual void OnSubobjectiveStoppedTracking(ObjectiveBase& objective);
};

} // namespace Nembrio::Missions
