#pragma once

#include "engine/base/Files.h"
#include "engine/online/Servers.h"
#include "engine/online/client/Carrier.h"

#include <memory>

namespace engine::online {

// A carrier to the first of these servers that answers, with a socket and a thread of its own. The thread
// ends by itself after it is closed. Nothing here blocks.
std::shared_ptr<Carrier> DialServers(std::vector<RegionServer>, Path keyFile);

// For the end of the program: waits, a second at most, until what closed carriers were given has arrived.
void AwaitGoodbyes();

} // namespace engine::online
