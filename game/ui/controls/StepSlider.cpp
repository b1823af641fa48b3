/*
 * Shows a saved fraction as a row of marks and changes it one mark at a time. Buttons and left or
 * right moves end in Step, which only writes the property; its ValueChanged event then calls
 * UpdateObjects to redraw the marks.
 */
#include "game/ui/controls/StepSlider.h"

#include "engine/base/Maths.h"
#include "engine/base/Number.h"
#include "framework/core/Core.h"
#include "framework/core/logging/Log.h"
#include "framework/core/services/IDataService.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(StepSlider) {
    c.Base<Nembrio::UI::Selectable>();
    c.FIELD(steps).FIELD(sliderPropertyName).FIELD(persistance).FIELD(defaultValue);
    c.METHOD(Increase).METHOD(Decrease);
}

void StepSlider::OnCreated() {
    Selectable::OnCreated();
    std::string key = sliderPropertyName.empty() ? "sliderPropertyName" : sliderPropertyName;
    std::string container = persistance.empty() ? Core::Data()->DefaultContainerKey() : persistance;
    sliderProperty = Core::Data()->GetProperty<float>(key, defaultValue, container);
    sliderProperty->ValueChanged.Add(this, &StepSlider::UpdateObjects);
    Nembrio::Log::InfoFormat("{0}: {1}", key, sliderProperty->Value());
    // Nothing has changed yet at this point, so the marks must be drawn once by hand.
    UpdateObjects(sliderProperty->Value());
}

void StepSlider::OnMove(MoveEvent& e) {
    Selectable::OnMove(e);
    if (!IsUsable()) return;
    if (e.direction == MoveDirection::Left) Decrease();
    if (e.direction == MoveDirection::Right) Increase();
}

int StepSlider::StepsCoveredBy(float value) const {
    constexpr float roundingMargin = 0.001f; // k / n * n may come out just below k
    // With 5 steps, 0.8 covers 4 marks and 0.5 covers 2.
    return ToInt(value * float(steps.size()) + roundingMargin);
}

void StepSlider::UpdateObjects(float value) {
    for (int i = 0; i < std::ssize(steps); ++i) steps[i]->SetActive(i < StepsCoveredBy(value));
}

void StepSlider::Step(int by) {
    // Without marks the division below would be by zero.
    if (steps.empty() || !sliderProperty) return;
    // The value is first brought to whole marks. With 5 steps, 0.5 counts as 2, so an increase
    // gives 3 / 5 = 0.6 and a decrease 1 / 5 = 0.2. Clamping keeps the ends at 0 and 1.
    sliderProperty->SetValue(
        Clamp01(float(StepsCoveredBy(sliderProperty->Value()) + by) / float(steps.size())));
}

} // namespace Lotmark
