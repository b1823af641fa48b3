#pragma once

#include <string>

namespace Benchmarking {

// What was measured of the player's machine.
class ResultSaver {
public:
    static bool IsBenchmarkDone();
    static float ReadRecord(const std::string& parameterID);     // 0, and an error, when there is none
    static std::string ReadMark(const std::string& parameterID); // empty when there is none
    static void SaveMark(const std::string& parameterID, const std::string& grade);
};

} // namespace Benchmarking
