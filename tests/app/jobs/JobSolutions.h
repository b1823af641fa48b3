#pragma once

#include "tests/support/player/Driver.h"

namespace Lotmark {

class GeneratedMission;

// How the test player drives the jobs of one kind.
struct JobKind {
    std::string name;
    std::string car = "hatch";
    std::size_t stride = 1; // he aims so many points ahead
    float stopAhead = 0;    // metres from a point to the middle of its frame; he waits there
    bool parks = false;     // exactly, at every point
};

inline const JobKind jobKinds[] = {{"job-route", "hatch", 3},
                                   {"job-any-order"},
                                   {"job-taxi", "taxi", 1, 6.8f},
                                   {"job-chase", "police", 1, 6},
                                   {"job-spots"},
                                   {"job-delivery", "hatch", 3},
                                   {"job-checkpoints", "hatch", 1, 0, true}};

// By the rules, from the green light to the job's end.
void DriveJob(Player& player, Driver& driver, const GeneratedMission& job);

} // namespace Lotmark
