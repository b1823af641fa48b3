/*
 * Offers the achievements to the rest of the game through a module, and declares the service
 * behind it. Callers look an achievement up by its identifier, or listen to one event for the
 * tiers of the whole register. The register is filled in Initialize and emptied in Deinitialize,
 * so a lookup finds something only between the two.
 */
#pragma once

#include "framework/core/services/CoreService.h"
#include "framework/missions/achievements/AchievementsConfig.h"

namespace Nembrio::Missions::Achievements {

// All achievements of the configuration: `Core::GetService<AchievementsModule>()`.
class AchievementsModule : public virtual ICoreService {
public:
    using Register = engine::OrderedMap<std::string, engine::Ref<Achievement>>;

    virtual const Register& RegisteredAchievements() const = 0;
    // Logs an unknown one.
    virtual engine::Ref<Achievement> GetAchievement(std::string_view identifier) const = 0;
    // Goes through the virtual overload, so an unknown identifier is logged here too; the cast to
    // T comes after that.
    template <class T>
    engine::Ref<T> GetAchievement(std::string_view identifier) const {
        return engine::As<T>(GetAchievement(identifier));
    }

    engine::Event<Achievement&, AchievementTierBase&> AchievementTierCompleted;
};

// Registers and starts the achievements of every node that holds some.
class AchievementsService : public CoreService, public AchievementsModule {
    DESCRIBED(AchievementsService)

public:
    static std::vector<engine::Ref<AchievementsBaseConfig>> FindAchievementsConfigs();

    const Register& RegisteredAchievements() const override { return registeredAchievements; }
    using AchievementsModule::GetAchievement;
    engine::Ref<Achievement> GetAchievement(std::string_view identifier) const override;

private:
    void Initialize() override;
    void Deinitialize() override;
    void OnTierCompleted(Achievement& achievement, AchievementTierBase& tier) {
        AchievementTierCompleted.Raise(achievement, tier);
    }

    std::vector<engine::Ref<AchievementsBaseConfig>> nodes; // the configuration holds them only weakly
    // Keyed by identifier. It refers to the same achievement objects as the nodes.
    Register registeredAchievements;
};

} // namespace Nembrio::Missions::Achievements
