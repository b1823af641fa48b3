#pragma once

#include "engine/base/Event.h"
#include "framework/missions/Identified.h"
#include "framework/missions/MissionData.h"

namespace Nembrio::Missions {

// What missions, challenges and the tiers of achievements are to their components: something with a saved
// status that starts, completes and fails. Handlers run inside the call and may end it before the call
// returns.
class IMission : public Identified {
    DESCRIBED(IMission)

public:
    using Identified::Identified;

    virtual void Initialize() = 0; // loads its record
    virtual void Deinitialize() = 0;
    bool IsInitialized() const { return isInitialized; }
    virtual std::string GetPropertyKey() const = 0;
    virtual StatusData& GetData() const = 0;

    MissionStatus Status() const { return GetData().status; }
    bool IsStarted() const { return Status() == MissionStatus::Started; }
    bool IsCompleted() const { return Status() == MissionStatus::Completed; }
    bool IsFailed() const { return Status() == MissionStatus::Failed; }
    virtual bool WasCompleted() const = 0;

    // While it tracks, its components follow what happens in the game. That is not saved.
    virtual void StartTracking();
    void StopTracking();
    bool IsTracking() const { return isTracking; }

    virtual bool CanBeStarted() = 0;
    virtual bool CanBeCompleted() = 0;
    // These answer whether it happened.
    virtual bool Start() = 0;
    virtual bool Complete() = 0;
    virtual bool Fail() = 0;
    void Reset() { Resets.Raise(*this); }

    engine::Event<IMission&, bool> TrackingChanged;
    engine::Event<IMission&> StartedTracking;
    engine::Event<IMission&> StoppedTracking;
    engine::Event<IMission&, MissionStatus> StatusChanged; // before the three below
    engine::Event<IMission&> Started;
    engine::Event<IMission&> Completed;
    engine::Event<IMission&> Failed;
    engine::Event<IMission&> Resets; // before each start

protected:
    virtual const char* Noun() const = 0; // for the log: "Mission"
    void SetStatus(MissionStatus status);
    void TrackToComplete();
    void WarnOfUntrackedStart() const;
    void LogStart() const;
    void LogThat(const char* what) const;

    bool isInitialized = false;

private:
    bool isTracking = false;
};

} // namespace Nembrio::Missions
