/*
 * Plays a count and a pulse of scale as two routines side by side on the owner, which both advance
 * by unscaled frame time. Play starts the pair, and running tells Finish whether there is anything
 * to cut short. Attach must come first, since the routines use the owner, transform and delegate
 * it stores.
 */
#include "game/ui/labels/CountAnimation.h"

#include "engine/base/Maths.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(CountAnimation) {}

void CountAnimation::Attach(Handle<Component> newOwner, Handle<engine::Transform> newScaled,
                            Delegate<void(int)> newShow) {
    owner = newOwner;
    scaled = newScaled;
    show = std::move(newShow);
    // Attaching in the middle of a pulse would make the swollen scale the one to return to.
    baseScale = scaled->LocalScale();
}

void CountAnimation::Play(int from, int to, float seconds, const Pulse& pulse) {
    lastTarget = to;
    running += 2;
    owner->Start(Scale(pulse));
    owner->Start(Count(from, to, seconds));
}

void CountAnimation::Finish() {
    // The counter is cleared here because stopped routines never reach their own decrement.
    if (std::exchange(running, 0) == 0) return;
    owner->StopRoutines();
    if (!scaled) return;
    scaled->SetLocalScale(baseScale);
    show(lastTarget);
}

// Each step starts where the last one ended, so the count is quick at first and slows down.
Routine CountAnimation::Count(int from, int to, float seconds) {
    // From 0 to 100 in 0.5 s with frames of 0.1 s, it shows 0, 20, 52, 80 and 96.
    int current = from;
    for (float elapsed = 0; elapsed < seconds; elapsed += Clock::UnscaledFrameTime()) {
        current = int(std::lerp(double(current), double(to), double(elapsed / seconds)));
        show(current);
        co_await NextFrame();
    }
    // Truncation and a last share below 1 leave the loop short of the target; with zero seconds it
    // does not run at all.
    show(to);
    --running;
}

// The pulse is taken by value, as the routine outlives the reference that Play was given.
Routine CountAnimation::Scale(Pulse pulse) {
    for (float elapsed = 0; elapsed < pulse.seconds; elapsed += Clock::UnscaledFrameTime()) {
        scaled->SetLocalScale(Lerp(scaled->LocalScale(), pulse.scale, elapsed / pulse.seconds));
        co_await NextFrame();
    }
    engine::Wait hold =
        pulse.holdClock == HoldClock::Game ? Seconds(pulse.holdSeconds) : RealSeconds(pulse.holdSeconds);
    co_await hold;
    scaled->SetLocalScale(baseScale);
    --running;
}

} // namespace Lotmark
