#pragma once

#include "game/missions/start/MultiplayerMissionTrigger.h"

namespace Lotmark {

class GeneratedMission;

// Offers a mission that was made while the game ran.
class GeneratedMissionTrigger final : public MultiplayerMissionTrigger {
    DESCRIBED(GeneratedMissionTrigger)

public:
    std::string missionType; // the name of its mission's type

    void SetAssignedMission(const engine::Ref<GeneratedMission>& mission);
    bool IsActiveCollider() const { return bool(ActiveCollider()); } // the player is in it

private:
    void ShowMissionIcon();
};

} // namespace Lotmark
