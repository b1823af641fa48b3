/*
 * Ranks the players and ghosts of a race and shows their places in a row of panels. At level
 * preload it subscribes to the mission's and the room's events. CollectContestants then builds the
 * list, and OnFrame measures, sorts and shows it until the player's mission is completed. Rivals'
 * arrivals, progress and results come as changes of their properties and are written into the same
 * contestants. The player's place is also stored in the mission, where others read it.
 */
#include "game/multiplayer/missions/MissionLeaderboard.h"

#include "engine/physics/Collider.h"
#include "engine/physics/RigidBody.h"
#include "engine/render/Sprite.h"
#include "engine/scene/SceneObject.h"
#include "framework/core/Core.h"
#include "framework/core/config/Config.h"
#include "framework/core/logging/Log.h"
#include "framework/missions/objectives/ObjectivesComponent.h"
#include "framework/networking/Networking.h"
#include "game/common/GameplayEvents.h"
#include "game/common/Moment.h"
#include "game/flow/states/GameplayTime.h"
#include "game/missions/finish/DriverHints.h"
#include "game/missions/finish/FinishConditionElement.h"
#include "game/missions/finish/GameFinishController.h"
#include "game/missions/model/LevelsConfigHelper.h"
#include "game/missions/objectives/GhostRaceObjective.h"
#include "game/missions/objectives/MultiplayerHitObjective.h"
#include "game/missions/ui/MissionFacts.h"
#include "game/missions/waypoints/Waypoint.h"
#include "game/missions/waypoints/WaypointController.h"
#include "game/multiplayer/cars/MultiplayerCarController.h"
#include "game/multiplayer/missions/MissionPosition.h"
#include "game/multiplayer/missions/MultiplayerMissionManager.h"
#include "game/player/profile/NetworkingPlayerExtension.h"
#include "game/player/profile/PlayerNameGeneratorConfigNode.h"
#include "game/player/profile/PlayerProperties.h"
#include "game/rewind/ghosts/Ghost.h"
#include "game/vehicles/PlayersCar.h"
#include "game/vehicles/entities/CompoundVehicle.h"

#include <cmath>

namespace Lotmark {

using namespace engine;
using Multiplayer::NetworkingPlayerExtension;
namespace Networking = Nembrio::Networking;
using Manager = MultiplayerMissionManager;

DESCRIBE(MissionLeaderboard) {
    c.Base<Component>().FIELD(container).FIELD(positions).FIELD(states);
}

namespace {

// Equals keep their order. The list is nearly always sorted already, and nothing is allocated.
void SortByPlace(MissionLeaderboard::List& list) {
    // An insertion sort: a car that overtakes its neighbour costs one swap.
    for (std::size_t next = 1; next < list.size(); ++next) {
        for (std::size_t i = next; i > 0 && list[i]->IsAheadOf(*list[i - 1]); --i)
            std::swap(list[i], list[i - 1]);
    }
}

// A player gets another car when he chooses one for the mission, and when he finds the room again.
void FindCarOf(Contestant& contestant) {
    // A ghost has no player and keeps the body that it was given.
    if (contestant.playerTransform || !contestant.player) return;
    if (contestant.isLocalPlayer) {
        if (auto own = PlayersCar::Vehicle()) contestant.playerTransform = &own->Transform();
    } else if (auto car = NetworkingPlayerExtension::Car(contestant.player)) {
        contestant.playerTransform = &car->Transform();
    }
}

// The car may not exist yet. OnFrame looks for it again until it is found.
Ref<Contestant> PlayerContestant(const RoomPlayer& player) {
    auto contestant = Make<Contestant>(player);
    FindCarOf(*contestant);
    return contestant;
}

void FinishAt(Contestant& contestant, const Networking::Value& toldTime) {
    // A missing time reads as -1. Like a negative or infinite one it is replaced by the local race
    // time, so 73.5 is taken as told, but nothing told at 75 on the clock gives 75.
    const float seconds = toldTime.Or(-1.f);
    contestant.Finish(std::isfinite(seconds) && seconds >= 0 ? seconds : MissionLeaderboard::RaceTime());
}

MissionLeaderboard::List GhostContestants(bool areMedals) {
    MissionLeaderboard::List ghosts;
    auto names = Core::Config()->GetDeserializedPropertyTree<PlayerNameGeneratorConfigNode>(
        PlayerNameGeneratorConfigNode::configKey);
    for (const Handle<Ghost>& part : Ghost::ghosts) {
        // Only the master part makes a contestant, or a ghost of several parts would be listed
        // several times.
        if (!part->IsMaster()) continue;
        Contestant& ghost = *ghosts.emplace_back(Make<Contestant>());
        // The name is looked up by level and ghost, not by its place in the list.
        ghost.name = names->NameOf(std::string(Moment::level) + part->ID());
        ghost.playerTransform = part->body;
        // OnFrame finishes a ghost by the clock only if its arrival is above 0.
        if (areMedals) ghost.arrival = part->Arrival();
    }
    return ghosts;
}

} // namespace

Ref<Contestant> MissionLeaderboard::ContestantOf(const Collider& collider) {
    Handle<RigidBody> body = collider.Body();
    for (const Ref<Contestant>& each : contestants) {
        // A car may be touched at a part with a collider of its own, so the body that the collider
        // belongs to is compared as well. Null means that no contestant was touched.
        const engine::Transform* own = each->playerTransform.Get();
        if (own == &collider.Transform() || (body && own == &body->Transform())) return each;
    }
    return nullptr;
}

void MissionLeaderboard::FinishGhost(Contestant& ghost) {
    // An arrival of 0 never holds it back here, so such a ghost finishes at the moment of the
    // call.
    if (ghost.state == Contestant::State::FINISHED || RaceTime() < ghost.arrival) return;
    // Takes the recorded arrival and not the time of the frame that noticed it: 42 stays 42, even
    // if the frame comes at 42.02.
    ghost.Finish(ghost.arrival > 0 ? ghost.arrival : RaceTime());
    if (ghostRaceObjective) ghostRaceObjective->OnWaypointsFinished();
}

// The others receive this in FollowTold, which compares it with the progress codes of their own
// waypoints.
void MissionLeaderboard::TellProgress(const Contestant& own) {
    if (Moment::isJointMission)
        PlayerProperties::SetCustomData(own.player, Manager::MissionProgressProperty, own.LastPointIndex);
}

// Works on a copy of the list, so the caller's order stays as it was.
MissionLeaderboard::List MissionLeaderboard::OrderContestantsByPlace(List list) {
    SortByPlace(list);
    return list;
}

float MissionLeaderboard::RaceTime() {
    Handle<GameplayTime> clock = GameplayTime::Instance();
    return clock ? clock->ElapsedTime->Value() : 0;
}

// Sorts afresh instead of trusting the order of the last frame. Places count from 0, and -1 means
// that the local player isn't in the list.
int MissionLeaderboard::PlaceOfLocalPlayer() {
    const List ordered = OrderContestantsByPlace(contestants);
    auto own = std::ranges::find_if(ordered, &Contestant::isLocalPlayer);
    return own == ordered.end() ? -1 : int(own - ordered.begin());
}

// From level to level.

void MissionLeaderboard::OnCreated() {
    GameplayEvents::LevelPreload.Add(this, &MissionLeaderboard::HandleLevelPreload);
    GameplayEvents::LevelUnloaded.Add(this, &MissionLeaderboard::Forget);
}

void MissionLeaderboard::Forget() {
    // Dropped first, so that no event of the old mission reaches a leaderboard that is being
    // emptied.
    following.clear();
    contestants.clear();
    ghostRaceObjective = nullptr;
    isRace = isTracking = false;
    if (container) container->SetActive(false);
}

void MissionLeaderboard::HandleLevelPreload() {
    Forget();
    currentMission = LevelsConfigHelper::LoadedMission();
    if (!currentMission) return Nembrio::Log::Info("Mission is null");
    if (auto goals = currentMission->GetFirstComponent<Nembrio::Missions::ObjectivesComponent>())
        ghostRaceObjective = goals->GetFirstObjective<GhostRaceObjective>();
    // Either a race against ghosts or a joint mission that isn't a chase. For others nothing below
    // is subscribed, so the list stays empty.
    isRace = ghostRaceObjective || (currentMission->IsMultiplayer() && !MissionFacts::Chase(*currentMission));
    if (!isRace) return;

    // Once more at the green light: until then players may leave, and cars are on their way to the grid.
    for (Event<>* moment : {&currentMission->ObjectivesTrackingStarted, &GameplayEvents::GameStarted})
        following.push_back(moment->Add({this, &MissionLeaderboard::CollectContestants}));
    following.push_back(
        currentMission->StatusChanged.Add({this, [this](auto&, auto) { HandleMissionStatus(); }}));
    following.push_back(
        Networking::PlayerDisconnectedEvent.Add({this, [this](const auto&) { HandlePlayerGone(); }}));
    // Both events lead to the same check, which asks about each player instead of relying on whom
    // the event names.
    following.push_back(Networking::PlayerActivityChanged.Add({this, [this](int) { HandlePlayerGone(); }}));
    following.push_back(
        Networking::PlayerPropertyChangedEvent.Add({this, &MissionLeaderboard::HandlePlayerPropertyChanged}));
}

// Runs twice in a race and builds the list from nothing each time, so whoever has left in between
// is gone from it.
void MissionLeaderboard::CollectContestants() {
    contestants = ghostRaceObjective ? GhostContestants(!ghostRaceObjective->canFailMission) : List();
    for (const RoomPlayer& player :
         currentMission->IsMultiplayer() ? Manager::Starters() : Manager::Players{Networking::myPlayer()}) {
        // The local player is taken without asking for his mission. The others must still be
        // registered for this one.
        bool takesPart =
            player && (IsLocal(player) || Manager::MissionOf(player) == currentMission->Identifier());
        if (takesPart) contestants.push_back(PlayerContestant(player));
    }

    auto finish = GameFinishMonitor::GameFinishController::Instance();
    // Gives everybody a first goal, so that distances can be compared before anyone has passed a
    // point.
    if (auto first = finish ? finish->NextElement() : nullptr) {
        for (const Ref<Contestant>& each : contestants)
            each->NextPointPosition = first->Transform().Position();
    }
    HandlePlayerGone();
    // HandlePlayerGone calls this only when it finds a quitter. Those who left earlier aren't in
    // the list, so the player may be the last without one.
    TellLastRacer();

    // Alone there is nobody to rank, so the panel stays hidden and OnFrame does nothing.
    isTracking = contestants.size() >= 2;
    container->SetActive(isTracking);
    // Emptied so that ShowPlaces fills each row anew, even where the same contestant stands as
    // before.
    shown.assign(positions.size(), {});
    for (std::size_t place = 0; place < positions.size(); ++place)
        positions[place]->SetActive(place < contestants.size());
    ShowPlaces();
}

// During the race.

void MissionLeaderboard::OnFrame() {
    if (!isTracking || Moment::isRewinding) return; // he may leave a rewind as it was
    const float time = RaceTime();
    for (const Ref<Contestant>& each : contestants) {
        // Stands before the check of the state, so that after a rewind it also reaches those who
        // had finished by then.
        each->GoBackTo(time);
        if (each->state != Contestant::State::RACING) continue;
        if (each->arrival > 0) FinishGhost(*each);
        FindCarOf(*each);
        // Without a car the last measured distance stays.
        if (each->playerTransform)
            each->distanceToNextPoint = Distance(each->playerTransform->Position(), each->NextPointPosition);
    }
    // Must follow the loop, so that all are compared by distances of the same frame.
    SortByPlace(contestants);
    ShowPlaces();
}

void MissionLeaderboard::ShowPlaces() {
    for (std::size_t place = 0; place < contestants.size(); ++place) {
        const Contestant& contestant = *contestants[place];
        // Stored before rows are skipped, so the place is right even if it has no row or its row
        // is unchanged.
        if (contestant.isLocalPlayer) currentMission->position = currentPosition = int(place);

        const Shown now{&contestant, contestant.state, contestant.isInMission};
        // There are as many entries in shown as rows. With four rows a fifth contestant, at place
        // 4, is skipped here. For the others the new content is noted and the row is written only
        // if it differs from the old.
        if (place >= shown.size() || std::exchange(shown[place], now) == now) continue;
        MissionPosition& row = *positions[place];
        row.Select(contestant.isLocalPlayer);
        row.SetAvatar(contestant.avatar);
        row.SetPlayerName(contestant.name);
        // A state without a sprite shows none.
        row.SetState(std::size_t(now.state) < states.size() ? states[std::size_t(now.state)] : nullptr);
        row.SetPlayerConnected(now.isInMission);
    }
}

// This comes before the mission pays. He is placed by his time, even if another car is nearer to the goal.
void MissionLeaderboard::HandleMissionStatus() {
    if (!currentMission->IsCompleted()) return;
    for (const Ref<Contestant>& each : contestants) {
        if (each->isLocalPlayer) each->Finish(RaceTime());
    }
    SortByPlace(contestants);
    ShowPlaces();
    // The ranking now stays as it was at his finish, whatever the cars do afterwards.
    isTracking = false;
}

void MissionLeaderboard::HandlePlayerGone() {
    for (const Ref<Contestant>& each : contestants) {
        // Only those still racing are checked, so a finished player who leaves the room keeps his
        // place.
        if (each->player && each->state == Contestant::State::RACING && !Manager::IsPresent(each->player))
            NoteQuitter(*each);
    }
}

void MissionLeaderboard::NoteQuitter(Contestant& quitter) {
    // Must come first, because TellLastRacer goes by the states.
    quitter.GiveUp();
    TellLastRacer();
    ContestantLeft.Raise();
}

// Who gives up stays where he was in the list, so the last who drives might think that he is beaten. Those
// who have left before the green light are not in it.
void MissionLeaderboard::TellLastRacer() const {
    using enum Contestant::State;
    // He himself must still race, and each of the others must have given up. One rival who has
    // finished is enough to make this false, since the player is then beaten and not the last.
    const bool isLast = std::ranges::all_of(contestants, [](const Ref<Contestant>& each) {
        return each->state == (each->isLocalPlayer ? RACING : DISCONNECTED);
    });
    const bool isHere = Manager::IsPresent(Networking::myPlayer()); // it may be he who has lost the room
    if (isLast && isHere && Moment::hasGameStarted && currentMission->IsMultiplayer())
        DriverHints::Remind("default", "joint.lastRacer");
}

// On a machine that stutters his car may leap over a waypoint, which then never sees it.
void MissionLeaderboard::FollowTold(Contestant& contestant, const Networking::Value& progress) {
    // Missing progress reads as -1, and codes count only upwards: with 3 as his last point, a told
    // 5 is followed, but 3 or 2 is ignored.
    const int code = progress.Or(-1);
    if (contestant.isLocalPlayer || code <= contestant.LastPointIndex) return;
    for (const Handle<Waypoint>& waypoint : scenes.FindAll<Waypoint>()) {
        // Only the told waypoint is noted, not those between. If none has this code, nothing
        // changes.
        if (waypoint->ProgressCode() == code && waypoint->RouteController())
            return waypoint->NotePassage(contestant);
    }
}

// A loser's result goes from false to false, and only that notice says that he is out. What a player does
// after his result is another mission's business.
void MissionLeaderboard::HandlePlayerPropertyChanged(const RoomPlayer& player, const std::string& key,
                                                     const Networking::Value& value) {
    // The time is also emptied when a new run begins, and that notice is no arrival.
    const bool hasArrived = key == Manager::MissionFinishTimeProperty && !value.IsNone();
    const bool hasPassed = key == Manager::MissionProgressProperty;
    if ((key != Manager::MissionCompletedProperty && !hasArrived && !hasPassed) ||
        !currentMission->IsMultiplayer())
        return;
    auto found = std::ranges::find(contestants, player, &Contestant::player);
    // Whoever has given his result and left the mission is ignored from then on.
    if (found == contestants.end() || !(*found)->isInMission) return;

    Contestant& contestant = **found;
    if (hasPassed) return FollowTold(contestant, value);
    if (hasArrived) { // his result comes later, but his place counts already
        // The local player's own time comes back to him this way too, but HandleMissionStatus
        // finishes him.
        if (!contestant.isLocalPlayer && value.As<float>()) FinishAt(contestant, value);
        return;
    }
    // Read anew with the result, since a player leaves the table just before he tells it.
    contestant.isInMission = !Manager::MissionOf(player).empty();
    if (!value.Or(false)) {
        // A false result from somebody still in a mission says nothing about this race, so he goes
        // on racing.
        if (!contestant.isInMission) NoteQuitter(contestant);
        return;
    }
    // The time was sent before the result, so it can be read here. If he told none, the local race
    // time stands in for it.
    FinishAt(contestant, player->GetPlayerProperty(Manager::MissionFinishTimeProperty));
    ContestantFinished.Raise();
}

} // namespace Lotmark
