#pragma once

#include "engine/scene/Component.h"

namespace engine {
class Template;
}
namespace Nembrio::UI {
class Label;
}

namespace Lotmark {

namespace Missions::Police {
class MultiplayerHitObjective;
}

// In cops and robbers it tells the player his role and the hits so far, and marks the robbers on his maps and
// in the street.
class ChaseStatus final : public engine::Component {
    DESCRIBED(ChaseStatus)

public:
    engine::Handle<engine::SceneObject> panel;
    engine::Handle<Nembrio::UI::Label> label;
    engine::Ref<engine::Template> robberMark;

    void OnCreated() override;
    void OnFrame() override;

private:
    void Follow(engine::Handle<Missions::Police::MultiplayerHitObjective> objective); // none ends it
    void MarkRobbers();

    engine::Handle<Missions::Police::MultiplayerHitObjective> chase;
    std::array<engine::Handle<engine::SceneObject>, 4> marks; // by slot
    std::optional<std::pair<bool, int>> shown;                // whether he is hunted, and the hits
};

} // namespace Lotmark
