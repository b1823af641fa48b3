/*
 * Chains steps that answer through callbacks, either one after the other or all at once, and gives
 * one answer for the lot.
 */
#include "framework/data/Callbacks.h"

namespace Nembrio::Data {

namespace {

using Step = std::function<void(std::size_t, Callback)>;

void GoOnWith(std::size_t index, std::size_t count, std::shared_ptr<Step> step, Callback callback) {
    if (index == count) return Tell(callback, true);
    (*step)(index, [=](bool succeeded) {
        // A failure ends the chain; later steps are not begun.
        if (!succeeded) return Tell(callback, false);
        GoOnWith(index + 1, count, step, callback);
    });
}

} // namespace

Callback WithKey(const std::string& key, KeyCallback callback) {
    return [=](bool succeeded) { Tell(callback, key, succeeded); };
}

void InTurn(std::size_t count, Step step, Callback callback) {
    GoOnWith(0, count, std::make_shared<Step>(std::move(step)), std::move(callback));
}

void AllAtOnce(std::size_t count, const Step& step, Callback callback) {
    // Without steps nothing would call done.
    if (count == 0) return Tell(callback, true);
    Callback done = [callback, missing = count, allSucceeded = true](bool succeeded) mutable {
        allSucceeded &= succeeded;
        // Each step must answer exactly once: a missing answer leaves the callback waiting, and
        // the calls are not locked against each other.
        if (--missing == 0) Tell(callback, allSucceeded);
    };
    for (std::size_t i = 0; i < count; ++i) step(i, done); // copies of a delegate share what it captured
}

} // namespace Nembrio::Data
