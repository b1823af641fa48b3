#pragma once

#include "game/world/roads/LaneKinds.h"

#include <optional>

// What a careful driver does at a crossroad. A verdict is true for well done, or none when there is nothing
// to say.
namespace TrafficSystem::GPS::CrossroadRules {

struct Blinkers {
    bool left = false;
    bool right = false;

    bool operator==(const Blinkers&) const = default;
};

enum class BlinkersStatus { NoVerdict = -1, Right = 0, Missing = 1, Wrong = 2 };

// The arms by which a car came and went.
struct Passage {
    CrossroadSide enterSide;
    CrossroadSide exitSide;  // by where it is
    CrossroadSide exitSide2; // by where it points
    bool isDriveway = false; // so short that a car leaves it early in its turn
};

struct BlinkersVerdict {
    std::optional<bool> isRight;
    bool cancels = false; // the turn is over, and so are the blinkers
};

// Turning right on red is allowed.
std::optional<bool> JudgeLight(const Passage& passage, bool enteredOnRed);

BlinkersStatus GetBlinkersStatus(CrossroadSide enterSide, CrossroadSide exitSide, Blinkers blinkers);
// A fault counts if both exits say so.
BlinkersStatus DoubleCheckBlinkers(const Passage& passage, Blinkers blinkers);
// `turnedRight` is the sine of the angle between the headings at entry and exit.
BlinkersVerdict JudgeBlinkers(Passage passage, float turnedRight, Blinkers atEntry, Blinkers atExit);

} // namespace TrafficSystem::GPS::CrossroadRules
