/*
 * Play starts a slide that OnLateFrame carries out by GameTime; the mission's clock is noted
 * beside it so that TakeBack can tell whether a rewind went back before the call.
 */
#include "game/world/props/course/PerLevelSimpleAnimation.h"

#include "game/common/Moment.h"
#include "game/common/properties/SharedProperties.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(PerLevelSimpleAnimation) {
    c.Base<Component>().FIELD(objectToAnimate).FIELD(startPosition).FIELD(endPosition).FIELD(lenght);
    c.METHOD(Play);
}

void PerLevelSimpleAnimation::OnCreated() {
    Moment::WentBack.Add(this, &PerLevelSimpleAnimation::TakeBack);
}

void PerLevelSimpleAnimation::Play() {
    startTime = GameTime();
    playedAt = SharedProperties::ElapsedTime()->Value();
    isAnimating = true;
}

void PerLevelSimpleAnimation::TakeBack() {
    // Played at 30 and rewound to 20, the slide is undone; rewound to 35, it stays.
    if (!playedAt || *playedAt <= SharedProperties::ElapsedTime()->Value()) return;
    playedAt.reset();
    isAnimating = false;
    objectToAnimate->Transform().SetLocalPosition(startPosition);
}

void PerLevelSimpleAnimation::OnLateFrame() {
    if (!isAnimating) return;
    // A lenght of 0 or less puts the object at the end in the next late frame, without a division
    // by zero.
    float progress = lenght > 0 ? Clamp01(float(GameTime() - startTime) / lenght) : 1;
    objectToAnimate->Transform().SetLocalPosition(Lerp(startPosition, endPosition, progress));
    isAnimating = progress < 1;
}

} // namespace Lotmark
