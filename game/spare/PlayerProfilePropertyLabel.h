#pragma once

#include "game/spare/PropertyLabel.h"

namespace Lotmark {

class ConfigPropertyLabel;

// Shows a saved text under the name that the profile's configuration gives it.
class PlayerProfilePropertyLabel final : public PropertyLabel {
    DESCRIBED(PlayerProfilePropertyLabel)

public:
    engine::Handle<Nembrio::UI::Label> keyLabel;
    engine::Handle<Nembrio::UI::Label> valueLabel;
    std::string display;
    engine::Ref<ConfigPropertyLabel> configPropertyLabel;

    void SetLabelProperty(engine::Ref<ConfigPropertyLabel> property);
    void SetLabel();
};

} // namespace Lotmark
