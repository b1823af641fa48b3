#pragma once

namespace Lotmark::Weather {

// The sky that the players of a server's room have in common. It follows from the room's clock alone, so
// nobody tells it to anybody.
class RoomSky {
public:
    // In such a room, on a level without a weather of its own.
    static bool IsShared();

    // 0 is sunrise, 0.5 sunset: of a day of so many seconds that began at this hour, and whose night passes
    // so much faster.
    static double Hour(double startingTime, double dayLength, double nightHaste);

    // Seconds since the last storm began, or less than 0 before it does. There is one in each period, which
    // begins after the delay, and up to so much later.
    static double SinceStormBegan(double delay, double randomDelay, double stormLength);
};

} // namespace Lotmark::Weather
