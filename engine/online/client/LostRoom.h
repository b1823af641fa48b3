#pragma once

#include "engine/online/Room.h"
#include "engine/online/wire/Protocol.h"

namespace engine::online {

// The room out of which this program was thrown last, by its line or its server, or which his friends have
// elsewhere. All who were in it ask for it again, so whoever comes first opens it anew for the others if it
// is gone.
struct LostRoom {
    static constexpr Time Remembered = std::chrono::minutes(1);

    std::string name;
    RoomOptions options;
    Time since; // SteadyNow
};
inline std::optional<LostRoom> lostRoom;

} // namespace engine::online
