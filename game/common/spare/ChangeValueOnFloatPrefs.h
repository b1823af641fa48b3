#pragma once

#include "engine/scene/Component.h"
#include "engine/ui/EventHandler.h"

namespace Lotmark {

// Each click moves a saved number by one step: a button for louder or quieter.
class ChangeValueOnFloatPrefs : public engine::Component, public engine::EventHandler {
    DESCRIBED(ChangeValueOnFloatPrefs)

public:
    std::string propertyName;
    float valueChange = 0.1f;
    float minValue = 0;
    float maxValue = 1;

    void OnPointerClick(engine::PointerEvent&) override { Step(); }
    void OnSubmit(engine::UiEvent&) override { Step(); }

private:
    void Step();
};

} // namespace Lotmark
