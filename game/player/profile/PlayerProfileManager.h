#pragma once

#include "engine/base/DateTime.h"
#include "game/player/profile/MultiColorMedalProperty.h"

#include <optional>

namespace Lotmark {

// What the game shows of a player, be he the local one or another of the room. Names and statistics are the
// ExperienceModule's.
class PlayerProfileManager {
public:
    static std::vector<std::string> GetPropertyKeys(); // of the statistics

    static std::optional<MultiColorMedalProperty> GetMedalProperty(std::string_view id,
                                                                   const RoomPlayer& player = nullptr);
    // Those of the profile window; no others can be rewarded or removed.
    static std::vector<MultiColorMedalProperty>
    GetPlayerProfileMedalProperties(const RoomPlayer& player = nullptr);
    static std::vector<std::string> GetPlayerProfileMedalsPropertyKeys();
    static void RewardMedal(std::string_view id);
    static void RemoveMedal(std::string_view id);

    // Empty until he has chosen.
    static std::string GetPlayerChosenMedalId(const RoomPlayer& player = nullptr);
    static void SetPlayerChosenMedalId(const std::string& id);
    static int GetPlayerMilestoneLevel(const RoomPlayer& player = nullptr);
    // Does nothing when a player is given.
    static void SetPlayerMilestoneLevel(int level, const RoomPlayer& player = nullptr);

    static void SetMPH();
    static void SetKMH();

    // The idle bonus: what the player's cars earn in each interval.
    static engine::TimeSpan GetIdleRate();
    static int CalculateIdleIncomeTotal(); // and stores it
    static void UpdateIdleIncomeTotal();
    static engine::TimeSpan GetTimeLeftToCollect();
    static bool CanIdleBeCollected();
    static bool CollectIdleBonus();
};

} // namespace Lotmark
