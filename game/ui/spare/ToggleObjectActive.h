#pragma once

#include "engine/scene/SceneObject.h"

namespace Lotmark {

// Switches an object on and off. Of all such switches that the player uses, only the last stays on.
class ToggleObjectActive final : public engine::Component {
    DESCRIBED(ToggleObjectActive)

public:
    engine::Handle<engine::SceneObject> toToggle;
    bool isOn = false;

    void Toggle();

    void OnStarted() override { Set(isOn); }

private:
    void Set(bool on);

    inline static engine::Handle<ToggleObjectActive> lastToggled;
};

} // namespace Lotmark
