#pragma once

#include <cstdint>
#include <map>
#include <string>
#include <vector>

namespace Lotmark {

enum class LevelState : std::int32_t { Locked = 0, Unlocked = 1, Gold = 2 };

// The best results of one level.
struct LevelScoreData {
    Lotmark::LevelState LevelState = Lotmark::LevelState::Locked;
    int ScoreBest = 0;
    int StarCount = 0;
    float TimeBest = 0; // seconds
    bool IsReplay = false;
};

// The results of all levels by their names, for each mode of play.
struct ScoresData {
    std::vector<std::map<std::string, LevelScoreData>> ModeScores;
};

} // namespace Lotmark
