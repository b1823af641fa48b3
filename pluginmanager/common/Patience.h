#pragma once

#include "engine/base/Answer.h"
#include "engine/base/Clock.h"
#include "engine/device/OutsideScreen.h"
#include "engine/scene/Component.h"

namespace PM {

template <class T>
engine::Routine LosePatience(engine::Answer<T> answer) {
    constexpr float longestWait = 20; // seconds
    for (float waited = 0; waited < longestWait && !answer.IsDone();) {
        co_await engine::NextFrame();
        if (!engine::OutsideScreen::IsAnyOpen()) waited += engine::Clock::UnscaledFrameTime();
    }
    answer.Fail("no answer came");
}

// A partner's answer, which fails when it doesn't come: he can then be asked anew. The time in which the
// player himself decides on the partner's screen doesn't count.
template <class T>
engine::Answer<T> InTime(engine::Component& owner, engine::Answer<T> answer) {
    owner.Start(LosePatience(answer));
    return answer;
}

} // namespace PM
