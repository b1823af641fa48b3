#pragma once

#include <cstddef>

namespace engine {

// How the heap deals with large buffers.
class Heap {
public:
    // At the program's start: they go back to the system with their end. By itself the heap would soon keep
    // even tens of megabytes.
    static void KeepLittle();

    // Before the main thread or the graphics driver makes a buffer of so many bytes, best a frame before.
    // Some machines need 50 ms to hand out 20 MB of memory; in large pages 4, and a worker sees to them.
    static void PrepareLarge(std::size_t bytes);
};

} // namespace engine
