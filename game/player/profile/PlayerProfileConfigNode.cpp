/*
 * Describes the profile's setup for the configuration and answers lookups in it: labels by key,
 * medal kinds by id, and the idle bonus interval. Medal kinds are paired with a player here, so
 * one configured list serves the local player and the others of the room. The window's medals are
 * held as ids and resolved against medalTypes at each call, so the details of a medal are kept in
 * one place.
 */
#include "game/player/profile/PlayerProfileConfigNode.h"

#include "framework/core/Core.h"
#include "framework/core/config/Config.h"
#include "framework/core/logging/Log.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(ConfigPropertyLabel) {
    c.FIELD(propertyKey).FIELD(propertyDisplayString).FIELD(dataType).FIELD(iconPath);
}

DESCRIBE(ConfigMedalPropertyLabel) {
    c.Base<ConfigPropertyLabel>().FIELD(spriteAssetPath);
}

DESCRIBE(PlayerProfileConfigNode) {
    c.Base<Nembrio::Config::ConfigNode>();
    c.FIELD(profileProperties).FIELD(medalTypes).FIELD(playerProfileWindowMedals);
    c.FIELD(idleBonusGeneratingRateH).FIELD(idleBonusGeneratingRateM).FIELD(idleBonusGeneratingRateS);
    c.FIELD(idleBonusGeneratingRate).FIELD(idleBonusGeneratingRate2).FIELD(medalUITemplate);
    c.FIELD(defaultMedalColorsNumber).FIELD(defaultMedalsAmountPerColor);
}

namespace {

std::vector<MultiColorMedalProperty> MedalsOf(const RoomPlayer& player,
                                              const std::vector<Ref<MultiColorMedalInfo>>& kinds) {
    std::vector<MultiColorMedalProperty> medals;
    // The order of the kinds is kept. A kind of which the player has none stays in the list too;
    // the profile window drops those itself.
    for (const Ref<MultiColorMedalInfo>& kind : kinds) medals.emplace_back(kind, player);
    return medals;
}

} // namespace

Ref<PlayerProfileConfigNode> PlayerProfileConfigNode::Config() {
    return Core::Config()->GetDeserializedPropertyTree<PlayerProfileConfigNode>(configKey);
}

TimeSpan PlayerProfileConfigNode::GetIdleRate() const {
    // The parts simply add up, with no limit on each: 1 hour and 90 minutes give two and a half
    // hours.
    return TimeSpan::FromHours(idleBonusGeneratingRateH) + TimeSpan::FromMinutes(idleBonusGeneratingRateM) +
           TimeSpan::FromSeconds(idleBonusGeneratingRateS);
}

Ref<ConfigPropertyLabel> PlayerProfileConfigNode::FindProperty(std::string_view key,
                                                               const char* caller) const {
    // The first match wins, so a later label with the same key is not found. The caller's name
    // serves the log line alone.
    for (const Ref<ConfigPropertyLabel>& property : profileProperties) {
        if (property->propertyKey == key) return property;
    }
    Nembrio::Log::InfoFormat(
        "PlayerProfileConfigNode.{0}: No Player Profile Property found with key: {1}, returning null", caller,
        key);
    return nullptr;
}

Ref<ConfigPropertyLabel> PlayerProfileConfigNode::GetProperty(std::string_view key) const {
    return FindProperty(key, "GetProperty");
}

std::string PlayerProfileConfigNode::GetPropertyDisplayName(std::string_view key) const {
    Ref<ConfigPropertyLabel> property = FindProperty(key, "GetPropertyDisplayName");
    return property ? property->propertyDisplayString : "";
}

std::vector<std::string> PlayerProfileConfigNode::GetPropertyKeys() const {
    std::vector<std::string> keys;
    for (const Ref<ConfigPropertyLabel>& property : profileProperties) keys.push_back(property->propertyKey);
    return keys;
}

std::vector<Ref<MultiColorMedalInfo>> PlayerProfileConfigNode::GetPlayerProfileWindowMedalInfos() const {
    std::vector<Ref<MultiColorMedalInfo>> kinds;
    for (const std::string& id : playerProfileWindowMedals) {
        // Skipping the unknown id here keeps null kinds away from MedalsOf, which passes each one
        // on unchecked.
        if (Ref<MultiColorMedalInfo> kind = GetMedalInfo(id)) kinds.push_back(kind);
    }
    return kinds;
}

std::optional<MultiColorMedalProperty>
PlayerProfileConfigNode::GetMedalProperty(std::string_view id, const RoomPlayer& player) const {
    // The optional lets a caller tell an unknown medal from a known one whose amount is zero.
    if (Ref<MultiColorMedalInfo> kind = GetMedalInfo(id)) return MultiColorMedalProperty(kind, player);
    return std::nullopt;
}

std::vector<MultiColorMedalProperty>
PlayerProfileConfigNode::GetAllMedalProperties(const RoomPlayer& player) const {
    return MedalsOf(player, medalTypes);
}

std::vector<MultiColorMedalProperty>
PlayerProfileConfigNode::GetPlayerProfileMedalProperties(const RoomPlayer& player) const {
    return MedalsOf(player, GetPlayerProfileWindowMedalInfos());
}

} // namespace Lotmark
