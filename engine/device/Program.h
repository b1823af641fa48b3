#pragma once

#include <string>
#include <vector>

namespace engine {

// Starts another program by its name, without a shell and without waiting for its end. False when there is
// no such program.
bool StartProgram(const std::vector<std::string>& nameAndArguments);

} // namespace engine
