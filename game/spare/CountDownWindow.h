#pragma once

#include "engine/scene/Component.h"

namespace Lotmark {

// Shows 3, 2 and 1 as messages, a real second apart, and tells when the last has gone.
class CountDownWindow final : public engine::Component {
    DESCRIBED(CountDownWindow)

public:
    using Callback = engine::Delegate<void()>;

    static engine::Handle<CountDownWindow> Init(); // the one; it is made when there is none
    inline static bool CountDownRunning = false;   // from a start until StopCountDown

    engine::Event<> CountdownFinished;
    engine::Event<> CountdownCanceled;

    void PlayCountDown();                                          // begins anew
    void PlayCountDown(Callback onFinished, Callback onCancelled); // one of them is called, once
    void StopCountDown();

private:
    engine::Routine CountDown();
    void End(const engine::Event<>& outcome);

    engine::RunningRoutine running;
    int run = 0; // tells the last message of this count from that of an earlier one
    std::vector<engine::Subscription> callbacks;
};

} // namespace Lotmark
