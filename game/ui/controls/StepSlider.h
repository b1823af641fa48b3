#pragma once

#include "framework/core/properties/SmartProperty.h"
#include "framework/ui/controls/Selectable.h"

namespace Lotmark {

// A saved value from 0 to 1 that shows as a row of marks. Its buttons step it, and so do left and right while
// it is selected.
class StepSlider final : public Nembrio::UI::Selectable {
    DESCRIBED(StepSlider)

public:
    std::vector<engine::Handle<engine::SceneObject>> steps;
    std::string sliderPropertyName; // the key of the value
    std::string persistance;        // its container; empty: the default one
    float defaultValue = 0.8f;

    void Increase() { Step(1); }
    void Decrease() { Step(-1); }
    void UpdateObjects(float value);

    engine::Handle<engine::Selectable> FindLeft() override { return nullptr; }
    engine::Handle<engine::Selectable> FindRight() override { return nullptr; }
    void OnCreated() override;
    void OnMove(engine::MoveEvent& e) override;

private:
    int StepsCoveredBy(float value) const;
    void Step(int by);

    engine::Ref<Nembrio::SmartProperty<float>> sliderProperty;
};

} // namespace Lotmark
