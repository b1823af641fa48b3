#pragma once

#include <array>
#include <cstdint>
#include <exception>
#include <string>

namespace engine {

// The functions that were running at some moment. Keeping one takes microseconds; the names are looked up
// later.
class CallStack {
public:
    // Of the caller.
    static CallStack Here();
    // Of the place that threw this exception; empty when it was never thrown.
    static CallStack OfThrow(const std::exception_ptr& error);

    bool IsEmpty() const { return count == 0; }
    // A line per function: "Namespace::Function (file:line)". The very first look-up may take a second: ask
    // for it off the main thread.
    std::string Text() const;
    // Prints the same to the console, names as the compiler stores them, without allocating.
    void PrintRaw() const;

private:
    static constexpr int MaxCount = 48;
    std::array<uintptr_t, MaxCount> addresses; // only the first count are set
    int count = 0;
};

// A class or function name as the compiler stores it, made readable.
std::string ReadableName(const char* mangled);

// The name of the function at this address, as "Radio::Tune"; empty when unknown. The first call is slow.
std::string SymbolName(const void* function);

// From now on a crash prints the call stack, and so does SIGALRM: a test that takes too long gets one.
void PrintCallStackOnCrash();

} // namespace engine
