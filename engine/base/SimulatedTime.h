#pragma once

#include <atomic>

namespace engine {

// Set by a test that moves time on by itself. Each run of it then goes like the last one, however busy the
// machine: what is asked of other threads is done when the call returns, and a TimeLimit counts looks.
inline std::atomic<bool> isTimeSimulated = false;

} // namespace engine
