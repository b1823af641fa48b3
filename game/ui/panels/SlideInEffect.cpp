/*
 * Runs coroutines that move the element's anchored position between its base place and an offset
 * from it. Each start builds a routine and hands it to Begin, which keeps at most one running. The
 * routine calls Advance once a frame, and playingTime is the clock they share, so it must go back
 * to 0 before each way.
 */
#include "game/ui/panels/SlideInEffect.h"

#include "framework/core/Core.h"
#include "framework/core/services/ITarselHostService.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(SlideInEffect) {
    c.Base<UiComponent>();
    c.FIELD(waitingTime).FIELD(playTime).FIELD(hideOffsetX).FIELD(hideOffsetY).FIELD(showOffset);
    c.FIELD(useTarselHost).METHOD(StartEffectWithRevind);
}

void SlideInEffect::OnCreated() {
    UiComponent::OnCreated();
    if (playTime <= 0) playTime = 0.1f;
}

Vector2 SlideInEffect::BasePosition() {
    // Read once and kept: a later slide may start while the element is hidden or halfway, and
    // reading again would shift its home.
    if (!basePosition) basePosition = Rect().AnchoredPosition();
    return *basePosition;
}

void SlideInEffect::StartEffect(Callback finished) {
    Begin(Slide(HiddenPosition(), BasePosition(), std::move(finished)));
}

void SlideInEffect::StartEffectBackward(Callback finished) {
    Begin(Slide(BasePosition(), HiddenPosition(), std::move(finished)));
}

void SlideInEffect::StartEffectWithRevind() {
    Begin(SlideOutAndBack());
}

void SlideInEffect::Begin(Routine slide) {
    // Two routines at once would both write the position and playingTime.
    playingRoutine.Stop();
    playingRoutine =
        useTarselHost ? Core::TarselHost()->StartRoutine(std::move(slide)) : Start(std::move(slide));
}

// False once it has arrived.
bool SlideInEffect::Advance(Vector2 from, Vector2 to) {
    // Time is added before the test, so the last step lands exactly on the goal: with playTime 1
    // and frames of 0.25 the shares are 0.25, 0.5, 0.75, then the goal itself.
    playingTime += FrameTime();
    bool isOnItsWay = playingTime < playTime;
    Rect().SetAnchoredPosition(isOnItsWay ? Lerp(from, to, playingTime / playTime) : to);
    return isOnItsWay;
}

Routine SlideInEffect::Slide(Vector2 from, Vector2 to, Callback finished) {
    // Placed before the wait, so the element spends waitingTime at its starting point.
    Rect().SetAnchoredPosition(from);
    co_await Seconds(waitingTime);
    playingTime = 0;
    while (Advance(from, to)) co_await NextFrame();
    if (finished) finished();
}

Routine SlideInEffect::SlideOutAndBack() {
    Vector2 base = BasePosition();
    Vector2 out = base + Vector2{showOffset, 0};
    playingTime = 0;
    while (Advance(base, out)) co_await NextFrame();
    co_await Seconds(waitingTime);
    playingTime = 0;
    while (Advance(out, base)) co_await NextFrame();
}

} // namespace Lotmark
