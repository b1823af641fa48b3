#pragma once

#include "engine/base/Color.h"
#include "framework/missions/MissionPresentation.h"

namespace Lotmark {

// The title, the description and the colour under which a mission is shown.
class ParkingMissionPresentation : public Nembrio::Missions::MissionPresentation,
                                   public Nembrio::Missions::IObjectivePresentation {
    DESCRIBED(ParkingMissionPresentation)

public:
    std::string title = "missionNumberFormatLabel"; // keys of texts; this one takes the mission's number
    std::string description;
    engine::Color color{0, 1, 0, 1};
};

} // namespace Lotmark
