/*
 * Moves an object along a straight line and starts over after each round.
 */
#include "engine/animation/LoopingMove.h"

#include "engine/render/EnabledList.h"

namespace engine {

DESCRIBE(LoopingMove) {
    c.Name("LoopingMove").Base<Component>();
    c.FIELD(from).FIELD(to).FIELD(seconds);
}

void LoopingMove::OnEnabled() {
    EnabledList<LoopingMove>::Add(this);
}
void LoopingMove::OnDisabled() {
    EnabledList<LoopingMove>::Remove(this);
}

void LoopingMove::Advance(float step) {
    if (seconds <= 0) return;
    // The overshoot is kept: at 1.9 of 2 seconds, a step of 0.3 leads to 0.2.
    time = std::fmod(time + step, seconds);
    Transform().SetLocalPosition(Lerp(from, to, time / seconds));
}

} // namespace engine
