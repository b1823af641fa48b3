#pragma once

#include "framework/core/config/ConfigNode.h"

namespace Lotmark {

// How far a rewind reaches and how it begins. All times are seconds.
class GameRecorderConfig final : public Nembrio::Config::ConfigNode {
    DESCRIBED(GameRecorderConfig)

public:
    static constexpr const char* configKey = "GameRecorderConfig";
    std::string Key() const override { return configKey; }

    bool enableTimeRewind = true;
    std::vector<float> bufferLength = {30};    // of history; a second value serves slow machines
    float forcedTimeRewind = 1;                // that each rewind goes back by itself
    float forcedTimeRewindStart = 0.5f;        // the earliest time of a level that can be reached
    float forceRewindAnimationDuration = 0.5f; // of real time, for going back by itself
};

} // namespace Lotmark
