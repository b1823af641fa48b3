#pragma once

#include "engine/scene/Component.h"
#include "game/missions/scoring/CountedGoal.h"

namespace engine {
class Image;
}

namespace Nembrio::UI {
class Label;
}

namespace Lotmark {

// Shows the mission's symbol and "Barrels: 2 / 5" in a mission that counts points, hits, treasures or metres,
// and nothing in any other.
class ScoreDisplay final : public engine::Component {
    DESCRIBED(ScoreDisplay)

public:
    engine::Handle<engine::SceneObject> frame; // all that is seen
    engine::Handle<engine::Image> symbol;
    engine::Handle<Nembrio::UI::Label> label;

    void OnCreated() override;
    void OnFrame() override;

private:
    void FollowLevel();

    CountedGoal goal;
    int shown = -1;
};

} // namespace Lotmark
