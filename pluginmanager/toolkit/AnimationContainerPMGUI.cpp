/*
 * Works out one property's value at a given moment and writes it to the transform, also before the
 * start and after the end.
 */
#include "pluginmanager/toolkit/AnimationContainerPMGUI.h"

namespace PM {

using namespace engine;

bool AnimationContainerPMGUI::MoveTo(Transform& transform, float elapsedTime) const {
    // With a time of 2, -0.1 shows the first value, 2 still counts as within, and 2.5 shows the
    // last. A time of 0 is never within and shows the last value from 0 on, without calling the
    // equation.
    bool isWithin = elapsedTime >= 0 && elapsedTime <= animationTime && animationTime > 0;
    Vector3 value = elapsedTime < 0 ? from : to;
    if (isWithin) value = EquationsPMGUI::ChangeVector(elapsedTime, from, to - from, animationTime, ease);
    switch (type) {
    case AnimationType::Move: transform.SetLocalPosition(value); break;
    case AnimationType::Scale: transform.SetLocalScale(value); break;
    case AnimationType::Rotate: transform.SetLocalAngles(value); break;
    }
    return isWithin;
}

} // namespace PM
