/*
 * Declares a simulated Leadbolt whose modules must be cached before they can be shown, placement
 * by placement.
 */
#pragma once

#include "pluginmanager/partners/Leadbolt.h"
#include "pluginmanager/partners/SimulatedNetwork.h"

#include <set>

namespace partners {

// Shows what was cached before, and fails otherwise.
class SimulatedLeadbolt : public Leadbolt, public SimulatedNetwork {
public:
    static SimulatedLeadbolt& Get();

    void StartSession(std::string apiKey) override { Note("StartSession", apiKey); }
    void CacheModule(std::string placement) override;
    void LoadModule(std::string placement) override;

private:
    SimulatedLeadbolt() : SimulatedNetwork("Leadbolt") {}

    // Caching a placement twice still allows one showing, because a set keeps it once.
    std::set<std::string> cached; // placements
};

} // namespace partners
