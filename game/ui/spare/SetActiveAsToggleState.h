#pragma once

#include "framework/ui/controls/Toggle.h"

namespace Lotmark {

// Switches its object as a toggle stands, once, before its first frame.
class SetActiveAsToggleState final : public engine::Component {
    DESCRIBED(SetActiveAsToggleState)

public:
    engine::Handle<Nembrio::UI::Toggle> toggle;

    void OnStarted() override { Object().SetActive(toggle->IsOn()); }
};

} // namespace Lotmark
