/*
 * Tells the local player who has come into the room and where somebody went whose car vanished.
 * Introduce and OnCarGone each start a routine that looks at the other player every tick until the
 * news can be told or no longer matters. The sets introduced and leaving hold those with such a
 * routine under way, which prevents doubles. They also link the two: a departure waits while an
 * introduction is pending, and an introduction that names the garage or a mission ends the
 * departure.
 */
#include "game/multiplayer/session/PlayerNews.h"

#include "framework/core/Core.h"
#include "framework/core/services/ITarselHostService.h"
#include "framework/networking/Networking.h"
#include "game/common/Moment.h"
#include "game/multiplayer/cars/MultiplayerCarController.h"
#include "game/multiplayer/cars/RoomCars.h"
#include "game/multiplayer/missions/MultiplayerMissionManager.h"
#include "game/multiplayer/session/ViewGroups.h"
#include "game/player/profile/PlayerProperties.h"
#include "game/progression/crates/drops/DropBoxMessage.h"
#include "game/ui/messages/MessagesWindow.h"

namespace Lotmark::Multiplayer {

using namespace engine;
namespace Networking = Nembrio::Networking;

namespace {

// The order matters: TellWhereHeIs takes everything up to Window as not gone away.
enum class Whereabouts { Town, Window, Garage, Mission };

Whereabouts WhereIs(const RoomPlayer& player) {
    const int group = PlayerProperties::GetCustomData<int>(player, ViewGroups::ViewGroupPropertyKey());
    if (group == ViewGroups::LobbyHash) return Whereabouts::Town;
    if (group == ViewGroups::UiHideHash) return Whereabouts::Window;
    // Any group other than the three known ones counts as a mission.
    return group == ViewGroups::MenuHash ? Whereabouts::Garage : Whereabouts::Mission;
}

bool PlaysWithMe(const RoomPlayer& player) {
    const std::string& level = Moment::level; // empty between two levels
    // Without the test for an empty level, a player whose mission is empty too would seem to play
    // along.
    return Moment::isJointMission && !level.empty() && MultiplayerMissionManager::MissionOf(player) == level;
}

constexpr float tick = 0.5f; // seconds

} // namespace

void PlayerNews::Tell(const RoomPlayer& player, const char* textKey, const std::vector<std::string>& values) {
    if (!CanRead()) return;
    auto news = Make<DropBoxMessageBase>(player, textKey, "");
    news->SetText(textKey, values);
    news->sender = player->actorID();
    // A message that ends up without a player name is not shown.
    if (!news->PlayerName.empty()) MessagesWindow::Init()->DisplayMessage("playerNews", news);
}

bool PlayerNews::CanRead() {
    return Moment::isGameplay && Moment::PlayerDrives() && !Moment::PlaysOffline();
}

void PlayerNews::Introduce(const RoomPlayer& player) {
    Core::TarselHost()->StartRoutine(TellOnceHeDrives(player));
}

// Who comes into town is still loading it, which looks like the garage.
Routine PlayerNews::TellOnceHeDrives(RoomPlayer player) {
    constexpr float nameTakes = 2, firstLoad = 20; // seconds, until each has surely ended
    // A second call while the first routine still runs ends here, so he is introduced once.
    if (!introduced.insert(player).second) co_return;
    // The wait comes first, so passed is the time since the start: a player in town can be told
    // from the fourth round, at 2 seconds, one in the garage from the fortieth, at 20.
    for (float passed = tick; true; passed += tick) {
        co_await RealSeconds(tick);
        // The whole player is compared, since the id may be gone or belong to someone else by now.
        if (Networking::GetPlayer(player->actorID()) != player || PlaysWithMe(player)) break;
        const Whereabouts place = WhereIs(player);
        const bool isSure = passed >= (place == Whereabouts::Garage ? firstLoad : nameTakes);
        const bool isThere = MultiplayerMissionManager::IsPresent(player) && place != Whereabouts::Window;
        // Not ready means another round, so the news is kept until the local player can read it in
        // the open world.
        if (!isSure || !isThere || !CanRead() || !Moment::isOpenWorld) continue;
        Tell(player, place == Whereabouts::Town     ? "room.came"
                     : place == Whereabouts::Garage ? "room.inGarage"
                                                    : "room.onMission");
        if (place != Whereabouts::Town) leaving.erase(player); // that is told now
        break;
    }
    // Every way out of the loop leads here; otherwise he could not be introduced again.
    introduced.erase(player);
}

void PlayerNews::OnCarGone(const MultiplayerCarController& car) {
    constexpr float inSight = 150; // metres
    const RoomPlayer me = Networking::myPlayer();
    // Only a car that was in the town's view group can vanish from town.
    if (!me || me->actorID() == car.ownerID || car.viewGroup != ViewGroups::LobbyHash) return;
    const RoomCars::Car own = RoomCars::GetLocalCar();
    const bool isSeen = own && own->viewGroup == ViewGroups::LobbyHash && Moment::isOpenWorld &&
                        Distance(own->Transform().Position(), car.Transform().Position()) < inSight;
    // From the garage distance does not count, and the routine holds the news until he can read
    // it.
    if (isSeen || WhereIs(me) == Whereabouts::Garage)
        Core::TarselHost()->StartRoutine(TellWhereHeIs(Networking::GetPlayer(car.ownerID)));
}

// He may also have changed his car or closed his window, and be back at once.
Routine PlayerNews::TellWhereHeIs(RoomPlayer player) {
    constexpr float longestLoad = 10; // seconds
    if (!player || !leaving.insert(player).second) co_return;
    // Counts unbroken time in town only. Any other place sets it back to 0, and 20 ticks in a row,
    // 10 seconds, mean that he has stayed and nothing is told.
    for (float inTown = 0; inTown < longestLoad;) {
        co_await RealSeconds(tick);
        // TellOnceHeDrives takes him out of leaving when it has already said where he is.
        if (Networking::GetPlayer(player->actorID()) != player || !leaving.contains(player)) break;
        // The local player has gone elsewhere himself, so the news is dropped and not kept.
        if (Moment::isGameplay && !Moment::isOpenWorld) break;
        const Whereabouts place = WhereIs(player);
        inTown = place == Whereabouts::Town ? inTown + tick : 0;
        if (place <= Whereabouts::Window || !CanRead() || introduced.contains(player)) continue;
        Tell(player, place == Whereabouts::Garage ? "room.inGarage" : "room.onMission");
        break;
    }
    leaving.erase(player);
}

} // namespace Lotmark::Multiplayer
