/*
 * Keeps the highest score and the lowest time of a mission as new ones are set.
 */
#include "game/missions/model/LotmarkMissionData.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(LotmarkMissionData) {
    c.Base<Nembrio::Missions::MissionData>().FIELD(scoreBest).FIELD(starCount).FIELD(wasUnlocked);
    c.FIELD(timeBest).FIELD(timeLast);
}

void LotmarkMissionData::SetScore(int score) {
    scoreCurrent = score;
    scoreBest = std::max(scoreBest, score);
    ScoreChanged.Raise();
}

void LotmarkMissionData::SetTimeLast(float seconds) {
    timeLast = seconds;
    // timeBest starts at infinity, so a first 44 beats it; a second 44 ties and also counts.
    isHighScore = seconds <= timeBest;
    if (isHighScore) timeBest = seconds;
}

void LotmarkMissionData::SetTimeLastOfLostRun(float seconds) {
    timeLast = seconds;
    isHighScore = false;
}

} // namespace Lotmark
