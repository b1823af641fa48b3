/*
 * Decides on which side of a configured moment the local clock stands and compares that with
 * missionEnabled. Both requirements hand SideOf three parts, largest first: year, month and day,
 * or hour, minute and second. The progress texts come from the same settings, through ToString and
 * ActiveText.
 */
#include "game/missions/requirements/CalendarRequirements.h"

#include "engine/base/Clock.h"
#include "engine/base/DateTime.h"
#include "engine/base/Format.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(Date) {
    c.FIELD(year).FIELD(month).FIELD(day);
}
DESCRIBE(TimeOfDay) {
    c.FIELD(hour).FIELD(minute).FIELD(second);
}
DESCRIBE(EnableType) {
    c.VALUE(Before).VALUE(After);
}
DESCRIBE(DataRequirement) {
    c.Base<Nembrio::Missions::RequirementBase>().FIELD(missionEnabled).FIELD(date);
}
DESCRIBE(DataTimeRequirement) {
    c.Base<Nembrio::Missions::RequirementBase>().FIELD(missionEnabled).FIELD(date);
}

namespace {

// The first part that is set and differs decides. For now 2024, 3, 9 and moment -1, 3, 7 the year
// is passed over, the months agree, and 9 > 7 gives After.
EnableType SideOf(const std::array<int, 3>& now, const std::array<int, 3>& moment) {
    for (std::size_t i = 0; i < now.size(); ++i) {
        if (moment[i] != -1 && now[i] != moment[i])
            return now[i] > moment[i] ? EnableType::After : EnableType::Before;
    }
    // No set part differs, as also happens when all are -1.
    return EnableType::Before;
}

std::string ActiveText(EnableType side, const std::string& moment) {
    return Format("Active {0} {1}", side == EnableType::After ? "After" : "Before", moment);
}

} // namespace

std::string Date::ToString() const {
    return (year < 0 ? "" : Format("{0}.", year)) + (month < 0 ? "" : Format("{0:00}", month)) +
           (day < 0 ? "" : Format(".{0:00}", day));
}

std::string TimeOfDay::ToString() const {
    // Parts of -1 are shown as 00.
    return Format("{0:00}:{1:00}:{2:00}", std::max(hour, 0), std::max(minute, 0), std::max(second, 0));
}

bool DataRequirement::IsMet() const {
    engine::DateTime now = Clock::LocalNow();
    return SideOf({now.Year(), now.Month(), now.Day()}, {date.year, date.month, date.day}) == missionEnabled;
}

std::string DataRequirement::ProgressText() const {
    return ActiveText(missionEnabled, date.ToString());
}

bool DataTimeRequirement::IsMet() const {
    engine::DateTime now = Clock::LocalNow();
    return SideOf({now.Hour(), now.Minute(), now.Second()}, {date.hour, date.minute, date.second}) ==
           missionEnabled;
}

std::string DataTimeRequirement::ProgressText() const {
    return ActiveText(missionEnabled, date.ToString());
}

} // namespace Lotmark
