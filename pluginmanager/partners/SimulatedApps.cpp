/*
 * Opens the promoted games inside the running program: a store address becomes a StorePage and an
 * installed game a RunningGame. Anything else goes on to DesktopApps. The list of installed games
 * is kept in a text file, one id a line.
 */
#include "pluginmanager/partners/SimulatedApps.h"

#include "engine/base/Files.h"
#include "engine/base/Log.h"
#include "pluginmanager/partners/StorePage.h"

namespace partners {

using namespace engine;

SimulatedApps& SimulatedApps::Get() {
    static SimulatedApps& apps = *new SimulatedApps;
    return apps;
}

bool SimulatedApps::OpenAddress(std::string_view address) {
    std::optional<std::string_view> id = StoreIdOf(address);
    const PromotedGame* game = id ? PromotedGame::Find(*id) : nullptr;
    if (!game) return DesktopApps::OpenAddress(address);
    opened.emplace_back(address);
    OutsideScreen::Show(std::make_shared<StorePage>(*game));
    return true;
}

bool SimulatedApps::Open(std::string_view id) {
    const PromotedGame* game = IsInstalled(id) ? PromotedGame::Find(id) : nullptr;
    if (!game) return DesktopApps::Open(id);
    opened.emplace_back(id);
    OutsideScreen::Show(std::make_shared<RunningGame>(*game));
    return true;
}

void SimulatedApps::SetInstalled(std::string_view id, bool isInstalled) {
    std::vector<std::string> ids = Installed();
    // Removing the id first keeps it single: installing b into a, b gives a, b again, and
    // uninstalling an absent id changes nothing.
    std::erase(ids, id);
    if (isInstalled) ids.emplace_back(id);
    std::string text;
    for (const std::string& one : ids) text += one + "\n";
    FileResult result = WriteText(InstalledFile(), text);
    if (!result) LogWarning("What is installed could not be stored: " + result.Why());
}

} // namespace partners
