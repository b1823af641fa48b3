#pragma once

#include "engine/scene/Component.h"

namespace Nembrio::UI {
class Label;
}

namespace Lotmark {

// Says what a mission asks from its countdown on, until the player has been driving for a few seconds.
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

    float moved = 0; // seconds
};

} // namespace Lotmark
