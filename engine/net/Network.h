#pragma once

#include "engine/base/Answer.h"

#include <chrono>

namespace engine {

// Tells whether the machine reaches others. Tests set the answers themselves.
class Network {
public:
    // Whether a connection beyond the machine itself is up; asks the system, at once.
    bool IsConnected() const;

    // Whether the name of a host resolves, asked on a worker: false after 3 seconds at the latest.
    Answer<bool> LookUp(std::string host) const;
    // The same by the last answer. Starts a new look-up when that is older than 30 seconds; before the first
    // answer it says whether there is a connection.
    bool Resolves(const std::string& host);

    std::optional<bool> pretendConnected;
    std::optional<bool> pretendResolves;

private:
    std::string lastHost;
    std::optional<bool> lastAnswer;
    std::optional<Answer<bool>> running;
    std::chrono::steady_clock::time_point askedAt;
};

inline Network network;

} // namespace engine
