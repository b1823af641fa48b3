#pragma once

#include "engine/scene/Component.h"
#include "framework/ui/controls/Slider.h"
#include "game/ui/labels/KeyValueLabel.h"

#include <functional>

namespace Lotmark::Performance {

// Between which values a slider moves.
struct SliderRange {
    float min = 0;
    float max = 1;
    bool isWhole = false;
};

// A slider with a caption. It shows the value that is in force, which may not be the one asked for.
class PropertySlider : public engine::Component {
    DESCRIBED(PropertySlider)

public:
    std::string property;
    std::string displayName;
    SliderRange range; // grows to hold the present value
    std::function<float()> read;
    std::function<void(float)> write;
    engine::Handle<Nembrio::UI::Slider> slider;

    virtual void Init();
    void Refresh(); // follows the value without writing it back

private:
    void OnMoved(float value);
    void ShowValue();

    engine::Handle<KeyValueLabel> label;
    bool initialized = false;
};

} // namespace Lotmark::Performance
