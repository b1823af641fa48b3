#pragma once

#include "framework/missions/Identified.h"
#include "framework/missions/MissionData.h"
#include "framework/missions/Presentations.h"
#include "framework/missions/Records.h"

namespace Nembrio::Missions {

class IMission;

// Something that must hold before a mission can start. Derive from Requirement<T>: answer IsMet, listen to
// the game between TrackingStarts and TrackingStops, and call Update when something has changed.
class RequirementBase : public Identified {
    DESCRIBED(RequirementBase)

public:
    using Record = RequirementData;
    static constexpr const char* RecordKind = "requirement";
    using Identified::Identified;

    bool meetsPermanently = false; // once met it stays so
    bool canFailMission = false;   // when it ceases to be met during a run
    engine::Ref<IRequirementPresentation> presentation;

    virtual RequirementData& GetData() const = 0;
    virtual void SetData(engine::Ref<RequirementData> record) = 0; // none gives a new one

    virtual bool IsMet() const = 0;
    bool CurrentMetStatus(); // with `meetsPermanently` applied
    virtual float Progress() const { return IsMet() ? 1 : 0; }
    virtual std::string ProgressText() const;

    void Update();
    virtual void Reset();
    virtual void ConsumeResources() {} // its mission has started

    // These answer whether anything changed.
    bool StartTracking();
    bool StopTracking();
    bool IsTracking() const { return isTracking; }

    template <class T>
    engine::Ref<T> GetPresentation() const {
        return engine::As<T>(presentation);
    }

    engine::Event<RequirementBase&> StatusUpdated;   // it became met, or ceased to be
    engine::Event<RequirementBase&> ProgressUpdated; // at each Update

protected:
    virtual void TrackingStarts() {}
    virtual void TrackingStops() {}

    engine::Handle<IMission> parentMission; // once its component is initialised

private:
    friend class RequirementsComponent;

    bool isTracking = false;
    bool lastMetStatus = false;
};

template <class T>
using Requirement = WithRecord<RequirementBase, T>;

} // namespace Nembrio::Missions
