/*
 * Sorts the displays once, hides all but the first, then runs an endless coroutine that fades from
 * one to the next and wraps round at the end.
 */
#include "game/ui/spare/AnimatedStarDisplay.h"

#include "engine/base/Clock.h"
#include "engine/base/Maths.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(AnimatedStarDisplay) {
    c.Base<Component>().FIELD(animationTime).FIELD(displayTime).FIELD(starLabels);
}

void AnimatedStarDisplay::OnStarted() {
    std::ranges::stable_sort(starLabels, std::greater(),
                             [](const Handle<StarDisplay>& label) { return label->StarCount(); });
    // A single display has nothing to change with, and the wrap in Cycle needs a list that is not
    // empty.
    if (starLabels.size() < 2) return;
    for (std::size_t i = 1; i < starLabels.size(); ++i) starLabels[i]->SetOpacity(0);
    Start(Cycle());
}

Routine AnimatedStarDisplay::Cycle() {
    // Gives the first display half a turn more: 4.5 seconds instead of 3 by default.
    co_await RealSeconds(displayTime / 2);
    for (std::size_t index = 0;;) {
        co_await RealSeconds(displayTime);
        // Started without waiting, so the old display fades out while the next fades in.
        Start(ChangeOpacity(starLabels[index], 0, animationTime));
        index = (index + 1) % starLabels.size();
        co_await ChangeOpacity(starLabels[index], 1, animationTime);
    }
}

// Each step starts from the last, so most of the change comes early.
Routine AnimatedStarDisplay::ChangeOpacity(Handle<StarDisplay> display, float to, float time) {
    for (float elapsed = 0; elapsed < time; elapsed += Clock::UnscaledFrameTime()) {
        // From 0 to 1 with shares of 0.25 and then 0.5, the opacity is 0.25 and then 0.625. A time
        // of zero skips the loop, so nothing is divided by it.
        display->SetOpacity(Lerp(display->Opacity(), to, elapsed / time));
        co_await NextFrame();
    }
    display->SetOpacity(to);
}

} // namespace Lotmark
