#pragma once

#include "tests/support/player/Driver.h"

namespace Lotmark {

struct CareerMission {
    std::string id;
    std::string car; // the first that the career gives him and that fits
};
const std::vector<CareerMission>& Career();      // in its order
const std::vector<CareerMission>& AllMissions(); // these, and then those beside the career

enum class Pace {
    Good,    // as fast as he can, and by the rules where these decide the medal
    Careful, // slower, and by the rules unless it is a race
    Rushing, // as fast as he can, whatever the rules say
};

// Wins the loaded mission from its green light, and returns as it ends. Throws a PlayerFailure when it is
// lost.
void Win(Player& player, Driver& driver, Pace pace = Pace::Good);

} // namespace Lotmark
