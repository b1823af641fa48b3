/*
 * Places the object each late frame by the share of the sweep that has passed, then turns round.
 */
#include "game/ui/spare/ArrowAnimation.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(ArrowAnimation) {
    c.Base<Component>().FIELD(objectToAnimate).FIELD(startPosition).FIELD(endPosition).FIELD(animationLenght);
}

void ArrowAnimation::OnStarted() {
    startTime = GameTime();
    if (objectToAnimate) objectToAnimate->SetLocalPosition(startPosition);
}

void ArrowAnimation::OnLateFrame() {
    if (!objectToAnimate) return;
    if (animationLenght <= 0) return objectToAnimate->SetLocalPosition(endPosition);
    float share = float(GameTime() - startTime) / animationLenght;
    // On the way back the share is mirrored: a quarter in, the object is still at 0.75.
    objectToAnimate->SetLocalPosition(Lerp(startPosition, endPosition, isLerpingDown ? share : 1 - share));
    if (share < 1) return;
    // Counted from now, so time beyond the sweep's end is dropped.
    startTime = GameTime();
    isLerpingDown = !isLerpingDown;
}

} // namespace Lotmark
