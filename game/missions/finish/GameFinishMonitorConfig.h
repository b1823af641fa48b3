#pragma once

#include "game/ui/windows/ResourcePathConfig.h"

namespace GameFinishMonitor::Config {

// A component that every element of a group gets.
struct Subcondition {
    std::string controller; // its described name
};

// Says what the elements of one exact class answer to. Classes stand by their described names.
struct ConditionGroup {
    std::string element;
    std::string controller;
    int priority = 0;                        // for the reader; the controller's class decides
    std::vector<Subcondition> subconditions; // asked in this order

    std::string ToString() const { return "[" + element + ":" + controller + "]"; }
};

// The settings of the things that end a mission.
class GameFinishMonitorConfig final : public Lotmark::ResourcePathConfig {
    DESCRIBED(GameFinishMonitorConfig)

public:
    static constexpr const char* configKey = "gameFinishMonitor";
    static engine::Ref<GameFinishMonitorConfig> Current();

    std::string Key() const override { return configKey; }

    std::string playerLayer; // of the colliders that count as the player's car
    float maxAngle = 15;     // degrees by which a slim visual turns
    std::vector<ConditionGroup> groups;
};

} // namespace GameFinishMonitor::Config
