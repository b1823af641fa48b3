#pragma once

#include <cstddef>
#include <malloc.h>

#ifdef __SANITIZE_ADDRESS__
extern "C" std::size_t __sanitizer_get_current_allocated_bytes();
#endif

namespace engine {

// What the program holds on the heap. The address checks bring a heap of their own.
inline double HeapBytes() {
#ifdef __SANITIZE_ADDRESS__
    return double(__sanitizer_get_current_allocated_bytes());
#else
    const struct mallinfo2 heap = mallinfo2();
    return double(heap.uordblks + heap.hblkhd);
#endif
}

} // namespace engine
