#pragma once

#include "engine/scene/SceneObject.h"

namespace Tutorials {

// Of its children, shows those that bear the name of a control which the player has on the screen for mouse
// or fingers, as config/steering.json names them.
class ShowByControls final : public engine::Component {
    DESCRIBED(ShowByControls)

public:
    engine::Handle<engine::SceneObject> otherwise; // the child that shows when none of them does; may be none

    void OnEnabled() override { OnFrame(); }
    void OnFrame() override;
};

} // namespace Tutorials
