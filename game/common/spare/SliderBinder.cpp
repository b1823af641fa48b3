/*
 * Finds a slider at the start and, for the type Value only, sets it once to a fixed number; later
 * changes of that number don't reach it.
 */
#include "game/common/spare/SliderBinder.h"

#include "framework/ui/controls/Slider.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(SliderBinder::BindingType) {
    c.VALUE(SmartProperty).VALUE(Currency).VALUE(Value);
}

DESCRIBE(SliderBinder) {
    c.Base<Component>().FIELD(type).FIELD(slider).FIELD(currency).FIELD(value);
}

void SliderBinder::OnStarted() {
    if (!slider) slider = Get<Nembrio::UI::Slider>();
    if (type == BindingType::Value) slider->SetValue(float(value));
}

} // namespace Lotmark
