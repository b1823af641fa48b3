/*
 * Describes the tips and their settings to the reflection, and compares the levels a tip is for
 * with a given level.
 */
#include "game/flow/levels/HintsConfigNode.h"

namespace Lotmark {

DESCRIBE(HintCategory) {
    c.FIELD(levelGroup).FIELD(levelName);
}
DESCRIBE(HintCondition) {
    c.VALUE(None).VALUE(RightHandTraffic).VALUE(GearStick).VALUE(NoGearStick);
}
DESCRIBE(Hint) {
    c.FIELD(hintLocaleKey).FIELD(hintCategory).FIELD(condition).FIELD(isForFriends);
}
DESCRIBE(HintsConfigNode) {
    c.Base<Nembrio::Config::ConfigNode>();
    c.FIELD(changeTimeInSeconds).FIELD(warningDisplayTime).FIELD(warningKey).FIELD(hints);
}

bool HintCategory::IsMatching(const HintCategory& other) const {
    // An empty text on either side fits. A tip with a group and no name thus fits each level of
    // that group.
    auto fit = [](const std::string& a, const std::string& b) { return a.empty() || b.empty() || a == b; };
    return fit(levelGroup, other.levelGroup) && fit(levelName, other.levelName);
}

} // namespace Lotmark
