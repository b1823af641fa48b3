#pragma once

#include "engine/online/link/Host.h"

namespace server {

// Tells the operator what his server is doing.
class Figures {
public:
    // Rooms and players now; all else since the last line.
    std::string NextLine(engine::online::Host&);

private:
    std::uint64_t deliveries = 0, sent = 0, cameBack = 0, refused = 0;
    std::array<std::uint64_t, std::size_t(engine::online::DropReason::Count)> dropped{};
};

} // namespace server
