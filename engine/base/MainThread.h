#pragma once

#include "engine/base/Check.h"

#include <functional>

namespace engine {

// The road by which other threads reach the main thread: one queue, emptied once a frame.

bool IsMainThread();

// Debug builds throw when what belongs to the main thread is used on another one.
inline void CheckMainThread() {
#ifdef ENGINE_DEBUG
    Check(IsMainThread(), "this belongs to the main thread");
#endif
}

// Runs the callback on the main thread when the queue is next emptied, in the order of posting.
void Post(std::function<void()> callback);

// The same, but at once when the caller is on the main thread already.
void Run(std::function<void()> callback);

// Empties the queue; the frame calls it. What is posted meanwhile waits for the next time. A callback that
// throws is logged and the others go on.
void RunPosted();

} // namespace engine
