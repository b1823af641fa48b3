#pragma once

#include "framework/missions/MissionData.h"
#include "framework/missions/Presentations.h"
#include "framework/missions/Records.h"

namespace Nembrio::Missions {

class IMission;
class MissionBase;

// Whether a mission is shown locked. When its requirements come to disagree with that it is ready to change,
// and whoever shows the mission unlocks or locks it.
class MissionPresentation : public engine::Described, public IMissionPresentation {
    DESCRIBED(MissionPresentation)

public:
    virtual void Initialize(MissionBase& mission);
    virtual void Deinitialize();
    void FollowRequirements(); // also those of components that came since
    std::string GetPropertyKey() const;
    MissionPresentationData& GetData() const { return *data; }

    bool IsUnlocked() const { return data->unlocked; }
    bool IsLocked() const { return !IsUnlocked(); }
    bool IsReadyToChange() const { return data->isReadyToChange; }
    void SetReadyToChange(bool isReady);
    // Refused unless it is ready to change.
    bool Unlock() { return Change(true); }
    bool Lock() { return Change(false); }

    engine::Event<> Locked;
    engine::Event<> Unlocked;
    engine::Event<> ReadyToChange;

protected:
    engine::Handle<MissionBase> parentMission;

private:
    bool Change(bool unlocks);
    void UpdateStatus(IMission&);

    engine::Ref<MissionPresentationData> data = engine::Make<MissionPresentationData>();
    SavedRecord<MissionPresentationData> saved;
    std::vector<engine::Subscription> following;
};

} // namespace Nembrio::Missions
