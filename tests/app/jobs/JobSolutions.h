#pragma once

#include "tests/support/player/Driver.h"

namespace Lotmark {

class GeneratedMission;

// How the test player drives the jobs of one kind.
struct JobKind {
    std::string name;
    std::string car = "hatch";
    bool drivesOn = false; // through all points without a halt
    float stopAhead = 0;   // metres from a point to the middle of its frame; he waits there
    bool parks = false;    // exactly, at every point
};

inline const JobKind jobKinds[] = {{"job-route", "hatch", true},
                                   {"job-any-order", "hatch", true},
                                   {"job-taxi", "taxi", false, 6.8f},
                                   {"job-chase", "police", false, 6},
                                   {"job-spots"},
                                   {"job-delivery", "van", true},
                                   {"job-checkpoints", "saloon", false, 0, true}};

// By the rules, from the green light to the job's end.
void DriveJob(Player& player, Driver& driver, const GeneratedMission& job);

} // namespace Lotmark
