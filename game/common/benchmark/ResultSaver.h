#pragma once

#include <string>

namespace Benchmarking {

// Grades what is measured of the player's machine, and keeps it in the preferences.
class ResultSaver {
public:
    static constexpr const char* frameRateID = "FPS"; // its grade names a performance tier

    static bool IsBenchmarkDone();
    // A grade that the player has chosen himself has no record.
    static bool HasRecord(const std::string& parameterID);
    // Without a record these give 0 and the empty text, and an error.
    static float ReadRecord(const std::string& parameterID);
    static std::string ReadMark(const std::string& parameterID);
    static bool HasMark(const std::string& parameterID);

    static void SaveResult(const std::string& parameterID, float result);
    static void SaveMark(const std::string& parameterID, const std::string& mark);
    static void SaveDone();
};

} // namespace Benchmarking
