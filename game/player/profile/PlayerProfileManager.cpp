/*
 * Gives the game one static entry to a player's medals, milestone level, speed unit and idle
 * bonus, and keeps no state itself. Reads go to the profile configuration or the property store,
 * with the player passed through, so that null means the local one. Writes are for the local
 * player alone. Collecting the idle bonus is left to IdleBonusTimer.
 */
#include "game/player/profile/PlayerProfileManager.h"

#include "framework/core/Core.h"
#include "framework/core/services/IDataService.h"
#include "framework/networking/IPlayer.h"
#include "game/common/config/MiscConfigNode.h"
#include "game/common/properties/PropertyManager.h"
#include "game/common/properties/SharedProperties.h"
#include "game/garage/cars/CarStateManager.h"
#include "game/player/offers/IdleBonusTimer.h"
#include "game/player/profile/PlayerProfileConfigNode.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(PlayerProfileManager) {
    c.METHOD(SetMPH).METHOD(SetKMH);
}

namespace {

constexpr const char* speedUnitString = "speedUnit";

void ChangeMedalCount(std::string_view id, int change) {
    // Fetched without a player, so the counts are the local player's. The return ends the loop at
    // the first match, so an id listed twice still changes once: an amount of 4 with a change of 1
    // is set to 5.
    for (MultiColorMedalProperty& medal : PlayerProfileManager::GetPlayerProfileMedalProperties()) {
        if (medal.Info().id == id) return medal.SetAmount(medal.Amount() + change);
    }
}

void SetSpeedUnit(bool mph) {
    // The text is what gets saved, the shared flag is what gets set at once. Both belong together,
    // or the saved unit and the one in use would differ.
    PropertyManager::Save(speedUnitString, mph ? "mph" : "kmh");
    SharedProperties::UsesMph()->SetValue(mph);
}

} // namespace

std::vector<std::string> PlayerProfileManager::GetPropertyKeys() {
    return PlayerProfileConfigNode::Config()->GetPropertyKeys();
}

std::optional<MultiColorMedalProperty> PlayerProfileManager::GetMedalProperty(std::string_view id,
                                                                              const RoomPlayer& player) {
    return PlayerProfileConfigNode::Config()->GetMedalProperty(id, player);
}

std::vector<MultiColorMedalProperty>
PlayerProfileManager::GetPlayerProfileMedalProperties(const RoomPlayer& player) {
    return PlayerProfileConfigNode::Config()->GetPlayerProfileMedalProperties(player);
}

std::vector<std::string> PlayerProfileManager::GetPlayerProfileMedalsPropertyKeys() {
    std::vector<std::string> ids;
    // The configuration alone decides which medals are listed, whoever the player is, so none is
    // passed.
    for (const MultiColorMedalProperty& medal : GetPlayerProfileMedalProperties())
        ids.push_back(medal.Info().id);
    return ids;
}

void PlayerProfileManager::RewardMedal(std::string_view id) {
    ChangeMedalCount(id, 1);
}

void PlayerProfileManager::RemoveMedal(std::string_view id) {
    ChangeMedalCount(id, -1);
}

std::string PlayerProfileManager::GetPlayerChosenMedalId(const RoomPlayer& player) {
    return PropertyManager::LoadMultiPlayerProperty<std::string>(
        player, MiscConfigNode::playerChosenMedalPropertyKey);
}

void PlayerProfileManager::SetPlayerChosenMedalId(const std::string& id) {
    PropertyManager::Save(MiscConfigNode::playerChosenMedalPropertyKey, id);
}

int PlayerProfileManager::GetPlayerMilestoneLevel(const RoomPlayer& player) {
    return PropertyManager::LoadMultiPlayerProperty<int>(player,
                                                         MiscConfigNode::playerMilestoneLevelPropertyKey);
}

void PlayerProfileManager::SetPlayerMilestoneLevel(int level, const RoomPlayer& player) {
    // The test is for null and not IsLocal, so even the local player's own room object leaves the
    // level unsaved.
    if (!player) PropertyManager::Save(MiscConfigNode::playerMilestoneLevelPropertyKey, level);
}

void PlayerProfileManager::SetMPH() {
    SetSpeedUnit(true);
}

void PlayerProfileManager::SetKMH() {
    SetSpeedUnit(false);
}

TimeSpan PlayerProfileManager::GetIdleRate() {
    return PlayerProfileConfigNode::Config()->GetIdleRate();
}

int PlayerProfileManager::CalculateIdleIncomeTotal() {
    int total = Garage::CarStateManager::GetSummaryIdleIncome();
    // Without such a property in the data service nothing is stored, but the caller still gets the
    // sum.
    if (auto stored = Core::Data()->GetProperty<int>("AppScenarioIdleIncome")) stored->SetValue(total);
    return total;
}

// For those who need the stored total brought up to date and have no use for the number.
void PlayerProfileManager::UpdateIdleIncomeTotal() {
    CalculateIdleIncomeTotal();
}

TimeSpan PlayerProfileManager::GetTimeLeftToCollect() {
    return IdleBonusTimer::GetTimeLeftToCollect();
}

bool PlayerProfileManager::CanIdleBeCollected() {
    return IdleBonusTimer::CanIdleBeCollected();
}

bool PlayerProfileManager::CollectIdleBonus() {
    return IdleBonusTimer::CollectIdleBonus();
}

} // namespace Lotmark
