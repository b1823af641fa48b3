#pragma once

#include <stdexcept>
#include <string>

namespace engine {

// Thrown by Check: the program itself is wrong, not its input.
class CheckFailed : public std::logic_error {
public:
    using std::logic_error::logic_error;
};

[[noreturn]] void FailCheck(const char* text);

// Throws with the given text unless the condition holds, in every build.
inline void Check(bool condition, const char* text) {
    if (!condition) [[unlikely]]
        FailCheck(text);
}

} // namespace engine
