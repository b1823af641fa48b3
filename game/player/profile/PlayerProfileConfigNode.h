#pragma once

#include "engine/base/DateTime.h"
#include "framework/core/config/ConfigNode.h"
#include "game/player/profile/MultiColorMedalProperty.h"

namespace Lotmark {

// A player property that the profile shows.
class ConfigPropertyLabel : public engine::Described {
    DESCRIBED(ConfigPropertyLabel)

public:
    std::string propertyKey;
    std::string propertyDisplayString;
    std::string dataType;
    std::string iconPath;
};

// One that counts medals.
class ConfigMedalPropertyLabel : public ConfigPropertyLabel {
    DESCRIBED(ConfigMedalPropertyLabel)

public:
    std::string spriteAssetPath;
};

// What a player's profile is made of.
class PlayerProfileConfigNode : public Nembrio::Config::ConfigNode {
    DESCRIBED(PlayerProfileConfigNode)

public:
    static constexpr const char* configKey = "PlayerProfileConfigKey";
    static engine::Ref<PlayerProfileConfigNode> Config();
    std::string Key() const override { return configKey; }

    std::vector<engine::Ref<ConfigPropertyLabel>> profileProperties;
    std::vector<engine::Ref<MultiColorMedalInfo>> medalTypes;
    std::vector<std::string> playerProfileWindowMedals; // ids, in the order of showing
    // The hours, minutes and seconds between two idle bonuses.
    int idleBonusGeneratingRateH = 0;
    int idleBonusGeneratingRateM = 0;
    int idleBonusGeneratingRateS = 0;

    // A configuration may set these; nothing depends on them.
    std::vector<int> idleBonusGeneratingRate;
    engine::TimeSpan idleBonusGeneratingRate2;
    std::string medalUITemplate;
    int defaultMedalColorsNumber = 3;
    int defaultMedalsAmountPerColor = 10;

    engine::TimeSpan GetIdleRate() const;

    engine::Ref<ConfigPropertyLabel> GetProperty(std::string_view key) const; // none for an unknown key
    std::string GetPropertyDisplayName(std::string_view key) const;
    std::vector<std::string> GetPropertyKeys() const;

    // An id that names no medal gives none, and is left out of the lists.
    engine::Ref<MultiColorMedalInfo> GetMedalInfo(std::string_view id) const {
        return FindByID(medalTypes, id);
    }
    const std::vector<engine::Ref<MultiColorMedalInfo>>& GetAllMedalInfos() const { return medalTypes; }
    std::vector<engine::Ref<MultiColorMedalInfo>> GetPlayerProfileWindowMedalInfos() const;
    std::optional<MultiColorMedalProperty> GetMedalProperty(std::string_view id,
                                                            const RoomPlayer& player) const;
    std::vector<MultiColorMedalProperty> GetAllMedalProperties(const RoomPlayer& player) const;
    std::vector<MultiColorMedalProperty> GetPlayerProfileMedalProperties(const RoomPlayer& player) const;

private:
    engine::Ref<ConfigPropertyLabel> FindProperty(std::string_view key, const char* caller) const;
};

} // namespace Lotmark
