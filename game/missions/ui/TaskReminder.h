#pragma once

#include "engine/scene/Component.h"

namespace Nembrio::UI {
class Label;
}

namespace Lotmark {

class CompoundVehicle;

// Says what a mission asks from its countdown on, until the player has been driving for a few seconds. Who is
// stuck on the way is told again.
class TaskReminder final : public engine::Component {
    DESCRIBED(TaskReminder)

public:
    engine::Handle<engine::SceneObject> panel;
    engine::Handle<Nembrio::UI::Label> task;
    float readingTime = 4; // seconds on the move

    void OnCreated() override;
    void OnFrame() override;

private:
    void FollowLevel();
    bool IsCovered() const;
    bool IsStuck(const CompoundVehicle& vehicle); // for a while, with no arrow, bar or message to lead him on

    bool hasTask = false;
    float moved = 0, stood = 0; // seconds
    engine::Vector3 place;      // where he stands
};

} // namespace Lotmark
