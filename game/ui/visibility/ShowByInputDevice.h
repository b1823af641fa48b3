#pragma once

#include "engine/scene/SceneObject.h"

namespace Lotmark {

// Shows the objects of the device which the player used last. Each may be none.
class ShowByInputDevice final : public engine::Component {
    DESCRIBED(ShowByInputDevice)

public:
    engine::Handle<engine::SceneObject> keyboard, gamepad, pointer, mouse; // pointer: also for fingers

    void OnEnabled() override { OnFrame(); }
    void OnFrame() override;
};

} // namespace Lotmark
