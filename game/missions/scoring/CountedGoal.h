#pragma once

#include <functional>
#include <string>

namespace Lotmark {

// What the loaded mission counts: points, hits, treasures or metres.
struct CountedGoal {
    std::string caption;          // the key of a text with a place for both numbers
    std::function<int()> reached; // none in a mission that counts nothing
    int required = 0;

    static CountedGoal OfLoadedMission();
    std::string Numbers() const; // "2 / 5"
};

} // namespace Lotmark
