#pragma once

#include <cstddef>
#include <functional>

namespace engine {

// Does work(0) to work(count - 1) on this thread and on as many pool threads as are free, and returns once
// all is done. Work that throws is logged.
void InParallel(std::size_t count, std::function<void(std::size_t)> work);

} // namespace engine
