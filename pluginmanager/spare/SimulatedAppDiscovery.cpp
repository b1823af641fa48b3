#include "pluginmanager/spare/SimulatedAppDiscovery.h"

#include "engine/device/Apps.h"
#include "engine/device/Device.h"
#include "pluginmanager/partners/PromotedGame.h"

namespace partners {

using namespace engine;

AppDiscovery& AppDiscovery::StandIn() {
    return SimulatedAppDiscovery::Get();
}

SimulatedAppDiscovery& SimulatedAppDiscovery::Get() {
    static SimulatedAppDiscovery& discovery = *new SimulatedAppDiscovery;
    return discovery;
}

void SimulatedAppDiscovery::Initialize() {
    Note("Initialize");
    std::vector<JsonValue> installed;
    for (const PromotedGame& game : PromotedGame::All())
        if (Device::Get<Apps>().IsInstalled(game.id)) installed.push_back(game.id);
    Later(0, [this, text = JsonValue::List(std::move(installed)).Write()] { installedApps.Raise(text); });
}

} // namespace partners
