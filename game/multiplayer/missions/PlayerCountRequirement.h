#pragma once

#include "framework/missions/requirements/RequirementBase.h"

namespace Lotmark {

// Makes its mission a joint one.
class PlayerCountRequirement : public Nembrio::Missions::Requirement<Nembrio::Missions::RequirementData> {
    DESCRIBED(PlayerCountRequirement)

public:
    std::string missionID; // of a generated mission
    int minPlayers = 2, maxPlayers = 4;

    bool IsMet() const override;
};

} // namespace Lotmark
