#pragma once

#include "engine/scene/SceneObject.h"

namespace Lotmark {

// Lets buttons set the parameters of the animator on its object, by their place in the state machine.
class AnimatorPropertyHelper final : public engine::Component {
    DESCRIBED(AnimatorPropertyHelper)

public:
    void ToggleProperty(int propertiesIndex); // fires a trigger
    void SetBoolPropertyToTrue(int propertyIndex);
};

} // namespace Lotmark
