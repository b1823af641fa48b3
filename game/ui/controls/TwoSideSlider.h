#pragma once

#include "engine/ui/Image.h"
#include "framework/ui/controls/Slider.h"

namespace Lotmark {

// Makes a gauge of the slider on its object: the fill grows from the middle, to either side.
class TwoSideSlider final : public engine::UiComponent {
    DESCRIBED(TwoSideSlider)

public:
    engine::Axis axis = engine::Axis::Horizontal;
    bool changeColor = false;
    engine::Color positiveColor;
    engine::Color negativeColor; // for 0 too

    void SetSizeAndPivot();
    void UpdateSliderSense();

    void OnCreated() override;
    void OnLateFrame() override;

private:
    engine::Handle<Nembrio::UI::Slider> slider;
    engine::Handle<engine::Image> fill;
    float sliderSize = 0; // length for each unit of the value
    std::optional<float> shownLength;
};

} // namespace Lotmark
