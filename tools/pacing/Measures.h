#pragma once

#include "tools/pacing/Economy.h"

namespace pacing {

// How one sort of player drives, against the test player. Their times are so many times as long as his.
struct DrivingSkill {
    std::string name;
    double pace = 1;      // in missions, where the test player hurries
    double jobPace = 1;   // in quick jobs and missions where he keeps the rules
    double spread = 0.1;  // of his times, as a share
    double mishaps = 0.1; // share of runs that come to nothing
    int replays = 0;      // more tries at a medal that he missed
    double points = 0.5;  // share of medals that he gets where points count
};

// How one sort of player spends his time.
struct Habit {
    std::string name;
    std::vector<int> minutes; // of play on each day
};

// What was measured in the running game, and the people who are imagined to play it.
struct Measures {
    static Measures Read(const engine::Path& file);

    // Seconds that the test player takes. Both throw when that was never measured.
    double MissionSeconds(const std::string& scene) const;
    double JobSeconds(const std::string& kind) const;

    std::map<std::string, double> missions, jobs; // these seconds

    double wayToMission = 0, wayToJob = 0; // minutes of driving through the town
    double windows = 0;                    // minutes of offers, countdown and result around each run
    std::vector<DrivingSkill> skills;
    std::vector<Habit> habits;
};

} // namespace pacing
