#pragma once

#include <string>

namespace Lotmark {

// The moment at which the players of a joint mission set off. They agree on it through a property of the
// room.
class SharedCountdown {
public:
    // Takes the room's time where that leaves between the least and the most seconds, and else writes a new
    // one.
    SharedCountdown(std::string propertyKey, float minSeconds, float maxSeconds);

    double TimeToStart() const; // seconds
    void Follow();              // takes over what another player has written since

private:
    std::string key;
    float maxSeconds;
    double startTime = 0; // on the room's clock
};

} // namespace Lotmark
