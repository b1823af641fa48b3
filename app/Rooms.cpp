/*
 * Chooses the server for the rooms from --join or --host, and with --host also runs that server on
 * a thread of its own.
 */
#include "app/Rooms.h"

#include "engine/online/Servers.h"
#include "engine/online/link/Dialer.h"
#include "engine/online/link/Host.h"

#include <iostream>

namespace app {

using namespace engine;

// Defined here, where Host is a complete type, which unique_ptr needs to delete it.
Rooms::Rooms() = default;

Rooms::~Rooms() {
    online::AwaitGoodbyes();
    if (!host) return;
    host->Stop();
    // The thread uses the host, so it has to end before the members are destroyed.
    serving.join();
}

bool Rooms::Open(const Arguments& arguments) try {
    if (!arguments.join.empty()) online::chosenServer = online::ServerAddress::Parse(arguments.join);
    if (!arguments.host) return true;
    host = std::make_unique<online::Host>(*arguments.host, folders.data / "server.key");
    serving = std::thread(&online::Host::Run, host.get());
    online::chosenServer = host->AddressOnThisMachine();
    online::isServing = true;
    std::cout << "Others join with: " << host->JoinCommand() << std::endl;
    return true;
} catch (const std::runtime_error& error) {
    std::cerr << error.what() << '\n';
    return false;
}

} // namespace app
