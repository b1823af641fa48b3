#pragma once

#include <string>

namespace Benchmarking {

// What was measured of the player's machine.
class ResultSaver {
public:
    static bool IsBenchmarkDone();
    static float ReadRecord(const std::string& parameterID); // 0, and an error, when there is none
};

} // namespace Benchmarking
