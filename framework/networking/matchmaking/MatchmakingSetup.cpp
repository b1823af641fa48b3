/*
 * Collects the room's parameters and the queries to try, checking each query as it is added. A
 * parameter must therefore be set before a query that names it.
 */
#include "framework/networking/matchmaking/MatchmakingSetup.h"

#include "framework/core/logging/Log.h"

#include <algorithm>

namespace Nembrio::Networking {

void MatchmakingSetup::SetParameter(PARAMETER_ID id, MatchmakingParameter parameter) {
    // An existing entry is left untouched, so the first value wins.
    if (!ownRoom.emplace(id, std::move(parameter)).second)
        Log::Error("THIS ID IS ALREADY USED: " + NameOf(id));
}

void MatchmakingSetup::AddMatchmakingQuery(MatchmakingQuery query) {
    // Stops at the first misfit, and passes a query without conditions.
    if (std::ranges::all_of(query.conditions(), [this](auto& condition) { return Fits(condition); }))
        added.push_back(std::move(query));
}

bool MatchmakingSetup::Fits(const ParamCondition& condition) const {
    auto parameter = ownRoom.find(condition.id);
    if (parameter == ownRoom.end()) {
        Log::Error("CONDITION USING NOT EXISTING PARAMETER: " + NameOf(condition.id));
        return false;
    }
    // Raw text has no type, so only its id is checked.
    if (!condition.type || condition.type == parameter->second.type) return true;
    Log::Error("CONDITION IS FOR TYPE: " + NameOf(*condition.type) +
               " BUT PARAMETER IS TYPE: " + NameOf(parameter->second.type));
    return false;
}

} // namespace Nembrio::Networking
