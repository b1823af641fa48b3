#pragma once

#include "engine/ui/UiComponent.h"

namespace Nembrio::UI {

// Shows how much of something is done, from where people begin to read.
class ProgressBar final : public engine::UiComponent {
    DESCRIBED(ProgressBar)

public:
    engine::Handle<engine::RectTransform> fill; // covers that part of its parent

    float Value() const { return value; }
    void SetValue(float part); // held within 0..1
    float End() const;         // of the filled part: 0 at the left, 1 at the right

    void OnEnabled() override { SetValue(value); }

private:
    float value = 0;
};

} // namespace Nembrio::UI
