/*
 * Builds a room filter from either one raw text or a list of conditions.
 */
#include "framework/networking/matchmaking/MatchmakingQuery.h"

#include "engine/base/Text.h"
#include "framework/core/logging/Log.h"

#include <algorithm>

namespace Nembrio::Networking {

using namespace engine;

void MatchmakingQuery::AddParamCondition(ParamCondition condition) {
    if (rawText) return Log::Error("A query with a raw text takes no conditions");
    // A second condition for an id is dropped, so the first one stays.
    if (std::ranges::count(added, condition.id, &ParamCondition::id) > 0) {
        return Log::Error("THIS PARAMETER ALLREADY CONTINES CONDITION FOR THIS QUERRY: " +
                          NameOf(condition.id));
    }
    added.push_back(std::move(condition));
}

std::string MatchmakingQuery::queryRaw() const {
    if (rawText) return *rawText;
    std::vector<std::string> texts;
    for (const ParamCondition& condition : added) texts.push_back(condition.rawQuery);
    // Conditions "C0 = 3" and "C1 = 5" give "C0 = 3 AND C1 = 5", so a room must meet both.
    return Join(texts, " AND ");
}

} // namespace Nembrio::Networking
