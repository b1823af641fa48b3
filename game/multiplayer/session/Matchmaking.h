#pragma once

#include <string>

namespace Lotmark::Multiplayer {

// What keeps players of unlike machines in rooms of their own.
class Matchmaking {
public:
    static std::string CalculateQuery(); // joins the version
    static std::string PerformanceSymbol();
};

} // namespace Lotmark::Multiplayer
