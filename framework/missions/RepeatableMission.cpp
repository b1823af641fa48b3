/*
 * Moves a mission or challenge through its attempts and counts how they end. Start, Complete, Fail
 * and Reopen each check whether the step is allowed, write status and count into the record, and
 * then call Announce, so handlers of the event find the new state in place. What may complete, and
 * in which order event and log line come, is left to the derived class.
 */
#include "framework/missions/RepeatableMission.h"

#include "framework/core/logging/Log.h"

namespace Nembrio::Missions {

using namespace engine;

DESCRIBE(RepeatableMission) {
    c.Base<IMission>().FIELD(allowRepeating).FIELD(allowRetrying);
}

bool RepeatableMission::CanBeStarted() {
    if (IsCompleted() && !allowRepeating) {
        Log::ErrorFormat("Mission \"{0}\" doesn't allow repeating and has already been completed",
                         Identifier());
        return false;
    }
    if (IsFailed() && !allowRetrying) {
        Log::ErrorFormat("Mission \"{0}\" doesn't allow retrying and has already been failed", Identifier());
        return false;
    }
    // A mission that already runs is refused without a log line, unlike the two cases above.
    return !IsStarted();
}

bool RepeatableMission::Start() {
    Ref<IMission> alive(this); // a handler may let go of a mission that was made in code
    if (!IsTracking()) {
        StartTracking();
        WarnOfUntrackedStart();
    }
    if (!CanBeStarted()) return false;
    Reset();
    // Set after Reset, so that Started stands whatever Reset leaves behind.
    SetStatus(MissionStatus::Started);
    Announce(Started, [this] { LogStart(); });
    return true;
}

void RepeatableMission::Reopen() {
    if (!IsFailed()) return;
    Ref<IMission> alive(this);
    // Takes back what Fail counted: a loss that raised the count from 2 to 3 brings it to 2 again.
    // CanBeStarted isn't asked, so this works even where retrying isn't allowed.
    --GetData().failsCount;
    Reset();
    SetStatus(MissionStatus::Started);
    Announce(Started, [this] { LogThat("goes on."); });
}

bool RepeatableMission::Complete() {
    Ref<IMission> alive(this);
    TrackToComplete();
    if (!CanBeCompleted()) return false;
    // Counted before the status changes, so WasCompleted is already true for whoever reacts to the
    // new status.
    ++GetData().completionCount;
    SetStatus(MissionStatus::Completed);
    Announce(Completed, [this] { LogThat("has been completed."); });
    return true;
}

bool RepeatableMission::Fail() {
    // A second Fail in a row stops here, so one loss is counted once.
    if (!IsStarted()) return false;
    Ref<IMission> alive(this);
    SetStatus(MissionStatus::Failed);
    ++GetData().failsCount;
    Announce(Failed, [this] { LogThat("has failed."); });
    return true;
}

} // namespace Nembrio::Missions
