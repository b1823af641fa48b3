#pragma once

#include "engine/scene/Component.h"

namespace Lotmark {

// Hides a button for a car that has no parts to choose from.
class CustomizationButtonTrigger final : public engine::Component {
    DESCRIBED(CustomizationButtonTrigger)

public:
    void CheckStatus(); // of the car that the garage shows
};

} // namespace Lotmark
