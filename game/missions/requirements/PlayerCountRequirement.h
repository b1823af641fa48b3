#pragma once

#include "framework/missions/requirements/RequirementBase.h"

namespace Lotmark {

// Makes its mission a joint one, and is met while enough players have joined that, and not too many.
class PlayerCountRequirement final
    : public Nembrio::Missions::Requirement<Nembrio::Missions::RequirementData> {
    DESCRIBED(PlayerCountRequirement)

public:
    using WithRecord::WithRecord;

    std::string missionID; // whose players count; empty: those of its own
    int minPlayers = 1;
    int maxPlayers = 4; // a mission has no more than four slots

    int Assigned() const;
    bool IsMet() const override;
    float Progress() const override;
    std::string ProgressText() const override;
};

} // namespace Lotmark
