/*
 * Reduces the performance tier of the machine to one letter, which is the whole matchmaking query.
 */
#include "game/multiplayer/session/Matchmaking.h"

#include "framework/core/logging/Log.h"
#include "game/common/performance/PerformanceConfigNode.h"

namespace Lotmark::Multiplayer {

std::string Matchmaking::CalculateQuery() {
    std::string query = PerformanceSymbol();
    Nembrio::Log::Info("Matchmaking query: " + query);
    return query;
}

std::string Matchmaking::PerformanceSymbol() {
    std::string tier = Performance::PerformanceConfigNode::CurrentTier().ID;
    if (tier == "Lowest" || tier == "Low") return "L";
    if (tier == "Medium") return "M";
    // An ID outside the five known ones gives "U", so such a machine is not counted among the low,
    // medium or high ones.
    return tier == "High" || tier == "Ultra" ? "H" : "U";
}

} // namespace Lotmark::Multiplayer
