/*
 * Looks for a server while the player is alone, and takes him online when one has answered. Open
 * arms the search, Seek drives the client each frame, and the Connected handler notes the time of
 * the answer, on which the next steps in Seek depend.
 */
#include "game/multiplayer/session/WayBack.h"

#include "engine/base/Clock.h"
#include "game/common/Moment.h"
#include "game/multiplayer/session/Company.h"
#include "game/multiplayer/session/MultiplayerModule.h"

#include <utility>

namespace Lotmark::Multiplayer {

using namespace engine;

namespace {
constexpr double interval = 5, longestTrust = 30; // seconds; the second in a server that has answered
}

WayBack::WayBack() {
    hearing = client.Connected.Add([this] { answeringSince = Clock::RealTime(); });
}

void WayBack::Open() {
    isOpen = true;
    answeringSince.reset();
    nextKnock = Clock::RealTime() + interval;
}

bool WayBack::Close() {
    client.Disconnect();
    return std::exchange(isOpen, false);
}

void WayBack::Seek() {
    if (!isOpen || !Moment::PlaysOffline() || !(Company::IsFree() || Company::AwaitsFriends())) return;
    client.Update();
    while (client.Dispatch()) continue;
    // An answer older than 30 seconds no longer counts, and knocking begins again.
    if (answeringSince && Clock::RealTime() - *answeringSince > longestTrust) answeringSince.reset();
    if (answeringSince) {
        // The knocking connection has done its work once the server answers, so it ends whether or
        // not he can leave now.
        client.Disconnect();
        if (!Company::CanLeave(*answeringSince)) return;
        // Forgets the answer and puts the next knock 5 seconds off, so the search goes on if this
        // attempt fails.
        Open(); // until he is in the room
        return MultiplayerModule::GoOnlineQuietly();
    }
    if (Clock::RealTime() < nextKnock) return;
    nextKnock = Clock::RealTime() + interval;
    if (client.State() == online::ConnectionState::Disconnected)
        client.Connect({.application = MultiplayerModule::Config().veltranAppID});
}

} // namespace Lotmark::Multiplayer
