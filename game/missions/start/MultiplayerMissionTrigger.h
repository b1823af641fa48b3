#pragma once

#include "game/missions/start/MissionTrigger.h"

namespace Lotmark {

class MissionNavigationPoint;
class PlayerCountRequirement;

// Offers a joint mission in a room on a server, for as long as that has not begun and has a free slot.
class MultiplayerMissionTrigger : public MissionTrigger {
    DESCRIBED(MultiplayerMissionTrigger)

public:
    bool enableInTutorial = false;

    bool DisabledByTutorial() const;
    bool IsOnOffer() const override;
    void OnCreated() override;

protected:
    engine::Handle<MissionNavigationPoint> navigationPoint; // may be none

private:
    void FollowPlayers();

    engine::Handle<PlayerCountRequirement> playerCountRequirement; // of the mission that it was created with
};

} // namespace Lotmark
