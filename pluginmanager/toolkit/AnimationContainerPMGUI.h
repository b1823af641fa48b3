#pragma once

#include "pluginmanager/toolkit/AnimationDataPMGUI.h"

namespace PM {

// One property of an object on its way between two values.
struct AnimationContainerPMGUI {
    AnimationType type = AnimationType::Move;
    EasePMGUI ease = EasePMGUI::Linear;
    float animationTime = 0; // seconds
    engine::Vector3 from;
    engine::Vector3 to;

    // Shows that moment. False outside of its time, where it keeps its first or last value.
    bool MoveTo(engine::Transform& transform, float elapsedTime) const;
};

} // namespace PM
