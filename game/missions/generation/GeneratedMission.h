#pragma once

#include "game/missions/model/LotmarkMission.h"

namespace Lotmark {

// A quick job, which is on offer for a time.
class GeneratedMission : public LotmarkMission {
    DESCRIBED(GeneratedMission)

public:
    using LotmarkMission::LotmarkMission;

    double disappearsAt = 0; // real time

    double RemainingTime() const; // seconds; negative once it is past
    bool IsGenerated() const override { return true; }
};

} // namespace Lotmark
