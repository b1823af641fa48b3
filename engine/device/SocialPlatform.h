#pragma once

#include "engine/base/Answer.h"

namespace engine {

// The service that compares players: scores on boards, and achievements. The stand-in knows one local player,
// whose id exists before any sign-in, and keeps the results in results.json in the data folder.
class SocialPlatform {
public:
    virtual ~SocialPlatform() = default;
    static SocialPlatform& StandIn();

    virtual Answer<bool> SignIn() = 0;
    virtual void SignOut() = 0;
    virtual bool IsSignedIn() = 0;
    virtual std::string PlayerId() = 0;
    virtual std::string PlayerName() = 0;

    // These answer whether it was done.
    virtual Answer<bool> ReportScore(std::int64_t score, std::string board) = 0;
    virtual Answer<bool> ReportProgress(std::string achievement, double percent) = 0;
    virtual Answer<bool> AddSteps(std::string achievement, int steps) = 0;

    virtual void ShowLeaderboards() = 0;
    virtual void ShowLeaderboard(std::string board) = 0;
    virtual void ShowAchievements() = 0;
};

} // namespace engine
