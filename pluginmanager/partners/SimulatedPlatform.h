#pragma once

#include "engine/device/LocalPlatform.h"
#include "pluginmanager/partners/SimulatedPartner.h"

namespace partners {

// The game services' side of the social platform: the player may decline to sign in, and only known boards
// and achievements take results. Who has signed in once is signed in without a question until he signs out.
class SimulatedPlatform : public engine::LocalPlatform, public SimulatedPartner {
public:
    enum class Outcome { Ask, Accepted, Declined };

    static SimulatedPlatform& Get();

    engine::Answer<bool> SignIn() override;
    void SignOut() override;
    std::string PlayerId() override;
    std::string PlayerName() override;

    engine::Answer<bool> ReportScore(std::int64_t score, std::string board) override;
    engine::Answer<bool> ReportProgress(std::string achievement, double percent) override;
    engine::Answer<bool> AddSteps(std::string achievement, int steps) override;

    void ShowLeaderboards() override { ShowLeaderboard(""); }
    void ShowLeaderboard(std::string board) override; // with a way to the others
    void ShowAchievements() override;

    Outcome outcome = Outcome::Ask;
    std::string playerId;   // empty: this installation's
    std::string playerName; // empty: from people.json

private:
    SimulatedPlatform() : SimulatedPartner("SocialPlatform") {}
    engine::Answer<bool> Ask();
};

} // namespace partners
