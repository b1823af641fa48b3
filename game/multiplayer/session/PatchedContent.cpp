/*
 * Takes a player to a room of the new GameVersion after a patch has changed it. NoteVersion must
 * come first, as it stores the version that Follow compares with and listens for patches. Follow
 * then waits until he misses nothing and has company. The lookout is a client of its own beside
 * the room's connection, used just for counting players.
 */
#include "game/multiplayer/session/PatchedContent.h"

#include "engine/base/Clock.h"
#include "framework/core/Core.h"
#include "framework/core/config/Config.h"
#include "framework/networking/Networking.h"
#include "game/common/Moment.h"
#include "game/multiplayer/session/Company.h"
#include "game/multiplayer/session/MultiplayerModule.h"
#include "game/multiplayer/session/SharedContent.h"

namespace Lotmark::Multiplayer {

using namespace engine;

PatchedContent::PatchedContent() {
    // Connecting asks for a count, and its answer arrives later through the second subscription.
    counting = {lookout.Connected.Add([this] { lookout.CountPlayers(); }),
                lookout.PlayersCounted.Add([this](int players) { hasSeenOthers = players > 1; })};
}

void PatchedContent::NoteVersion(std::string connected) {
    version = std::move(connected);
    isPatched = isOutdated = hadCompany = hasSeenOthers = false;
    freeSince.reset();
    lookout.Disconnect();
    patching = Core::Config()->Patched.Add([this] { isPatched = true; });
}

void PatchedContent::Follow() {
    if (Moment::PlaysOffline()) return;
    // The flag is consumed, so GameVersion is worked out once for a patch and not each frame. A
    // later patch that restores the old version clears isOutdated again.
    if (std::exchange(isPatched, false)) isOutdated = GameVersion() != version;
    if (!isOutdated) return;
    hadCompany |= Nembrio::Networking::players().size() > 1; // that may go ahead of him
    // Any moment in which he would miss something starts the free time anew.
    if (!Company::MissesNothing()) return freeSince.reset();
    if (!freeSince) freeSince = Clock::RealTime();
    if (HasCompany() && Company::CanLeave(*freeSince)) MultiplayerModule::ChangeVersion(hadCompany);
}

// Who has been alone since the patch asks the server, which counts the players of all versions.
bool PatchedContent::HasCompany() {
    constexpr double interval = 10; // seconds
    if (hasSeenOthers || hadCompany) return true;
    lookout.Update();
    while (lookout.Dispatch()) continue;
    if (Clock::RealTime() < nextCount) return false;
    nextCount = Clock::RealTime() + interval;
    // Neither branch has an answer at once, so this call still says no; Dispatch delivers the
    // count in a later frame.
    if (lookout.State() == online::ConnectionState::Connected)
        lookout.CountPlayers();
    else
        lookout.Connect({.application = MultiplayerModule::Config().veltranAppID});
    return false;
}

} // namespace Lotmark::Multiplayer
