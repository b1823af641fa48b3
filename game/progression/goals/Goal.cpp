/*
 * Turns finished missions and driven metres into calls of IncreaseObjectiveDone, which the derived
 * goal implements.
 */
#include "game/progression/goals/Goal.h"

#include "game/missions/model/LotmarkMission.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(Goal) {}

void Goal::CountMissions(bool (*counts)(const LotmarkMission&)) {
    Listen(LotmarkMission::MissionFinished, [this, counts](LotmarkMission& mission) {
        if (counts(mission)) IncreaseObjectiveDone(1);
    });
}

// 25 metres make two steps of 0.01 km and leave 5. Exactly 10 metres stay carried until more are
// added.
void Goal::CountMetres(float metres) {
    constexpr float step = 10; // metres
    for (distanceCompleted += metres; distanceCompleted > step;) {
        distanceCompleted -= step;
        IncreaseObjectiveDone(step / 1000);
    }
}

} // namespace Lotmark
