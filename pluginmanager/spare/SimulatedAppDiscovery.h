#pragma once

#include "pluginmanager/partners/SimulatedPartner.h"
#include "pluginmanager/spare/AppDiscovery.h"

namespace partners {

// Finds those of the promoted games that are installed, as a JSON list of their ids.
class SimulatedAppDiscovery : public AppDiscovery, public SimulatedPartner {
public:
    static SimulatedAppDiscovery& Get();

    void Initialize() override;

private:
    SimulatedAppDiscovery() : SimulatedPartner("AppDiscovery") {}
};

} // namespace partners
