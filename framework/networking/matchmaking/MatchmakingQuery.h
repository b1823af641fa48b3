#pragma once

#include "framework/networking/matchmaking/ParamCondition.h"

namespace Nembrio::Networking {

// One way to look for a room, and how long to stay with it.
class MatchmakingQuery {
public:
    explicit MatchmakingQuery(float TTL) : TTL(TTL) {}
    // A whole filter, which takes no further conditions.
    MatchmakingQuery(float TTL, std::string rawText) : TTL(TTL), rawText(std::move(rawText)) {}

    void AddParamCondition(ParamCondition condition); // one for each id
    const std::vector<ParamCondition>& conditions() const { return added; }
    std::string queryRaw() const;

    float TTL; // seconds in a room that does not fill

private:
    std::optional<std::string> rawText;
    std::vector<ParamCondition> added;
};

} // namespace Nembrio::Networking
