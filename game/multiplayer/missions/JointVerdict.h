#pragma once

#include "engine/base/Event.h"
#include "engine/scene/Routine.h"
#include "framework/missions/IMissionComponent.h"

namespace Nembrio::Missions {
class MissionBase;
}

namespace Lotmark {

// Keeps a joint race from completing after the player has arrived, until he knows who was faster. Two would
// else both be first.
class JointVerdict final : public Nembrio::Missions::IMissionComponent,
                           public Nembrio::Missions::IMissionCompletionRestriction {
    DESCRIBED(JointVerdict)

public:
    static bool IsAwaitedIn(const Nembrio::Missions::MissionBase& mission); // the result comes by itself
    void Leave(); // the mission that it was added to

    void Initialize(Nembrio::Missions::IMission& mission) override { parentMission = &mission; }
    void Deinitialize() override;
    bool ForbidMissionCompletion() override;

private:
    void TellArrival();
    engine::Routine WaitForNews();
    void Give();

    bool isGiven = false;
    bool isConfirmed = false; // the server has his time, and he what others had told it before
    engine::Subscription confirming;
    engine::RunningRoutine waiting;
};

} // namespace Lotmark
