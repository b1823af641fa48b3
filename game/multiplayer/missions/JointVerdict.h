#pragma once

#include "engine/scene/Routine.h"
#include "framework/missions/IMissionComponent.h"

namespace Lotmark {

// Keeps a joint race from completing for a moment after the player has arrived, until all have told their
// times. Two who arrive within the time that their news take would else both be first.
class JointVerdict final : public Nembrio::Missions::IMissionComponent,
                           public Nembrio::Missions::IMissionCompletionRestriction {
    DESCRIBED(JointVerdict)

public:
    void Leave(); // the mission that it was added to

    void Initialize(Nembrio::Missions::IMission& mission) override { parentMission = &mission; }
    void Deinitialize() override;
    bool ForbidMissionCompletion() override;

private:
    void Give();

    bool isGiven = false;
    engine::RunningRoutine waiting;
};

} // namespace Lotmark
