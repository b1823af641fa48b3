#pragma once

#include "tools/debug/window/DebugPanel.h"
#include "tools/debug/window/PhysicsValues.h"

#include <optional>

namespace Lotmark::Performance {

// Sliders and switches for the settings of the physics, and the way back to where they were.
class PhysicsDebugPanel final : public DebugPanel {
    DESCRIBED(PhysicsDebugPanel)

public:
    void ResetPhysicsSettings(); // to those of its first opening

private:
    void Build(const Form& form) override;
    static void AddSliders(const Form& form);
    void AddSwitch(const Form& form, const std::string& caption, bool& setting);

    std::optional<PhysicsValues> original;
    std::vector<std::pair<engine::Handle<UI::Toggle>, const bool*>> switches;
};

} // namespace Lotmark::Performance
