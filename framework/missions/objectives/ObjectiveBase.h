#pragma once

#include "framework/missions/Identified.h"
#include "framework/missions/MissionData.h"
#include "framework/missions/Presentations.h"
#include "framework/missions/Records.h"

namespace Nembrio::Missions {

// One thing that a mission asks of the player. Derive from Objective<T>: answer IsCompleted, listen to the
// game between TrackingStarts and TrackingStops, and call Update or Fail when something has happened.
class ObjectiveBase : public Identified {
    DESCRIBED(ObjectiveBase)

public:
    using Record = ObjectiveData;
    static constexpr const char* RecordKind = "objective";
    using Identified::Identified;

    bool saveProgress = false;
    bool completesPermanently = false; // once completed it stays so and stops tracking
    engine::Ref<IObjectivePresentation> presentation;

    virtual ObjectiveData& GetData() const = 0;
    virtual void SetData(engine::Ref<ObjectiveData> record) = 0; // none gives a new one

    virtual bool IsCompleted() const = 0;
    bool GetCurrentCompletedStatus(); // with `completesPermanently` applied
    bool HasFailed() const { return GetData().hasFailed; }
    virtual float Progress() const { return IsCompleted() ? 1 : 0; }
    virtual std::string ProgressText() const;

    void Update();
    void Fail();
    virtual void Reset();

    // These answer whether anything changed.
    virtual bool StartTracking();
    virtual bool StopTracking();
    bool IsTracking() const { return isTracking; }

    template <class T>
    engine::Ref<T> GetPresentation() const {
        return engine::As<T>(presentation);
    }

    engine::Event<ObjectiveBase&> StatusUpdated;   // it became completed, or ceased to be
    engine::Event<ObjectiveBase&> ProgressUpdated; // at each Update
    engine::Event<ObjectiveBase&> Failed;
    engine::Event<ObjectiveBase&> StartedTracking;
    engine::Event<ObjectiveBase&> StoppedTracking;

protected:
    virtual void TrackingStarts() {}
    virtual void TrackingStops() {}

private:
    bool isTracking = false;
    bool lastCompletedStatus = false;
};

template <class T>
using Objective = WithRecord<ObjectiveBase, T>;

} // namespace Nembrio::Missions
