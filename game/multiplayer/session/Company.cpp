#include "game/multiplayer/session/Company.h"

#include "engine/online/RoomClient.h"
#include "engine/online/Servers.h"
#include "engine/online/WhyAlone.h"
#include "framework/core/Core.h"
#include "framework/core/services/ITarselHostService.h"
#include "framework/networking/Networking.h"
#include "game/common/Moment.h"
#include "game/multiplayer/session/MultiplayerModule.h"
#include "game/multiplayer/windows/ConnectionWindows.h"

namespace Lotmark::Multiplayer {

using namespace engine;
namespace Networking = Nembrio::Networking;

namespace {

std::string WhyAlone() { // empty when he is not
    const online::Room* room = Networking::Client() ? Networking::Client()->Current() : nullptr;
    bool isAlone = room && online::chosenServer && !Moment::PlaysOffline() && room->ActivePlayers() == 1;
    return isAlone ? room->Property(0, online::WhyAloneKey).Or(std::string()) : "";
}

} // namespace

void Company::TellWhyAlone() {
    const std::string reason = WhyAlone();
    if (reason.empty()) return;
    const char* text = reason == "full" ? "room.friendsFull" : "room.otherVersion";
    Core::TarselHost()->StartRoutine(ConnectionWindows::TellOnTheRoad(text));
}

// A second search within half a minute would count as a room that gives nothing.
void Company::Seek() {
    if (WhyAlone() == "full" && Networking::avoidedRoom.empty()) MultiplayerModule::TryAnotherRoom();
}

} // namespace Lotmark::Multiplayer
