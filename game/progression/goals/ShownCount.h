#pragma once

#include <string>

namespace Lotmark {

// A count towards a goal as the player reads it: kilometres turn into miles if he drives by those.
struct ShownCount {
    float done = 0;
    float all = 0;
    std::string unit = {}; // in his language; empty for what is no distance

    static ShownCount Of(float done, float all, bool isDistance);
    static ShownCount CalculateMiles(float kmDone, float kmAll); // the goal comes in half miles

    float Share() const { return done < all ? done / all : 1; }
};

} // namespace Lotmark
