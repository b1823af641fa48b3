#pragma once

#include "engine/ui/UiComponent.h"

namespace Nembrio::UI {

// Shows how much of something is done.
class ProgressBar final : public engine::UiComponent {
    DESCRIBED(ProgressBar)

public:
    engine::Handle<engine::RectTransform> fill; // grows from the left of its parent

    float Value() const { return value; }
    void SetValue(float part); // held within 0..1

    void OnEnabled() override { SetValue(value); }

private:
    float value = 0;
};

} // namespace Nembrio::UI
