#pragma once

#include "framework/core/config/ConfigNode.h"

namespace Lotmark {

// The levels that a tip is for. An empty text stands for all.
struct HintCategory {
    std::string levelGroup;
    std::string levelName;

    bool IsMatching(const HintCategory& other) const;
    bool operator==(const HintCategory&) const = default;
};

// What must hold for the player, or the tip would tell him something wrong.
enum class HintCondition : std::int32_t { None = 0, RightHandTraffic = 1, GearStick = 2, NoGearStick = 3 };

// One tip.
struct Hint {
    std::string hintLocaleKey;
    HintCategory hintCategory;
    HintCondition condition = HintCondition::None;
    bool isForFriends = false; // shown only in a room, and there more often than others
};

// The tips of the loading window.
class HintsConfigNode final : public Nembrio::Config::ConfigNode {
    DESCRIBED(HintsConfigNode)

public:
    static constexpr const char* configKey = "lotmark_hints";
    std::string Key() const override { return configKey; }

    int changeTimeInSeconds = 12; // 0: one tip for each showing, and no warning
    int warningDisplayTime = 120; // seconds of loading after which the warning takes their place
    std::string warningKey;
    std::vector<Hint> hints;
};

} // namespace Lotmark
