/*
 * Decides which players share a view group and publishes it as a custom property of the local
 * player. GroupOfLevel picks the group from the level and the state of its mission, and
 * SetViewHash writes it under two keys: the visible one and a saved copy that hiding leaves alone.
 * RestoreViewHash and IsInTown read that copy to see behind the hidden state. TakeViewGroup is the
 * receiving side, which brings the cars on this machine in line with a group that a player has
 * taken.
 */
#include "game/multiplayer/session/ViewGroups.h"

#include "engine/base/Format.h"
#include "framework/core/Core.h"
#include "framework/core/services/IStateService.h"
#include "framework/networking/Networking.h"
#include "game/common/Moment.h"
#include "game/common/config/MiscConfigNode.h"
#include "game/flow/states/GameplayCommands.h"
#include "game/flow/states/GameplaySettings.h"
#include "game/flow/states/MenuState.h"
#include "game/missions/model/LevelsConfigHelper.h"
#include "game/multiplayer/cars/MultiplayerCarController.h"
#include "game/multiplayer/cars/RoomCars.h"
#include "game/multiplayer/missions/MultiplayerMissionManager.h"
#include "game/multiplayer/session/MultiplayerModule.h"
#include "game/multiplayer/session/PlayerNews.h"
#include "game/multiplayer/world/MultiplayerTrafficCarController.h"
#include "game/player/profile/PlayerProperties.h"

namespace Lotmark::Multiplayer {

using namespace engine;
namespace Networking = Nembrio::Networking;

namespace {

// The suffix makes a second property beside the visible one. It holds the last group that was not
// UiHideHash.
std::string SavedViewGroupKey() {
    return ViewGroups::ViewGroupPropertyKey() + "!";
}

// A group that nobody else is in, also if he starts the same level in the same instant.
int GroupOfOne() {
    return ViewGroups::HashOf(Format("{0}{1}/{2}", GameplaySettings::Current().LevelName->Value(),
                                     Networking::timestamp(), Networking::myID()));
}

// The open world gives the lobby, a level without a multiplayer mission a group of one, a joint
// mission not yet started the lobby, and a started one the hash of its level name, which brings
// its players together.
int GroupOfLevel() {
    using Manager = MultiplayerMissionManager;
    if (Moment::isOpenWorld) return ViewGroups::LobbyHash;
    std::string level = GameplaySettings::Current().LevelName->Value();
    Ref<LotmarkMission> mission = LevelsConfigHelper::GetMission(level);
    if (!mission || !mission->IsMultiplayer()) return GroupOfOne();

    // Who finds his room again behind his result would stand in the way of those who play next.
    RoomPlayer me = Networking::myPlayer();
    if (!PlayerProperties::GetCustomData<bool>(me, Manager::MissionStartedProperty))
        return ViewGroups::LobbyHash;
    // Reached only once the mission has started, so the flag is not set for a player who is sent
    // to the lobby group above.
    PlayerProperties::SetCustomData(me, Manager::MissionLoadedProperty, true);
    return ViewGroups::HashOf(level);
}

} // namespace

const std::string& ViewGroups::ViewGroupPropertyKey() {
    return MultiplayerModule::Config().viewGroupKey;
}

int ViewGroups::HashOf(std::string_view text) {
    std::uint32_t bits = 2166136261u; // FNV-1a
    for (unsigned char letter : text) bits = (bits ^ letter) * 16777619u;
    int hash = int(bits);
    // Reserved values are -2 to 0 and 33. Adding 100 moves them to 98, 99, 100 and 133, none of
    // which is reserved. A new constant in the header has to be covered here too.
    bool isTaken = (hash >= -2 && hash <= LobbyHash) || hash == UiHideHash;
    return isTaken ? hash + 100 : hash;
}

void ViewGroups::SetViewHash(int hash) {
    PlayerProperties::SetCustomData(Networking::myPlayer(), ViewGroupPropertyKey(), hash);
    // Hiding must not overwrite the saved group, or RestoreViewHash would bring back UiHideHash.
    if (hash != UiHideHash)
        PlayerProperties::SetCustomData(Networking::myPlayer(), SavedViewGroupKey(), hash);
}

void ViewGroups::RestoreViewHash() {
    RoomPlayer me = Networking::myPlayer();
    if (!me) return;
    const int group = PlayerProperties::GetCustomData<int>(me, SavedViewGroupKey());
    PlayerProperties::SetCustomData(me, ViewGroupPropertyKey(), group);
    // He drives on at once, and until the server has answered he would be through whoever stands before him.
    TakeViewGroup(me->actorID(), group);
}

void ViewGroups::CalculateViewHash() {
    if (!Networking::myPlayer()) return;
    SetViewHash(GroupOfLevel());
    // Comes after SetViewHash, which has just published a group in which others could see him.
    if (Moment::isCarPaused) GameplayCommands::SetVisibilityAndCollision(false); // a window still hides him
}

void ViewGroups::JoinFirstViewGroup() {
    std::string level = GameplaySettings::Current().LevelName->Value();
    // Any level other than the first is begun alone; with no level or the first one, the current
    // state chooses between menu and lobby.
    if (!level.empty() && level != MiscConfigNode::FirstLevelIdentifier) return SetViewHash(GroupOfOne());
    SetViewHash(As<MenuState>(Core::States()->CurrentState()) ? MenuHash : LobbyHash);
}

bool ViewGroups::IsInTown(const RoomPlayer& player) {
    const int group = PlayerProperties::GetCustomData<int>(player, ViewGroupPropertyKey());
    // With 33 visible and 0 saved he counts as in town; with 33 visible and -1 saved he does not.
    const bool hasWindow = group == UiHideHash;
    return (hasWindow ? PlayerProperties::GetCustomData<int>(player, SavedViewGroupKey()) : group) ==
           LobbyHash;
}

// The own car comes last: whether it stands inside another depends on who is in its group now.
void ViewGroups::TakeViewGroup(int actorID, int group) {
    constexpr float withinTouch = 6; // metres
    if (actorID == Networking::myID()) {
        // A change of the own group alters how each foreign car relates to this player, so all of
        // them are updated, not just the one looked up below.
        for (const RoomCars::Car& other : RoomCars::Cars()) {
            if (other && other->ownerID != actorID) other->UpdateViewGroup();
        }
        for (const RoomCars::TrafficCar& other : RoomCars::TrafficCars()) {
            if (other) other->UpdateViewGroup();
        }
    }
    RoomCars::Car car = RoomCars::GetCarByOwner(actorID), own = RoomCars::GetLocalCar();
    if (!car) return;
    if (group == UiHideHash) PlayerNews::OnCarGone(*car);
    // Set before OnViewGroupChanged, so that the car already has the new value when it reacts.
    car->isInTown = IsInTown(Networking::GetPlayer(actorID));
    car->OnViewGroupChanged(group);
    if (own && own != car && Distance(own->Transform().Position(), car->Transform().Position()) < withinTouch)
        own->UpdateViewGroup();
}

} // namespace Lotmark::Multiplayer
