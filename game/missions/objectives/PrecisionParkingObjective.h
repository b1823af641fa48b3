#pragma once

#include "framework/missions/objectives/ObjectiveBase.h"

namespace Lotmark {

// Whether the car stands in its bay.
class PrecisionParkingObjectiveData : public Nembrio::Missions::ObjectiveData {
    DESCRIBED(PrecisionParkingObjectiveData)

public:
    bool isParked = false;

    void Reset() override;
};

// Park in the level's bay. Whoever judges that writes into the record and calls Update.
class PrecisionParkingObjective : public Nembrio::Missions::Objective<PrecisionParkingObjectiveData> {
    DESCRIBED(PrecisionParkingObjective)

public:
    PrecisionParkingObjective() : WithRecord("parkingObjective") {}

    std::string scoreTextLocalKey;

    bool IsCompleted() const override { return data->isParked; }
    std::string GetCompletionValue() const { return "Park"; }
    float GetScoreValue() const { return Progress(); }
};

} // namespace Lotmark
