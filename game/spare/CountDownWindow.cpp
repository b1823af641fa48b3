/*
 * Runs a count as a routine that shows one message per number, and reports its end through two
 * events. A finish comes from the closing of the last message, not from the routine, so stopping
 * the routine alone can't prevent it. The number in run does: each start and each stop raises it,
 * and a message with an older number is ignored.
 */
#include "game/spare/CountDownWindow.h"

#include "engine/scene/Scene.h"
#include "game/ui/messages/MessagesWindow.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(CountDownWindow) {
    c.Base<Component>().METHOD(StopCountDown);
}

Handle<CountDownWindow> CountDownWindow::Init() {
    Handle<CountDownWindow> found = scenes.Find<CountDownWindow>();
    return found ? found : scenes.Active()->Create("CountDownController")->Add<CountDownWindow>();
}

void CountDownWindow::PlayCountDown() {
    running.Stop();
    CountDownRunning = true;
    // Raised before the routine starts, because the last message copies the number from there.
    ++run;
    running = Start(CountDown());
}

void CountDownWindow::PlayCountDown(Callback onFinished, Callback onCancelled) {
    if (onFinished) callbacks.push_back(CountdownFinished.Add(std::move(onFinished)));
    if (onCancelled) callbacks.push_back(CountdownCanceled.Add(std::move(onCancelled)));
    PlayCountDown();
}

void CountDownWindow::StopCountDown() {
    running.Stop();
    CountDownRunning = false;
    // If the count had the number 4, its last message holds 4 while run is now 5, so its closing
    // can't report a finish after the cancel.
    ++run;
    End(CountdownCanceled);
}

Routine CountDownWindow::CountDown() {
    for (int number = 3; number >= 1; --number) {
        auto message = Make<MessageBase>(std::to_string(number));
        message->priority = number;
        if (number == 1) {
            message->OnFinished = {this, [this, own = run] {
                                       if (own == run) End(CountdownFinished);
                                   }};
        }
        MessagesWindow::Init()->DisplayMessage("countdown", message);
        co_await RealSeconds(1);
    }
}

// A callback may start the next count, whose callbacks then stay.
void CountDownWindow::End(const Event<>& outcome) {
    // The local keeps these subscriptions until Raise has returned, and then lets them go.
    std::vector<Subscription> ending = std::exchange(callbacks, {});
    outcome.Raise();
}

} // namespace Lotmark
