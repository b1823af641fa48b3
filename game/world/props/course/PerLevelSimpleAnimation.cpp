#include "game/world/props/course/PerLevelSimpleAnimation.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(PerLevelSimpleAnimation) {
    c.Base<Component>().FIELD(objectToAnimate).FIELD(startPosition).FIELD(endPosition).FIELD(lenght);
    c.METHOD(Play);
}

void PerLevelSimpleAnimation::Play() {
    startTime = GameTime();
    isAnimating = true;
}

void PerLevelSimpleAnimation::OnLateFrame() {
    if (!isAnimating) return;
    float progress = lenght > 0 ? Clamp01(float(GameTime() - startTime) / lenght) : 1;
    objectToAnimate->Transform().SetLocalPosition(Lerp(startPosition, endPosition, progress));
    isAnimating = progress < 1;
}

} // namespace Lotmark
