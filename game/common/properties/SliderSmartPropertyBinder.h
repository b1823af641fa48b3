#pragma once

#include "engine/scene/Component.h"
#include "framework/core/properties/SmartProperty.h"

namespace Nembrio::UI {
class Slider;
}

namespace Lotmark {

// Lets a slider show a temporary property, for as long as the binder lives.
template <class T>
class SliderSmartPropertyBinder : public engine::Component {
public:
    std::string smartPropertyKey;
    engine::Handle<Nembrio::UI::Slider> slider;

    float Value() const { return smartProperty ? float(smartProperty->Value()) : 0; }
    // In place of the key's. The slider moves at its next change.
    void BindSliderToProperty(engine::Ref<Nembrio::SmartProperty<T>> property);

    void OnCreated() override;
    void OnDestroyed() override { following.End(); }

private:
    void MoveSlider();

    engine::Ref<Nembrio::SmartProperty<T>> smartProperty;
    engine::Subscription following;
};

class FloatSliderSmartPropertyBinder : public SliderSmartPropertyBinder<float> {
    DESCRIBED(FloatSliderSmartPropertyBinder)
};

class IntSliderSmartPropertyBinder : public SliderSmartPropertyBinder<int> {
    DESCRIBED(IntSliderSmartPropertyBinder)
};

} // namespace Lotmark
