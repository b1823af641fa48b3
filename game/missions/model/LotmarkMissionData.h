#pragma once

#include "engine/base/Event.h"
#include "framework/missions/MissionData.h"

namespace Lotmark {

// What the game remembers of a mission: stars, score and times.
class LotmarkMissionData : public Nembrio::Missions::MissionData {
    DESCRIBED(LotmarkMissionData)

public:
    static constexpr int mostStars = 3;

    int scoreBest = 0;
    int starCount = 0;        // of the last won run
    bool wasUnlocked = false; // the player has been told so

    bool AllStars() const { return starCount == mostStars; }
    int Score() const { return scoreCurrent; }
    void SetScore(int score);
    engine::Event<> ScoreChanged;

    // Seconds.
    float TimeLast() const { return timeLast; }
    float TimeBest() const { return std::isinf(timeBest) ? 0 : timeBest; }
    bool IsHighScore() const { return isHighScore; } // the last time was as good as the best
    void SetTimeLast(float seconds);
    void SetTimeLastOfLostRun(float seconds); // which is never the best

private:
    int scoreCurrent = 0;
    float timeBest = std::numeric_limits<float>::infinity();
    float timeLast = std::numeric_limits<float>::infinity();
    bool isHighScore = false;
};

} // namespace Lotmark
