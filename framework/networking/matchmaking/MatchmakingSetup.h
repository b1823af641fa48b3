#pragma once

#include "framework/networking/matchmaking/MatchmakingQuery.h"

#include <map>

namespace Nembrio::Networking {

// One property of the room that this client would create.
struct MatchmakingParameter {
    MatchmakingParameter(int value) : intValue(value), type(ParameterKind::Int) {}
    MatchmakingParameter(std::string value) : stringValue(std::move(value)), type(ParameterKind::Text) {}

    int intValue = 0;
    std::string stringValue;
    ParameterKind type;
};

// What custom matchmaking looks for, query after query, and how it describes a room of its own. A faulty
// entry is logged and left out.
class MatchmakingSetup {
public:
    explicit MatchmakingSetup(std::string bucket) : bucket(std::move(bucket)) {}

    void SetParameter(PARAMETER_ID id, MatchmakingParameter parameter); // once for each id
    // Its conditions must fit the parameters that are set.
    void AddMatchmakingQuery(MatchmakingQuery query);

    const std::map<PARAMETER_ID, MatchmakingParameter>& parameters() const { return ownRoom; }
    const std::vector<MatchmakingQuery>& queries() const { return added; }

    std::string bucket; // the lobby's name

private:
    bool Fits(const ParamCondition& condition) const;

    std::map<PARAMETER_ID, MatchmakingParameter> ownRoom;
    std::vector<MatchmakingQuery> added;
};

} // namespace Nembrio::Networking
