#pragma once

#include "engine/ui/UiComponent.h"

namespace Nembrio::UI {

class Toggle;

// Lets only one of its toggles be on. A toggle names its group and belongs to it while it is active.
class ToggleGroup : public engine::UiComponent {
    DESCRIBED(ToggleGroup)

public:
    bool allowSwitchOff = false; // else the last one that is on stays on

    void RegisterToggle(engine::Handle<Toggle> toggle);
    void UnregisterToggle(engine::Handle<Toggle> toggle);
    void NotifyToggleOn(engine::Handle<Toggle> toggle); // switches the others off; throws for a stranger

    bool AnyTogglesOn() const;
    std::vector<engine::Handle<Toggle>> ActiveToggles() const; // those that are on
    void SetAllTogglesOff();

private:
    bool Has(const engine::Handle<Toggle>& toggle) const;
    void SwitchOffAllBut(engine::Handle<Toggle> spared);

    std::vector<engine::Handle<Toggle>> toggles;
};

} // namespace Nembrio::UI
