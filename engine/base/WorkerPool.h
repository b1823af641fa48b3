#pragma once

#include <functional>
#include <stop_token>
#include <string>
#include <thread>

namespace engine {

// Runs the work on one of a few shared threads, in order of asking as far as they are free. Work that throws
// is logged. While time is simulated, the call waits for it.
void RunOnPool(std::function<void()> work);

// A thread of one's own, for work that goes on for long. It starts at once; its end is waited for when this
// object goes, after the work was asked to stop.
class NamedThread {
public:
    NamedThread() = default;
    // The name shows in debuggers, at most 15 letters of it. The work looks at the token to learn that it
    // should stop.
    NamedThread(std::string name, std::function<void(std::stop_token)> work);

    bool IsRunning() const { return thread.joinable(); }
    void RequestStop() { thread.request_stop(); }
    void Join();

private:
    std::jthread thread;
};

} // namespace engine
