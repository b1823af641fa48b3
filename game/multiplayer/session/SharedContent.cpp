#include "game/multiplayer/session/SharedContent.h"

#include "engine/base/Files.h"
#include "engine/base/Hash.h"
#include "game/common/util/DebugSwitches.h"
#include "game/multiplayer/session/Matchmaking.h"
#include "game/multiplayer/session/MultiplayerModule.h"

namespace Lotmark::Multiplayer {

using namespace engine;

namespace {

constexpr const char* sharedFiles[] = {
    "Core/config/carTraffic.json",
    "Core/config/joint.extend.json",
    "Core/config/jointRaces.json",
    "Core/config/people.json",
    "Core/config/roads.json",
    "Missions/Joint/joint-chase.scene.xml",
    "Missions/Joint/joint-parking.scene.xml",
    "Online/rights.json",
    "Online/templates.json",
    "Town/Lanes.template.xml",
    "Town/Places.template.xml",
    "Town/Walks.template.xml",
};

std::string SumOfSharedContent() {
    constexpr std::size_t letters = 8;
    std::string sums;
    for (const char* name : sharedFiles) {
        std::optional<Path> file = folders.FindContent(name);
        sums += Md5(file ? ReadText(*file).value_or("") : "");
    }
    return Md5(sums).substr(0, letters);
}

} // namespace

std::string GameVersion() {
    static const std::string content = SumOfSharedContent();
    const MultiplayerConfigNode& config = MultiplayerModule::Config();
    return config.version + "-" + content + (DebugSwitches::isDebugRun ? "-debug" : "") +
           (config.useMatchmaking ? Matchmaking::CalculateQuery() : "");
}

} // namespace Lotmark::Multiplayer
