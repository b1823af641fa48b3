/*
 * Keeps a slider at the value of a property, in one direction only: changes of the property move
 * the slider. OnCreated binds by key, and BindSliderToProperty can swap in another property later.
 */
#include "game/common/properties/SliderSmartPropertyBinder.h"

#include "framework/core/Core.h"
#include "framework/core/services/IDataService.h"
#include "framework/ui/controls/Slider.h"

namespace Lotmark {

using namespace engine;

template <class T>
void SliderSmartPropertyBinder<T>::OnCreated() {
    if (smartPropertyKey.empty()) return;
    BindSliderToProperty(Core::Data()->GetTemporaryProperty<T>(smartPropertyKey));
    // Binding only listens for later changes, so the starting position is set here.
    MoveSlider();
}

template <class T>
void SliderSmartPropertyBinder<T>::BindSliderToProperty(Ref<Nembrio::SmartProperty<T>> property) {
    // The old subscription ends first, or the former property would go on moving the slider.
    following.End();
    smartProperty = std::move(property);
    if (smartProperty) following = smartProperty->ValueChanged.Add({this, [this](T) { MoveSlider(); }});
}

template <class T>
void SliderSmartPropertyBinder<T>::MoveSlider() {
    if (slider) slider->SetValue(Value());
}

// The member templates are defined in this source file, so both types in use are instantiated
// here.
template class SliderSmartPropertyBinder<float>;
template class SliderSmartPropertyBinder<int>;

DESCRIBE(FloatSliderSmartPropertyBinder) {
    c.Base<Component>().FIELD(smartPropertyKey).FIELD(slider);
}

DESCRIBE(IntSliderSmartPropertyBinder) {
    c.Base<Component>().FIELD(smartPropertyKey).FIELD(slider);
}

} // namespace Lotmark
