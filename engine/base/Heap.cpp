#include "engine/base/Heap.h"

#include "engine/base/WorkerPool.h"

#include <climits>
#include <cstdlib>
#include <malloc.h>
#include <sys/mman.h>

namespace engine {

void Heap::KeepLittle() {
    constexpr int megabyte = 1 << 20;
    mallopt(M_MMAP_THRESHOLD, 4 * megabyte);
    mallopt(M_TRIM_THRESHOLD, 32 * megabyte);
    mallopt(M_ARENA_MAX, 2); // or each worker keeps what it once needed
}

// What is freed at the end of the heap stays there for the next buffer.
void Heap::PrepareLarge(std::size_t bytes) {
    constexpr std::size_t page = 4096;
    mallopt(M_MMAP_THRESHOLD, INT_MAX);
    auto address = reinterpret_cast<std::uintptr_t>(std::malloc(bytes + page));
    if (address == 0) return KeepLittle();
    void* pages = reinterpret_cast<void*>((address + page - 1) / page * page);
    madvise(pages, bytes, MADV_HUGEPAGE);
    std::free(reinterpret_cast<void*>(address));
    KeepLittle();
    RunOnPool([=] { madvise(pages, bytes, MADV_POPULATE_WRITE); }); // leaves what may be there by now
}

} // namespace engine
