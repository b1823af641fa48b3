#pragma once

#include "engine/base/Files.h"
#include "engine/base/JsonValue.h"
#include "engine/device/SocialPlatform.h"

namespace engine {

// One player on one machine. The results are an object of boards with their best score, and one of
// achievements with percent and steps.
class LocalPlatform : public SocialPlatform {
public:
    LocalPlatform();

    Answer<bool> SignIn() override;
    void SignOut() override { isSignedIn = false; }
    bool IsSignedIn() override { return isSignedIn; }
    std::string PlayerId() override;
    std::string PlayerName() override { return "Player"; }

    Answer<bool> ReportScore(std::int64_t score, std::string board) override;
    Answer<bool> ReportProgress(std::string achievement, double percent) override;
    Answer<bool> AddSteps(std::string achievement, int steps) override;

    void ShowLeaderboards() override;
    void ShowLeaderboard(std::string board) override;
    void ShowAchievements() override;

protected:
    const JsonValue& Results() const { return results; }

private:
    Answer<bool> KeepAchievement(const std::string& achievement, JsonValue record);
    Answer<bool> Keep(const char* part, JsonValue value);

    bool isSignedIn = false;
    JsonValue results;
};

} // namespace engine
