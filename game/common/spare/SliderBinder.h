#pragma once

#include "engine/scene/Component.h"

namespace Nembrio::UI {
class Slider;
}

namespace Lotmark {

// Gives a slider the value with which it starts.
class SliderBinder : public engine::Component {
    DESCRIBED(SliderBinder)

public:
    enum class BindingType : std::int32_t { SmartProperty = 0, Currency = 1, Value = 2 };

    BindingType type = BindingType::SmartProperty; // only Value sets the slider
    engine::Handle<Nembrio::UI::Slider> slider;    // none: that of its own object
    std::string currency;
    int value = 0;

    void OnStarted() override;
};

} // namespace Lotmark
