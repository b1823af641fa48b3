/*
 * Ties a slider to a value through `read` and `write`, which must be set before Init.
 */
#include "tools/debug/window/PropertySlider.h"

#include "engine/base/Format.h"

#include <cmath>

namespace Lotmark::Performance {

using namespace engine;

DESCRIBE(PropertySlider) {
    c.Base<Component>().FIELD(property).FIELD(displayName);
}

void PropertySlider::Init() {
    slider = GetBelow<Nembrio::UI::Slider>(true);
    label = GetBelow<KeyValueLabel>(true);
    slider->SetWholeNumbers(range.isWhole);
    slider->ValueChanged.Add(this, &PropertySlider::OnMoved);
    Refresh();
}

// The limits are worked out from `range` each time: with 0 to 1 and a value of 3, the slider
// reaches 3. Meanwhile `initialized` is off, so OnMoved writes nothing back.
void PropertySlider::Refresh() {
    initialized = false;
    float value = std::isfinite(read()) ? read() : range.max;
    slider->SetMaxValue(std::max(range.max, value));
    slider->SetMinValue(std::min(range.min, value));
    slider->Set(value, false);
    ShowValue();
    initialized = true;
}

void PropertySlider::OnMoved(float value) {
    if (!initialized) return;
    write(value);
    ShowValue();
}

void PropertySlider::ShowValue() {
    label->SetLabels(displayName, Format(range.isWhole ? "{0:0}" : "{0:0.00#}", read()));
}

} // namespace Lotmark::Performance
