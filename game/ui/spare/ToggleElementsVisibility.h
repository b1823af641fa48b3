#pragma once

#include "framework/ui/controls/Toggle.h"

namespace Lotmark {

// Switches objects on and off with a toggle.
class ToggleElementsVisibility final : public engine::Component {
    DESCRIBED(ToggleElementsVisibility)

public:
    std::vector<engine::Handle<engine::SceneObject>> objectsToToggle;
    engine::Handle<Nembrio::UI::Toggle> toggle;

    void OnToggle() { Apply(toggle->IsOn()); }

    void OnCreated() override;

private:
    void Apply(bool isOn);
};

} // namespace Lotmark
