/*
 * Declares a component that recolours one image by a boolean property, found by its key, with a
 * colour for each value.
 */
#pragma once

#include "engine/base/Color.h"
#include "engine/scene/Component.h"

namespace engine {
class Image;
}

namespace Lotmark {

// Tints an image whenever a temporary flag changes.
class ColorSliderSmartPropertyUpdate final : public engine::Component {
    DESCRIBED(ColorSliderSmartPropertyUpdate)

public:
    engine::Handle<engine::Image> editedColor;
    // The divisor is a float on purpose: in integers 230 / 255 would be 0, not about 0.9.
    engine::Color sliderFillConditionNotMetColor = {1, 1, 0, 230 / 255.0f};
    engine::Color sliderFillConditionMetColor = {16 / 255.0f, 1, 0, 188 / 255.0f};
    std::string smartPropertyKey;

    void OnCreated() override;

private:
    void Tint(const bool& isMet);
};

} // namespace Lotmark
