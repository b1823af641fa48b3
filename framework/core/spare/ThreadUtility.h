#pragma once

#include "engine/base/Answer.h"

#include <functional>

namespace Nembrio::Utility {

// The way to the main thread, and threads of their own for long work. Short work belongs to
// engine::InBackground.
class ThreadUtility {
public:
    static bool IsMainThread() { return engine::IsMainThread(); }

    // At once on the main thread; from any other in the next frame, in order.
    static void ExecuteOnMainThread(std::function<void()> callback);

    // Runs the method on a new thread, logs how it ended and then calls back there.
    static void RunMethodInThread(engine::Delegate<void()> method, std::function<void()> callback = {});
    // The same for a method whose work ends later. The callback comes on the main thread.
    static void RunMethodInThreadAsync(engine::Delegate<engine::Answer<>()> method,
                                       std::function<void()> callback = {});
};

} // namespace Nembrio::Utility
