#pragma once

#include "framework/core/config/ConfigNode.h"
#include "game/progression/tutorials/Tutorial.h"

namespace Tutorials {

// All tutorials of the game.
class TutorialsConfigNode final : public Nembrio::Config::ConfigNode {
    DESCRIBED(TutorialsConfigNode)

public:
    static constexpr std::string_view configKey = "TutorialsConfigKey";
    std::string Key() const override { return std::string(configKey); }

    std::vector<engine::Ref<Tutorial>> tutorials;
};

// Those that a new player goes through, and the missions that they have him drive.
class TutorialsOrderConfigNode final : public Nembrio::Config::ConfigNode {
    DESCRIBED(TutorialsOrderConfigNode)

public:
    static constexpr std::string_view configKey = "TutorialsOrderConfigKey";
    std::string Key() const override { return std::string(configKey); }

    std::vector<std::string> tutorialsOrder;
    std::vector<std::string> tutorialMissions;
    int goldOfSkippers = 0; // for the first rewinds, since the lessons pay them nothing
};

} // namespace Tutorials
