#pragma once

#include "engine/base/Event.h"

#include <array>
#include <optional>

namespace Lotmark::Multiplayer {

// For a player who is alone in a room of a server, though others play there: in a full room, or in one that
// was opened in the same moment as his. He is told, and brought to them once they have a free seat. Friends
// whom dying servers have parted are brought together too.
class Company {
public:
    static void TellWhyAlone();       // on the road
    static void TellWhetherHeStays(); // each frame in which he plays in a room
    void Seek();                      // the same, once he has done so for a while
    void SeekNow() { nextLook = 0; }

    static bool IsFree(); // so that he misses nothing by changing rooms
    // Neither does who waits at a table for friends who are not in his room.
    static bool MissesNothing();
    // At the table of a joint mission. He keeps his seat when he comes back to his friends.
    static bool AwaitsFriends();
    // He is free or awaits friends, and also at rest, unless he has been expected for a while.
    static bool CanLeave(double expectedSince);

private:
    static bool IsAtRest();
    void Join();

    double nextLook = 0;                 // real time
    std::optional<double> expectedSince; // real time; they have a seat for him
    bool isByFriends = false;            // from whom he was parted
    std::array<engine::Subscription, 2> finding;
};

} // namespace Lotmark::Multiplayer
