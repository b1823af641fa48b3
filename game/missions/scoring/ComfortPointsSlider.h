#pragma once

#include "engine/base/Color.h"
#include "engine/scene/Component.h"

namespace engine {
class Image;
}
namespace Nembrio::UI {
class Slider;
}

namespace Lotmark {

// Dresses the bar of the negative points: from a calm colour over a mild warning to an angry one. Binders
// give the sliders their values. Any of the parts may be missing.
class ComfortPointsSlider final : public engine::Component {
    DESCRIBED(ComfortPointsSlider)

public:
    engine::Handle<Nembrio::UI::Slider> negativePointsSlider, positivePointsSlider;
    engine::Handle<engine::Image> okImage, warningImage; // their colours are those of the two ends
    engine::Handle<engine::Image> backgroundImage;
    engine::Color easyWarningColor{1, 0.92f, 0.016f, 1};

    void SetSlider();           // full at the configured maximum
    void SetLimit(int maximum); // full at so many points instead

private:
    void Blend(float negativePoints);

    engine::Subscription following;
};

} // namespace Lotmark
