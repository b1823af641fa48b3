/*
 * Keeps the tracking switch and the status of a mission or challenge and tells listeners when
 * either changes. The new value is stored before the events are raised, so handlers already see it
 * and a repeated call stays silent. The other methods word the log lines.
 */
#include "framework/missions/IMission.h"

#include "framework/core/logging/Log.h"

namespace Nembrio::Missions {

using namespace engine;

DESCRIBE(IMission) {
    c.Base<Identified>();
}

void IMission::StartTracking() {
    if (std::exchange(isTracking, true)) return;
    LogThat("has started tracking changes.");
    StartedTracking.Raise(*this);
    TrackingChanged.Raise(*this, true);
}

void IMission::StopTracking() {
    if (!std::exchange(isTracking, false)) return;
    LogThat("has stopped tracking changes.");
    StoppedTracking.Raise(*this);
    TrackingChanged.Raise(*this, false);
}

void IMission::SetStatus(MissionStatus status) {
    // From Started to Completed the old value differs and the event is raised; from Completed to
    // Completed nothing is.
    if (std::exchange(GetData().status, status) != status) StatusChanged.Raise(*this, status);
}

void IMission::TrackToComplete() {
    if (isTracking) return;
    // Unlike WarnOfUntrackedStart, this makes good what the caller left out and then warns about
    // it.
    StartTracking();
    Log::WarningFormat("{0} \"{1}\" is trying to complete, but it's not tracking game changes. Call "
                       "\"StartTracking\" mission method before completing it.",
                       Noun(), Identifier());
}

void IMission::WarnOfUntrackedStart() const {
    // The string_view makes this compare letters; two plain char pointers would be compared by
    // address.
    const char* owner = Noun() == std::string_view("Mission") ? "mission" : "challenge";
    Log::WarningFormat("{0} \"{1}\" is trying to start, but it's not tracking game changes. Call "
                       "\"StartTracking\" {2} method before starting it.",
                       Noun(), Identifier(), owner);
}

void IMission::LogStart() const {
    // A handler may have ended the mission inside its own start, so the status found now picks the
    // wording.
    if (!IsFailed()) return LogThat(IsCompleted() ? "has been completed after start.." : "has been started.");
    Log::WarningFormat(
        "{0} \"{1}\" has failed after start - it should not even start. Consider adding proper requirements.",
        Noun(), Identifier());
}

void IMission::LogThat(const char* what) const {
    Log::InfoFormat("{0} \"{1}\" {2}", Noun(), Identifier(), what);
}

} // namespace Nembrio::Missions
