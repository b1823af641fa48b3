#pragma once

#include <ctime>

// Processor time of this thread, which a busy machine does not stretch.
inline double CpuMicroseconds() {
    timespec now;
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &now);
    return double(now.tv_sec) * 1e6 + double(now.tv_nsec) * 1e-3;
}
