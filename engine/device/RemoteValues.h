#pragma once

#include "engine/base/Event.h"

#include <string>
#include <vector>

namespace engine {

// Texts by name that the makers can change without a new version of the game. The stand-in reads a JSON
// object from the file or address in the settings.
class RemoteValues {
public:
    virtual ~RemoteValues() = default;
    static RemoteValues& StandIn();

    // Also starts the first fetch. Later ones within this time give the same entries again.
    virtual void Initialize(double secondsBetweenFetches) = 0;
    virtual void Fetch() = 0;
    // Of the last fetch that succeeded.
    virtual std::vector<std::pair<std::string, std::string>> Entries() = 0;

    Event<> initialized;
    Event<> fetched;
    Event<> failed;
};

} // namespace engine
