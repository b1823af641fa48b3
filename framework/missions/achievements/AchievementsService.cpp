/*
 * Gathers the achievements of the tagged configuration nodes into one register, starts them, and
 * passes their completed tiers on as the service's own event. Initialize fills the register from
 * which GetAchievement reads, and Deinitialize takes the listeners off, stops the achievements and
 * empties it.
 */
#include "framework/missions/achievements/AchievementsService.h"

#include "framework/core/logging/Log.h"
#include "framework/core/services/IStoreService.h"
#include "framework/core/services/ITarselHostService.h"
#include "framework/missions/MissionsConfig.h"
#include "framework/missions/MissionsSystemService.h"

namespace Nembrio::Missions::Achievements {

using namespace engine;

DESCRIBE(AchievementsModule) {}
DESCRIBE(AchievementsService) {
    c.Base<CoreService, AchievementsModule>();
    c.With(RequiredServices{ClassOf<MissionsSystemService>(), ClassOf<Orvane::ITarselHostService>()});
    c.With(InitializeAfterServices{ClassOf<Store::IStoreService>()}); // a tier may pay at once
}

std::vector<Ref<AchievementsBaseConfig>> AchievementsService::FindAchievementsConfigs() {
    return AllOfKind<AchievementsBaseConfig>(FindTaggedNodes(ClassOf<AchievementsBaseConfig>()));
}

void AchievementsService::Initialize() {
    nodes = FindAchievementsConfigs();
    for (const Ref<AchievementsBaseConfig>& node : nodes) {
        for (const Ref<Achievement>& achievement : node->Achievements()) {
            // Identifiers must be unique across the nodes, not just within one: if two nodes both
            // hold an achievement "x", the second Add answers false and initialization ends with
            // the exception.
            if (!registeredAchievements.Add(achievement->Identifier(), achievement))
                throw std::invalid_argument("Two achievements have the identifier " +
                                            achievement->Identifier());
            achievement->Initialize();
            achievement->CurrentTierCompleted.Add(this, &AchievementsService::OnTierCompleted);
        }
    }
}

void AchievementsService::Deinitialize() {
    for (const auto& [identifier, achievement] : registeredAchievements) {
        // The listener goes first, so nothing that the achievement raises while it shuts down is
        // passed on.
        achievement->CurrentTierCompleted.Remove(this, &AchievementsService::OnTierCompleted);
        achievement->Deinitialize();
    }
    registeredAchievements.Clear();
    nodes.clear();
}

// An unknown identifier is logged and gives null, so callers have to check the answer.
Ref<Achievement> AchievementsService::GetAchievement(std::string_view identifier) const {
    if (const Ref<Achievement>* achievement = registeredAchievements.Find(identifier)) return *achievement;
    Log::ErrorFormat("Achievement with identifier \"{0}\" does not exist in the service register.",
                     identifier);
    return nullptr;
}

} // namespace Nembrio::Missions::Achievements
