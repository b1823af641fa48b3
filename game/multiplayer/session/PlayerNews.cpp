#include "game/multiplayer/session/PlayerNews.h"

#include "framework/core/Core.h"
#include "framework/core/services/ITarselHostService.h"
#include "framework/networking/Networking.h"
#include "game/common/Moment.h"
#include "game/multiplayer/cars/MultiplayerCarController.h"
#include "game/multiplayer/cars/RoomCars.h"
#include "game/multiplayer/session/ViewGroups.h"
#include "game/player/profile/PlayerProperties.h"
#include "game/progression/crates/drops/DropBoxMessage.h"
#include "game/ui/messages/MessagesWindow.h"

namespace Lotmark::Multiplayer {

using namespace engine;

namespace {

enum class Whereabouts { Town, Window, Garage, Mission };

Whereabouts WhereIs(const RoomPlayer& player) {
    const int group = PlayerProperties::GetCustomData<int>(player, ViewGroups::ViewGroupPropertyKey());
    if (group == ViewGroups::LobbyHash) return Whereabouts::Town;
    if (group == ViewGroups::UiHideHash) return Whereabouts::Window;
    return group == ViewGroups::MenuHash ? Whereabouts::Garage : Whereabouts::Mission;
}

} // namespace

void PlayerNews::Tell(const RoomPlayer& player, const char* textKey, const std::vector<std::string>& values) {
    if (!Moment::isGameplay || !Moment::PlayerDrives() || Moment::PlaysOffline()) return;
    auto news = Make<DropBoxMessageBase>(player, textKey, "");
    news->SetText(textKey, values);
    if (!news->PlayerName.empty()) MessagesWindow::Init()->DisplayMessage("playerNews", news);
}

// Who comes into town is still loading it, which looks like the garage.
void PlayerNews::Introduce(const RoomPlayer& player) {
    Tell(player, WhereIs(player) == Whereabouts::Mission ? "room.onMission" : "room.came");
}

void PlayerNews::OnCarGone(const MultiplayerCarController& car) {
    constexpr float inSight = 150; // metres
    const RoomPlayer me = Nembrio::Networking::myPlayer();
    if (!me || me->actorID() == car.ownerID || car.viewGroup != ViewGroups::LobbyHash) return;
    const RoomCars::Car own = RoomCars::GetLocalCar();
    const bool isSeen = own && own->viewGroup == ViewGroups::LobbyHash && Moment::isOpenWorld &&
                        Distance(own->Transform().Position(), car.Transform().Position()) < inSight;
    if (isSeen || WhereIs(me) == Whereabouts::Garage)
        Core::TarselHost()->StartRoutine(TellWhereHeIs(car.ownerID));
}

// He may also have changed his car or closed his window, and be back at once.
Routine PlayerNews::TellWhereHeIs(int actor) {
    constexpr float tick = 0.5f, longestLoad = 10; // seconds
    if (!sought.insert(actor).second) co_return;
    for (float inTown = 0; inTown < longestLoad;) {
        co_await RealSeconds(tick);
        const RoomPlayer player = Nembrio::Networking::GetPlayer(actor);
        if (!player || (Moment::isGameplay && !Moment::isOpenWorld)) break;
        const Whereabouts place = WhereIs(player);
        inTown = place == Whereabouts::Town ? inTown + tick : 0;
        if (place <= Whereabouts::Window || !Moment::isGameplay || !Moment::PlayerDrives()) continue;
        Tell(player, place == Whereabouts::Garage ? "room.inGarage" : "room.onMission");
        break;
    }
    sought.erase(actor);
}

} // namespace Lotmark::Multiplayer
