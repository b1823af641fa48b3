#pragma once

#include "engine/base/Answer.h"
#include "engine/base/Clock.h"
#include "engine/device/OutsideScreen.h"
#include "engine/scene/Component.h"

namespace PM {

constexpr float longestSilence = 20; // seconds in which a partner may answer
constexpr float longestStop = 4;     // seconds for which the game may stand still until he does

template <class T>
engine::Routine LosePatience(engine::Answer<T> answer, float longestWait) {
    for (float waited = 0; waited < longestWait && !answer.IsDone();) {
        co_await engine::NextFrame();
        if (!engine::OutsideScreen::IsAnyOpen()) waited += engine::Clock::UnscaledFrameTime();
    }
    answer.Fail("no answer came");
}

// A partner's answer, which fails when it doesn't come: he can then be asked anew. The time in which the
// player himself decides on the partner's screen doesn't count.
template <class T>
engine::Answer<T> InTime(engine::Component& owner, engine::Answer<T> answer,
                         float longestWait = longestSilence) {
    owner.Start(LosePatience(answer, longestWait));
    return answer;
}

// The same for a reply that comes as an event.
class AwaitedReply {
public:
    template <class Owner>
    void Begin(Owner& owner, void (Owner::*fail)(), float longestWait = longestSilence) {
        End();
        reply = {};
        InTime(owner, reply, longestWait).Then(&owner, [&owner, fail](const engine::Answer<>& given) {
            if (!given.Succeeded()) (owner.*fail)();
        });
    }
    void End() { reply.Give(); } // it has come, or nobody waits any more

private:
    engine::Answer<> reply;
};

} // namespace PM
