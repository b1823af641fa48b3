#pragma once

#include "engine/scene/SceneObject.h"

namespace Tutorials {

// Soon after it is enabled, its object moves below the first active one of several places.
class MoveToGPSTutorial final : public engine::Component {
    DESCRIBED(MoveToGPSTutorial)

public:
    engine::Handle<engine::Transform> targetTransform; // its children are the places
    engine::Handle<engine::Transform> originalTransform;

    void OnEnabled() override;

private:
    engine::Routine Move();
};

// Lowers its element on the devices that keep a band at the foot of the screen to themselves.
class RepositionTutorialElement final : public engine::Component {
    DESCRIBED(RepositionTutorialElement)

public:
    void OnStarted() override;
};

} // namespace Tutorials
