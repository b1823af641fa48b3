/*
 * Finds out whether a player is alone in his room on a server and moves him to others when he can
 * leave. Seek starts a search at most every 30 seconds; the answer arrives through a subscription,
 * which only notes the time and who was found. A later call of Seek then joins, once CanLeave
 * agrees. The static questions about his situation are shared by that path and by the property
 * that tells whether he stays.
 */
#include "game/multiplayer/session/Company.h"

#include "engine/base/Clock.h"
#include "engine/online/RoomClient.h"
#include "engine/online/Servers.h"
#include "engine/online/Stays.h"
#include "engine/online/WhyAlone.h"
#include "framework/core/Core.h"
#include "framework/core/services/IStateService.h"
#include "framework/core/services/ITarselHostService.h"
#include "framework/networking/Networking.h"
#include "game/common/Moment.h"
#include "game/flow/states/MenuState.h"
#include "game/multiplayer/missions/MultiplayerMissionManager.h"
#include "game/multiplayer/session/MultiplayerModule.h"
#include "game/multiplayer/windows/ConnectionWindows.h"
#include "game/vehicles/PlayersCar.h"
#include "game/vehicles/entities/CompoundVehicle.h"

namespace Lotmark::Multiplayer {

using namespace engine;
namespace Networking = Nembrio::Networking;

namespace {

const online::Room* RoomOnServer() {
    // Null also while he plays offline, even if there is a client, so callers need no other check.
    return Networking::Client() && !Moment::PlaysOffline() ? Networking::Client()->Current() : nullptr;
}

bool IsAloneOnServer() {
    const online::Room* room = RoomOnServer();
    return room && room->players.size() == 1;
}

// Only who was sent to a server by friends calls the others there so.
void TellFriend(const char* text) {
    if (online::chosenServer) Core::TarselHost()->StartRoutine(ConnectionWindows::TellOnTheRoad(text));
}

// They may have gone home before he came.
Routine TellWhoseRoomItIs() {
    constexpr double longestJoin = 10; // seconds
    for (double end = Clock::RealTime() + longestJoin; !RoomOnServer() && Clock::RealTime() < end;)
        co_await NextFrame();
    // The wait may have ended because the 10 seconds ran out, so the room is asked for again.
    if (RoomOnServer() && !IsAloneOnServer()) TellFriend("room.seatFree");
}

} // namespace

void Company::TellWhyAlone() {
    if (!IsAloneOnServer()) return;
    const auto reason = Networking::GetRoomProperty(online::WhyAloneKey).Or(std::string());
    if (!reason.empty()) TellFriend(reason == "full" ? "room.friendsFull" : "room.otherVersion");
}

void Company::TellWhetherHeStays() {
    const online::Room* room = RoomOnServer();
    if (!room) return;
    online::RoomClient& client = *Networking::Client();
    const bool stays = Moment::IsLesson() || (Moment::isGameplay && !Moment::isOpenWorld) || AwaitsFriends();
    // Written only when it differs, or each frame would send the property anew. One that was never
    // set counts as false.
    if (room->Property(client.Me(), online::StaysKey).Or(false) != stays)
        client.SetProperty(client.Me(), online::StaysKey, stays);
}

void Company::Seek() {
    constexpr double interval = 30; // seconds
    const double now = Clock::RealTime();
    // An offer of company lapses once he is no longer alone; one from friends stands, as those
    // around him may be strangers.
    if (!isByFriends && !IsAloneOnServer()) expectedSince.reset();
    if (!RoomOnServer() || !MissesNothing()) return;
    // Between two searches only the last answer counts. Searched at 100 and answered at 102, he
    // can be moved until 130: at once if at rest, while driving only after 112.
    if (now < nextLook) {
        if (expectedSince && CanLeave(*expectedSince)) Join();
        return;
    }
    nextLook = now + interval;
    expectedSince.reset(); // they may have gone meanwhile
    auto expect = [this](bool byFriends) {
        return [this, byFriends] {
            expectedSince = Clock::RealTime();
            isByFriends = byFriends;
        };
    };
    online::RoomClient& client = *Networking::Client();
    // Both listeners are in place before the search begins, so that even an immediate answer is
    // heard.
    finding = {client.CompanyFound.Add(expect(false)), client.FriendsFound.Add(expect(true))};
    client.SeekCompany();
}

bool Company::IsFree() {
    if (As<MenuState>(Core::States()->CurrentState())) return !Core::States()->IsSwitchingState();
    return PlayersCar::Vehicle() && Moment::PlayerDrives() && Moment::isOpenWorld && !Moment::IsLesson();
}

bool Company::MissesNothing() {
    return IsFree() || (AwaitsFriends() && IsAloneOnServer());
}

bool Company::AwaitsFriends() {
    return Moment::isGameplay && Moment::isOpenWorld && MultiplayerMissionManager::IsAtTable();
}

bool Company::CanLeave(double expectedSince) {
    constexpr double patience = 10; // seconds
    return (IsFree() || AwaitsFriends()) && (IsAtRest() || Clock::RealTime() - expectedSince > patience);
}

bool Company::IsAtRest() {
    constexpr float slow = 1; // metres per second
    Handle<CompoundVehicle> car = PlayersCar::Vehicle();
    return !car || car->Velocity() < slow;
}

void Company::Join() {
    // Cleared first, so that the next frames do not join again while the change is under way.
    expectedSince.reset();
    if (isByFriends) return MultiplayerModule::RejoinQuietly();
    MultiplayerModule::ChangeRoom();
    Core::TarselHost()->StartRoutine(TellWhoseRoomItIs());
}

} // namespace Lotmark::Multiplayer
