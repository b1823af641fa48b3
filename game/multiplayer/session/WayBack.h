#pragma once

#include "engine/online/RoomClient.h"

#include <optional>

namespace Lotmark::Multiplayer {

// For a player who is on his own because no server answered. It knocks there now and then, and brings him
// into a room as soon as one opens.
class WayBack {
public:
    WayBack();

    void Open();
    bool Close(); // false if it was closed
    void Seek();  // each frame

private:
    bool isOpen = false;
    double nextKnock = 0;                 // real time
    std::optional<double> answeringSince; // real time
    engine::online::RoomClient client;
    engine::Subscription hearing;
};

} // namespace Lotmark::Multiplayer
