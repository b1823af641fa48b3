/*
 * Asks the server with a client of its own, apart from the game's connection, and writes the
 * answer on a label. OnEnabled knocks, OnFrame delivers the client's events and repeats the
 * question, and the two handlers turn the results into text.
 */
#include "game/multiplayer/windows/RoomLookout.h"

#include "engine/base/Clock.h"
#include "framework/ui/localization/Label.h"
#include "game/common/Moment.h"
#include "game/multiplayer/session/MultiplayerModule.h"

namespace Lotmark::Multiplayer {

using namespace engine;

DESCRIBE(RoomLookout) {
    c.Base<Component>().FIELD(label).FIELD(showsOnlyPlayers);
}

void RoomLookout::OnCreated() {
    client.PlayersCounted.Add(this, &RoomLookout::ShowPlayers);
    client.Disconnected.Add(this, &RoomLookout::ShowFailure);
}

void RoomLookout::OnEnabled() {
    // Keeps a text from an earlier time out of sight if there is no address now.
    label->Object().SetActive(false);
    if (!MultiplayerModule::HasAddress()) return;
    Show("room.seeking", MultiplayerModule::HostName());
    Knock();
}

void RoomLookout::Knock() {
    client.Connect({.application = MultiplayerModule::Config().veltranAppID});
}

void RoomLookout::OnFrame() {
    constexpr double interval = 2; // seconds
    if (!MultiplayerModule::HasAddress()) return;
    // Runs each frame, ahead of the time check, so that answers do not wait for the next look.
    client.Update();
    while (client.Dispatch()) continue;
    if (Clock::RealTime() < nextLook) return;
    nextLook = Clock::RealTime() + interval;
    // Every 2 seconds a lost connection is made again, and any other state leads to a count.
    client.State() == online::ConnectionState::Disconnected ? Knock() : client.CountPlayers();
}

void RoomLookout::ShowPlayers(int players) {
    // A count of 3 becomes 2 others while he is in the room himself. Offline he is not among those
    // counted, so nothing is taken off.
    if (MultiplayerModule::IsConnected() && !Moment::PlaysOffline()) --players; // himself
    players > 0 ? Show("room.inTown", std::to_string(players), true) : Show("room.openNobody");
}

void RoomLookout::ShowFailure(online::Cause cause) {
    cause == online::Cause::SecurityExceptionOnConnect ? Show("room.keyDiffers")
                                                       : Show("room.noAnswer", MultiplayerModule::HostName());
}

void RoomLookout::Show(const char* textKey, const std::string& parameter, bool isAboutPlayers) {
    // With showsOnlyPlayers set, seeking, failure and an empty room hide the label; only a number
    // of players shows it.
    label->Object().SetActive(isAboutPlayers || !showsOnlyPlayers);
    label->SetText(textKey, parameter);
}

} // namespace Lotmark::Multiplayer
