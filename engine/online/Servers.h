#pragma once

#include "engine/online/link/ServerAddress.h"

#include <optional>
#include <vector>

namespace engine::online {

// The server that was named at the start. It stands for every region; without it those of
// content/Online/regions.json serve.
inline std::optional<ServerAddress> chosenServer;

// This program is that server, so its rooms end with it.
inline bool isServing = false;

struct RegionServer {
    std::string region;
    ServerAddress address;
};

// The servers of a region, or of all for an empty name. With none at all the game plays offline.
std::vector<RegionServer> KnownServers(const std::string& region = {});

} // namespace engine::online
