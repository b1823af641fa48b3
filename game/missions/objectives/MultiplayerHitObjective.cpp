/*
 * Plays hunters against targets over the network: hunters win by bumping targets numberOfHits
 * times within timeLimit, targets by lasting longer, and either side once the other is gone. Each
 * machine sees bumps through the hunters' cars, shares its count as a player property and takes
 * over higher ones, while the last hit goes out as a message. The mission's clock drives it:
 * OnClock prepares late cars, stores the time that the hit tests read and then decides.
 */
#include "game/missions/objectives/MultiplayerHitObjective.h"

#include "framework/networking/Networking.h"
#include "game/common/properties/SharedProperties.h"
#include "game/common/util/MultiplayerMessageType.h"
#include "game/common/util/Util.h"
#include "game/missions/finish/DriverHints.h"
#include "game/multiplayer/cars/MultiplayerCarController.h"
#include "game/multiplayer/cars/MultiplayerHitHandler.h"
#include "game/multiplayer/missions/MultiplayerMissionManager.h"
#include "game/player/profile/NetworkingPlayerExtension.h"
#include "game/player/profile/PlayerProperties.h"
#include "game/vehicles/PlayersCar.h"
#include "game/vehicles/entities/CompoundVehicle.h"

namespace Lotmark::Missions::Police {

using namespace engine;

namespace Networking = Nembrio::Networking;

DESCRIBE(MultiplayerHitObjectiveData) {
    c.Base<Nembrio::Missions::ObjectiveData>().FIELD(hitsCounter).FIELD(timePassed);
}
DESCRIBE(MultiplayerHitObjective) {
    c.Base<Nembrio::Missions::ObjectiveBase>().FIELD(missionID).FIELD(targetSlots).FIELD(numberOfHits);
    c.FIELD(timeLimit).FIELD(playerTag).FIELD(otherTag);
}
DESCRIBE(MultiplayerHitTarget) {
    c.Base<Component>();
}

namespace {

// Seconds after the time limit. The others' last hits arrive before a hunter gives up, and a target has
// lasted once all hunters have, or when he no longer believes that their word will come.
constexpr float verdictDelay = 0.5f, longestDoubt = 4;

void TellHits(int hits) {
    PlayerProperties::SetCustomData(Networking::myPlayer(), MultiplayerMissionManager::MissionHitsProperty,
                                    hits);
}

} // namespace

void MultiplayerHitObjectiveData::Reset() {
    ObjectiveData::Reset();
    hitsCounter = 0;
    timePassed = 0;
    hasOutlasted = false;
}

void MultiplayerHitObjective::Complete() {
    // Set first, since a hunter's IsCompleted reads it. The same full count is a win for him and a
    // loss for a target.
    data->hitsCounter = numberOfHits;
    if (IsTracking()) isTarget ? Fail() : Update();
}

// With a timeLimit of 60 s a hunter is late after 60.5 s, while a target has lasted after 64 s, or
// sooner if hasOutlasted is set.
bool MultiplayerHitObjective::IsCompleted() const {
    return data->hasOutlasted ||
           (isTarget ? data->timePassed > timeLimit + longestDoubt : data->hitsCounter >= numberOfHits);
}

void MultiplayerHitObjective::TrackingStarts() {
    const auto& players = MultiplayerMissionManager::Starters();
    auto own = std::ranges::find_if(players, [](const RoomPlayer& each) { return each && IsLocal(each); });
    // The index among the starters is the slot; a player who is not among them counts as a hunter.
    isTarget = own != players.end() && IsTargetSlot(int(own - players.begin()));
    lastHitTime.reset();
    lastResetTime.reset();
    TellHits(0);
    following.push_back(
        SharedProperties::ElapsedTime()->ValueChanged.Add({this, &MultiplayerHitObjective::OnClock}));
    following.push_back(
        Networking::PlayerPropertyChangedEvent.Add({this, &MultiplayerHitObjective::HearHits}));
    FollowRunaways();
    PrepareCars();
}

// Who gives up or leaves the room is caught, also while others still load. Who has lasted tells of a mission
// that he has completed.
void MultiplayerHitObjective::FollowRunaways() {
    using Manager = MultiplayerMissionManager;
    runaways.clear();
    auto note = [this](const RoomPlayer& player) { runaways.push_back(player); };
    // The events below tell only of later changes, so those already missing are noted here. A
    // player noted twice does no harm, as IsAnyLeft only asks whether he is in the list.
    for (const RoomPlayer& player : Manager::Starters()) {
        if (player && !IsLocal(player) && !Manager::IsAt(player, missionID)) note(player);
    }
    auto noteIfGone = [note](int actorID) {
        if (RoomPlayer player = Networking::GetPlayer(actorID); !Manager::IsPresent(player)) note(player);
    };
    auto noteIfLost = [note](const RoomPlayer& player, const std::string& key, const Networking::Value& won) {
        if (key == Manager::MissionCompletedProperty && !won.Or(false)) note(player);
    };
    following.push_back(Networking::PlayerDisconnectedEvent.Add({this, note}));
    following.push_back(Networking::PlayerActivityChanged.Add({this, noteIfGone}));
    following.push_back(Networking::PlayerPropertyChangedEvent.Add({this, noteIfLost}));
}

// A side that nobody has joined, as when a tester drives alone, can't leave.
bool MultiplayerHitObjective::IsAnyLeft(bool targets) const {
    const auto& players = MultiplayerMissionManager::Starters();
    bool wasAny = false;
    for (int slot = 0; slot < std::ssize(players); ++slot) {
        if (IsTargetSlot(slot) != targets || !players[slot]) continue;
        if (std::ranges::count(runaways, players[slot]) == 0) return true;
        wasAny = true;
    }
    return !wasAny;
}

bool MultiplayerHitObjective::HasHunterNear() const {
    constexpr float reach = 20; // metres
    auto own = PlayersCar::Vehicle();
    const auto& players = MultiplayerMissionManager::Starters();
    for (int slot = 0; own && slot < std::ssize(players); ++slot) {
        if (IsTargetSlot(slot) || !players[slot] || IsLocal(players[slot])) continue;
        auto car = Multiplayer::NetworkingPlayerExtension::Car(players[slot]);
        if (car && Distance(car->Transform().Position(), own->Transform().Position()) < reach) return true;
    }
    return false;
}

bool MultiplayerHitObjective::AllowsReset() {
    constexpr float pause = 15; // seconds
    if (!IsTracking() || data->timePassed <= 0) return true;
    // After a reset at 30 s, one at 40 s is refused and one at 45 s allowed. A refused try leaves
    // lastResetTime alone, so it does not lengthen the pause.
    if (lastResetTime && data->timePassed - *lastResetTime < pause) {
        DriverHints::Remind("default", "joint.noReset");
        return false;
    }
    lastResetTime = data->timePassed;
    // A reset takes the target away from a hunter within reach, so it costs him a hit, even within
    // a second of the last one.
    if (isTarget && HasHunterNear()) {
        DriverHints::Remind("default", "joint.resetHit");
        CountHit();
    }
    return IsTracking(); // that may have been the last one
}

void MultiplayerHitObjective::TrackingStops() {
    following.clear();
    // Emptied together with following: a car still listed here would be passed over by PrepareCars
    // in the next run, and its collisions not heard.
    preparedCars.clear();
    data->timePassed = SharedProperties::ElapsedTime()->Value();
}

// Also those that have come since the last time.
void MultiplayerHitObjective::PrepareCars() {
    const auto& players = MultiplayerMissionManager::Starters();
    for (int slot = 0; slot < std::ssize(players); ++slot) {
        auto controller = Multiplayer::NetworkingPlayerExtension::Car(players[slot]);
        Handle<SceneObject> car = controller ? &controller->Object() : nullptr;
        if (!car || std::ranges::count(preparedCars, car) > 0) continue;
        preparedCars.push_back(car);
        Handle<MultiplayerHitHandler> handler = car->GetOrAdd<MultiplayerHitHandler>();
        handler->isTarget = IsTargetSlot(slot);
        // Only hunters' cars are listened to, those of other players included, so one bump is not
        // reported by both cars.
        if (!handler->isTarget)
            following.push_back(handler->VehicleCollision.Add({this, &MultiplayerHitObjective::OnCollision}));
    }
}

void MultiplayerHitObjective::OnCollision(Handle<SceneObject> other) {
    const std::string& tag = Util::RootOf(*other).Tag();
    Handle<MultiplayerHitHandler> handler = other->GetAbove<MultiplayerHitHandler>();
    // The tag alone does not tell a target from another hunter, so the handler above the touched
    // object decides.
    if ((tag != playerTag && tag != otherTag) || !handler || !handler->isTarget) return;

    // Another player's car moves in small jumps, and touches several times in one bump. Before the green
    // light the clock stands, and cars are still on their way to the start.
    constexpr float bumpSeconds = 1;
    if (data->timePassed <= 0 || data->timePassed > timeLimit) return;
    // After a hit at 10.0 s a touch at 10.4 s is dropped and one at 11.0 s counts. Dropped touches
    // don't move lastHitTime.
    if (!lastHitTime || data->timePassed - *lastHitTime >= bumpSeconds) CountHit();
}

void MultiplayerHitObjective::CountHit() {
    lastHitTime = data->timePassed;
    // With numberOfHits 3, counts 1 and 2 go out as a property; the third completes the mission
    // here and is sent to the others as a message.
    if (++data->hitsCounter != numberOfHits) return TellHits(data->hitsCounter);
    Complete();
    Networking::SendMessage(Networking::NetworkTargets::Others, Networking::Flush{true},
                            Multiplayer::MultiplayerMessageType::MultiHitMissionFinished, missionID);
}

// A bump that one machine sees may be none on another, where both cars stand a little elsewhere.
void MultiplayerHitObjective::HearHits(const RoomPlayer& player, const std::string& key,
                                       const Networking::Value& told) {
    const int hits = told.Or(0);
    // When two machines see the same bump, both go from 1 to 2 and tell 2, and neither adds it
    // again. If just one saw it, the other rises to 2 here.
    bool isNews = key == MultiplayerMissionManager::MissionHitsProperty && hits > data->hitsCounter;
    if (!isNews || hits >= numberOfHits || IsLocal(player)) return;
    if (std::ranges::count(MultiplayerMissionManager::Starters(), player) == 0) return;
    data->hitsCounter = hits;
    // This machine may see the same bump a moment later, and must not count it once more.
    lastHitTime = data->timePassed;
}

void MultiplayerHitObjective::OnClock(const float& seconds) {
    if (!IsTracking()) return;
    PrepareCars();
    data->timePassed = seconds;
    // Before the start nobody wins by the other side's absence. This is set ahead of isLate, since
    // a hunter whose targets are all gone must not fail for being late.
    data->hasOutlasted = seconds > 0 && !IsAnyLeft(!isTarget);
    const bool isLate = !isTarget && !data->hasOutlasted && seconds > timeLimit + verdictDelay;
    isLate ? Fail() : Update();
}

} // namespace Lotmark::Missions::Police
