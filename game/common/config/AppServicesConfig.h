#pragma once

#include "framework/core/config/ConfigNode.h"

namespace Lotmark {

// The names and addresses under which the game speaks to the world outside.
class AppServicesConfig final : public Nembrio::Config::ConfigNode {
    DESCRIBED(AppServicesConfig)

public:
    static constexpr const char* configKey = "lotmark_appServices";
    static engine::Ref<AppServicesConfig> Get();

    std::string reminderTitle;
    std::string feedbackAddress; // for the mails of players
    // Below which the social network has its users' pictures; empty: none are fetched.
    std::string pictureAddress;
    std::string advertAfterMission; // the key of an interstitial; empty: none follows a mission

    std::string Key() const override { return configKey; }
};

} // namespace Lotmark
