#pragma once

#include "framework/missions/requirements/RequirementBase.h"

namespace Lotmark {

// Parts of -1 stand for any value.
struct Date {
    int year = -1, month = -1, day = -1;
    std::string ToString() const; // 2021.03.07
};
struct TimeOfDay {
    int hour = -1, minute = -1, second = -1;
    std::string ToString() const; // 09:00:00
};

enum class EnableType { Before, After }; // the moment itself counts as before

// The mission is there before or after a day of the local calendar.
class DataRequirement : public Nembrio::Missions::Requirement<Nembrio::Missions::RequirementData> {
    DESCRIBED(DataRequirement)

public:
    EnableType missionEnabled = EnableType::Before;
    Date date;

    bool IsMet() const override;
    std::string ProgressText() const override;
};

// The mission is there before or after a local time of each day.
class DataTimeRequirement : public Nembrio::Missions::Requirement<Nembrio::Missions::RequirementData> {
    DESCRIBED(DataTimeRequirement)

public:
    EnableType missionEnabled = EnableType::Before;
    TimeOfDay date;

    bool IsMet() const override;
    std::string ProgressText() const override;
};

} // namespace Lotmark
