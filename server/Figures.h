#pragma once

#include "engine/online/server/RoomServer.h"

namespace server {

// Tells the operator what his server is doing.
class Figures {
public:
    // Rooms and players now; all else since the last line.
    std::string NextLine(const engine::online::RoomServer&);

private:
    std::uint64_t deliveries = 0;
    engine::online::RoomServer::Moves moves;
    std::array<std::uint64_t, std::size_t(engine::online::DropReason::Count)> dropped{};
};

} // namespace server
