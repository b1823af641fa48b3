#include "engine/online/link/QuicFault.h"

#include <dlfcn.h>
#include <string_view>

// Takes the place of the system's own function, and passes on to it what is not of ngtcp2.
extern "C" [[noreturn]] void FailAssertion(const char* condition, const char* file, unsigned line,
                                           const char* function) asm("__assert_fail");
void FailAssertion(const char* condition, const char* file, unsigned line, const char* function) {
    if (std::string_view(file).starts_with("ngtcp2_")) throw engine::online::QuicFault(condition);
    static auto next = reinterpret_cast<decltype(&FailAssertion)>(dlsym(RTLD_NEXT, "__assert_fail"));
    next(condition, file, line, function);
    __builtin_unreachable();
}
