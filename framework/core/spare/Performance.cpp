/*
 * Measures the time between two calls with the same key and logs it in seconds and frames.
 * EndExecution takes the start time out again, so the key can then be used anew.
 */
#include "framework/core/spare/Performance.h"

#include "framework/core/logging/Log.h"

#include <chrono>
#include <unordered_map>

namespace Nembrio::Diagnostics {

namespace {

using SteadyClock = std::chrono::steady_clock;

std::unordered_map<std::string, SteadyClock::time_point>& Starts() {
    // Never deleted, so that measuring still works while static objects are destroyed at exit.
    static auto& starts = *new std::unordered_map<std::string, SteadyClock::time_point>;
    return starts;
}

} // namespace

void Performance::StartExecution(const std::string& key) {
    // A second start with the same key leaves the first time in place.
    if (!Starts().try_emplace(key, SteadyClock::now()).second)
        Log::InfoFormat("The key {0} already is measured. ignoring", key);
}

void Performance::EndExecution(const std::string& key) {
    auto start = Starts().extract(key);
    if (start.empty()) {
        Log::InfoFormat("The key {0} already not being currently measured. ignoring", key);
        return;
    }
    // A measured 0.05 seconds is logged as about 3 frames: 0.05 / (1 / 60) = 3.
    constexpr double frame = 1 / 60.0;
    double seconds = std::chrono::duration<double>(SteadyClock::now() - start.mapped()).count();
    Log::InfoFormat("Execution of {0} ended. Measured time: {1}. Approx: {2} 60FPS frames", key, seconds,
                    seconds / frame);
}

} // namespace Nembrio::Diagnostics
