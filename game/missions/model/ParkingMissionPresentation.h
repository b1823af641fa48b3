#pragma once

#include "engine/base/Color.h"
#include "framework/missions/MissionPresentation.h"

namespace Lotmark {

// What a mission's window says about it, and its colour.
class ParkingMissionPresentation : public Nembrio::Missions::MissionPresentation,
                                   public Nembrio::Missions::IObjectivePresentation {
    DESCRIBED(ParkingMissionPresentation)

public:
    std::string title = "missionNumberFormatLabel"; // keys of texts; this one takes the mission's number
    std::string description;
    engine::Color color{0, 1, 0, 1};
    bool countsTrafficRules = false; // said in its window; what its level scores is in LevelSettings
};

} // namespace Lotmark
