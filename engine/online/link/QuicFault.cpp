#include "engine/online/link/QuicFault.h"

#include <dlfcn.h>
#include <string_view>

// Both take the place of the system's own functions, and pass on to them what is not of ngtcp2.
extern "C" [[noreturn]] void FailAssertion(const char* condition, const char* file, unsigned line,
                                           const char* function) asm("__assert_fail");
void FailAssertion(const char* condition, const char* file, unsigned line, const char* function) {
    if (std::string_view(file).starts_with("ngtcp2_")) throw engine::online::QuicFault(condition);
    static auto next = reinterpret_cast<decltype(&FailAssertion)>(dlsym(RTLD_NEXT, "__assert_fail"));
    next(condition, file, line, function);
    __builtin_unreachable();
}

// ngtcp2 calls it at places that it takes for unreachable.
extern "C" [[noreturn]] void Abort() asm("abort");
void Abort() {
    Dl_info caller;
    if (dladdr(__builtin_return_address(0), &caller) &&
        std::string_view(caller.dli_fname).find("libngtcp2.") != std::string_view::npos)
        throw engine::online::QuicFault("unreachable");
    static auto next = reinterpret_cast<decltype(&Abort)>(dlsym(RTLD_NEXT, "abort"));
    next();
    __builtin_unreachable();
}
