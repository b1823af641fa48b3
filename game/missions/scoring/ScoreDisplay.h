#pragma once

#include "engine/scene/Component.h"

namespace Nembrio::UI {
class Label;
}

namespace Lotmark {

class LotmarkMissionData;

// Shows "2 / 5" in a mission that asks for a score, and nothing in any other.
class ScoreDisplay final : public engine::Component {
    DESCRIBED(ScoreDisplay)

public:
    engine::Handle<engine::SceneObject> frame; // all that is seen
    engine::Handle<Nembrio::UI::Label> label;

    void OnCreated() override;

private:
    void FollowLevel();
    void Show();

    engine::Handle<LotmarkMissionData> missionData;
    int requiredScore = 0;
    engine::Subscription scoring;
};

} // namespace Lotmark
