#pragma once

#include "app/Arguments.h"

#include <memory>
#include <thread>

namespace engine::online {
class Host;
}

namespace app {

// Sees to --host and --join for as long as the game runs. With neither it does nothing.
class Rooms {
public:
    Rooms();
    // Lets the last words of the players here arrive, and then ends the server.
    ~Rooms();

    // False after printing why.
    bool Open(const Arguments&);

private:
    std::unique_ptr<engine::online::Host> host;
    std::thread serving;
};

} // namespace app
