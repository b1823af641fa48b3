#pragma once

#include "engine/scene/SceneObject.h"

namespace Lotmark {

// Shows one of three objects: that of the device which the player used last.
class ShowByInputDevice final : public engine::Component {
    DESCRIBED(ShowByInputDevice)

public:
    engine::Handle<engine::SceneObject> keyboard, gamepad, pointer; // the last for mouse and fingers

    void OnEnabled() override { OnFrame(); }
    void OnFrame() override;
};

} // namespace Lotmark
