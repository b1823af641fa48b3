#pragma once

#include "pluginmanager/partners/SimulatedNetwork.h"
#include "pluginmanager/partners/VideoPlayer.h"

#include <set>

namespace partners {

// Shows the simulated video of an advert network in place of the stream.
class SimulatedVideoPlayer : public VideoPlayer, public SimulatedNetwork {
public:
    static SimulatedVideoPlayer& Get();

    void LoadStream(std::string source, std::string duration, std::string exitTime, std::string loop,
                    std::string type) override;
    void ShowVideo(std::string type) override;

private:
    SimulatedVideoPlayer() : SimulatedNetwork("VideoPlayer") {}

    std::set<std::string> loaded; // types
};

} // namespace partners
