#pragma once

#include "framework/core/config/ConfigNode.h"
#include "framework/missions/achievements/Achievement.h"

namespace Nembrio::Missions::Achievements {

// A node of the configuration that holds achievements. It is found by its type tag, whatever its key.
class AchievementsBaseConfig : public Config::ConfigNode {
    DESCRIBED(AchievementsBaseConfig)

public:
    virtual std::vector<engine::Ref<Achievement>> Achievements() const = 0;
    bool IsValid() const override;
};

// The framework's own list of achievements.
class AchievementsConfig : public AchievementsBaseConfig {
    DESCRIBED(AchievementsConfig)

public:
    std::vector<engine::Ref<Achievement>> achievements;

    std::string Key() const override { return "Achievements"; }
    std::vector<engine::Ref<Achievement>> Achievements() const override { return achievements; }
};

} // namespace Nembrio::Missions::Achievements
