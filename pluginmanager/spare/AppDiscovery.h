#pragma once

#include "engine/base/Event.h"

namespace partners {

// Another firm's plug-in that looks which apps are installed.
class AppDiscovery {
public:
    virtual ~AppDiscovery() = default;
    static AppDiscovery& StandIn();

    virtual void Initialize() = 0;

    engine::Event<const std::string&> installedApps; // what it found, in its own form
};

} // namespace partners
