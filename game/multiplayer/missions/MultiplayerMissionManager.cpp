/*
 * Seats the players of a room at joint missions and brings them to a common start. A player's
 * property names his mission, and a slot table in the room's properties gives his seat; he counts
 * only while he is present and the property agrees. The master writes the tables, and the others
 * ask him by messages that come in at OnMessageReceived. Joining runs from AskToJoin through
 * SeatWithRoute to RegisterPlayerForMission, starting from CloseTable to Begin. Closed tables and
 * refusals are remembered on each machine and not shared.
 */
#include "game/multiplayer/missions/MultiplayerMissionManager.h"

#include "engine/base/Clock.h"
#include "engine/online/RoomClient.h"
#include "framework/core/Core.h"
#include "framework/core/logging/Log.h"
#include "framework/core/services/ITarselHostService.h"
#include "framework/core/services/IUIService.h"
#include "framework/networking/Networking.h"
#include "game/common/GameplayEvents.h"
#include "game/common/Moment.h"
#include "game/common/util/DebugSwitches.h"
#include "game/common/util/MultiplayerMessageType.h"
#include "game/flow/levels/SelectedMissionController.h"
#include "game/missions/model/LevelsConfigHelper.h"
#include "game/missions/requirements/MultiVehiclesRequirement.h"
#include "game/missions/requirements/PlayerCountRequirement.h"
#include "game/missions/ui/MissionFacts.h"
#include "game/missions/ui/UIMissionPanel.h"
#include "game/multiplayer/missions/JoinMultiplayerMissionMessage.h"
#include "game/multiplayer/missions/MultiplayerMissionGenerator.h"
#include "game/player/profile/PlayerProperties.h"

namespace Lotmark {

using namespace engine;
using Multiplayer::MultiplayerMessageType;
using Nembrio::Log;
namespace Networking = Nembrio::Networking;
using Manager = MultiplayerMissionManager;

DESCRIBE(MultiplayerMissionManager) {
    c.Name("Lotmark.Multiplayer.MultiplayerMissionManager").Base<Nembrio::CoreService>();
}

namespace {

Handle<UIMissionPanel> FindMissionPanel() {
    return Core::UI() ? Core::UI()->GetWindow<UIMissionPanel>() : nullptr;
}

void RefreshMissionPanel() {
    if (Handle<UIMissionPanel> panel = FindMissionPanel()) panel->UpdateContent();
}

// A mission this machine does not know, or one without a limit on players, is passed over.
void UpdatePlayerCount(const std::string& missionId) {
    Ref<LotmarkMission> mission = LevelsConfigHelper::GetMission(missionId);
    if (auto count = mission ? MissionFacts::Requirement<PlayerCountRequirement>(*mission) : nullptr)
        count->Update();
}

// None for what is no joint mission of this room. The catalogue has the generated ones only of a player who
// is in the open world, and the master need not be.
Ref<LotmarkMission> RulesOf(const std::string& missionId) {
    using Generator = MultiplayerMissionGenerator;
    // For a generated kind the template is enough to read the limits, so no route has to be made.
    // Without a seed in the room the kind counts as no mission at all.
    Generator::Type type = Generator::FindType(missionId);
    if (!type) return LevelsConfigHelper::GetMission(missionId);
    return Generator::SeedOf(missionId) >= 0 ? Generator::GetMissionTemplate(*type) : nullptr;
}

// A table has four seats, so a limit of 6 gives 4. A mission that is unknown or has no limit gives
// 0, and then nobody new can be seated.
int SlotsOfMission(const std::string& missionId) {
    Ref<LotmarkMission> rules = RulesOf(missionId);
    auto count = rules ? MissionFacts::Requirement<PlayerCountRequirement>(*rules) : nullptr;
    return count ? std::min(count->maxPlayers, int(SlotTable().actors.size())) : 0;
}

// Filled means that the minimum is reached, not that each seat is taken. Roles count only where
// the mission asks for them. The debug switch waives both, but the mission must still exist.
bool IsTableFilled(const std::string& missionId) {
    Ref<LotmarkMission> rules = RulesOf(missionId);
    if (!rules || DebugSwitches::ignoreMissionsRequirements) return bool(rules);
    auto count = MissionFacts::Requirement<PlayerCountRequirement>(*rules);
    auto roles = MissionFacts::Requirement<MultiVehiclesRequirement>(*rules);
    return count && Manager::PlayersAssignedForMission(missionId) >= count->minPlayers &&
           (!roles || roles->IsMet());
}

// Only those at the mission have to answer, by naming it in their closed property or by having
// started. Whoever leaves is no longer waited for, and with nobody there the answer is true.
bool HaveAllHeard(const std::string& missionId) {
    return std::ranges::all_of(Networking::players(), [&](const RoomPlayer& player) {
        auto told = [&](std::string_view key) { return player->GetPlayerProperty(key); };
        return !Manager::IsAt(player, missionId) ||
               told(Manager::MissionClosedProperty) == Networking::Value(missionId) ||
               told(Manager::MissionStartedProperty).Or(false);
    });
}

// Works on a copy, which lets FreeAbandonedSlots compare it with the stored table. The others keep
// their seats: if 7 has left, [5; 7; 9; nobody] becomes [5; nobody; 9; nobody].
SlotTable WithoutThoseWhoLeft(SlotTable table, const std::string& missionId) {
    for (int& actor : table.actors) {
        if (!Manager::IsAt(Networking::GetPlayer(actor), missionId)) actor = SlotTable::nobody;
    }
    return table;
}

// It goes to All and not to Others, since the master may sit at the table himself.
void TellTable(MultiplayerMessageType message, const SlotTable& table, const std::string& missionId) {
    Networking::SendMessage(Networking::NetworkTargets::All, true, message, table.ToValue(), missionId);
}

void AnnounceMission(const Ref<LotmarkMission>& mission) {
    if (!mission || !mission->IsMultiplayer() || !Networking::myPlayer()) return;
    Networking::SendMessage(Networking::NetworkTargets::All, true,
                            MultiplayerMessageType::RegisterMissionMessage, Networking::myID(),
                            mission->Identifier());
}

} // namespace

void MultiplayerMissionManager::Initialize() {
    auto listen = [this](auto& event, auto handler) { subscriptions.push_back(event.Add(handler)); };
    listen(Networking::onMessageReceived, &OnMessageReceived);
    listen(Networking::PlayerConnectedEvent, &PlayerConnected);
    // Leaving and going inactive are treated alike, because IsPresent turns false for both.
    listen(Networking::PlayerDisconnectedEvent, [](const RoomPlayer&) { FreeAbandonedSlots(); });
    listen(Networking::PlayerActivityChanged, [](int) { FreeAbandonedSlots(); });
    listen(Networking::masterClientChanged, &MasterChanged);
    listen(Networking::PlayerPropertyChangedEvent, &PlayerPropertyChanged);
    listen(Networking::RoomPropertyChangedEvent, &RoomPropertyChanged);
    listen(Networking::DisconnectedEvent, [](const std::string&) { RefreshMissionPanel(); });
    listen(SelectedMissionController::MissionChangedEvent, &AnnounceMission);
    listen(GameplayEvents::LevelLoaded, [] {
        Current().run.OnLevelLoaded();
        Current().AwaitInvitation();
    });
    listen(GameplayEvents::Left, [] { Current().run.End(); });
}

void MultiplayerMissionManager::Deinitialize() {
    subscriptions.clear();
    // The routine runs on the host and not here, so dropping the subscriptions would not end it.
    invitingMe.Stop();
}

// Questions.

bool MultiplayerMissionManager::IsPresent(const RoomPlayer& player) {
    // The client's room tells whether a seat is active, which the player alone does not. Without a
    // client, a room or a player the answer is false, so callers may pass none.
    const online::Room* room = Networking::Client() ? Networking::Client()->Current() : nullptr;
    const online::RoomPlayer* seat = room && player ? room->Player(player->actorID()) : nullptr;
    return seat && seat->active;
}

std::string MultiplayerMissionManager::MissionOf(const RoomPlayer& player) {
    return PlayerProperties::GetCustomData<std::string>(player, MissionIdProperty);
}

bool MultiplayerMissionManager::IsAt(const RoomPlayer& player, const std::string& missionId) {
    return IsPresent(player) && MissionOf(player) == missionId;
}

// The room has no flag for this. A mission counts as started while at least one present player at
// it has the started property, so it ends by itself when the last of them leaves.
bool MultiplayerMissionManager::IsMissionStarted(const std::string& missionId) {
    return std::ranges::any_of(Networking::players(), [&](const RoomPlayer& player) {
        return IsAt(player, missionId) &&
               PlayerProperties::GetCustomData<bool>(player, MissionStartedProperty);
    });
}

int MultiplayerMissionManager::PlayersAssignedForMission(const std::string& missionId) {
    // An empty identifier would match those who are at no mission, as their property is empty too.
    if (missionId.empty()) return 0;
    int count = int(std::ranges::count_if(Networking::players(),
                                          [&](const RoomPlayer& player) { return IsAt(player, missionId); }));
    Log::InfoFormat("## Mission '{0}' assigned players: {1}", missionId, count);
    return count;
}

SlotTable MultiplayerMissionManager::GetPlayerIdsForMission(const std::string& missionId) {
    return SlotTable::Read(missionId).value_or(SlotTable());
}

// Gives one entry for each seat, in the order of the seats, with none for a seat that is empty or
// whose player is not present. Without a table the list has no entries, so check its size before
// reading a seat.
MultiplayerMissionManager::Players
MultiplayerMissionManager::GetPlayersForMission(const std::string& missionId) {
    Players players;
    std::optional<SlotTable> table = SlotTable::Read(missionId);
    if (!table) return players;
    for (int actor : table->actors) {
        RoomPlayer player = Networking::GetPlayer(actor);
        players.push_back(IsPresent(player) ? player : nullptr);
    }
    const auto& [first, second, third, fourth] = table->actors;
    Log::InfoFormat("## GetPlayersForMission '{0}' [{1}; {2}; {3}; {4}]", missionId, first, second, third,
                    fourth);
    return players;
}

// The master may not know yet that somebody has left.
int MultiplayerMissionManager::SlotOf(const RoomPlayer& player, const std::string& missionId) {
    // The property and the table are separate writes. -1 also comes back when he is already at the
    // mission but the table does not show him.
    if (!IsAt(player, missionId)) return -1;
    const auto actors = GetPlayerIdsForMission(missionId).actors;
    auto found = std::ranges::find(actors, player->actorID());
    return found == actors.end() ? -1 : int(found - actors.begin());
}

// The master says nothing when he refuses, but everybody sees what he sees.
std::string MultiplayerMissionManager::Refusal(const LotmarkMission& mission) {
    const std::string& id = mission.Identifier();
    if (!Networking::myPlayer() || MissionOf(Networking::myPlayer()) == id) return "";
    if (Moment::PlaysOffline()) return ""; // he has lost his friends, who may still sit there when he is back
    auto* generated = dynamic_cast<const GeneratedMission*>(&mission);
    // This is also true when the room has withdrawn the kind, as its seed is then negative.
    bool isGone = generated && generated->generationData->seed != MultiplayerMissionGenerator::SeedOf(id);
    // Begin takes the mission off offer once it starts, so a race under way looks gone as well.
    // Asking for the start first gives the reason that fits.
    if (IsMissionStarted(id)) return "joint.begun";
    if (isGone) return "joint.gone";
    return PlayersAssignedForMission(id) >= SlotsOfMission(id) ? "joint.full" : "";
}

MultiplayerMissionManager::Players& MultiplayerMissionManager::Starters() {
    return Current().run.starters;
}

void MultiplayerMissionManager::AskToJoin(const std::string& missionId, int seed) {
    Current().run.wanted = missionId;
    // The seed has to be set before the message goes out, because SeatWithRoute reads it from the
    // player when the request reaches the master.
    PlayerProperties::SetCustomData(Networking::myPlayer(), MissionSeedProperty, seed);
    Networking::SendMessage(Networking::NetworkTargets::All, true, MultiplayerMessageType::JoinMissionMessage,
                            Networking::myID(), missionId);
}

// Slots. The master sees his own writes at once, so requests of one frame can't get the same slot.

void MultiplayerMissionManager::SeatWithRoute(const RoomPlayer& player, const std::string& missionId) {
    // Without a player or a seed this becomes -1, which OfferRoute accepts, and
    // RegisterPlayerForMission then turns the missing player away.
    const Value seed = player ? player->GetPlayerProperty(MissionSeedProperty) : Value();
    if (MultiplayerMissionGenerator::OfferRoute(missionId, seed.Or(-1)))
        RegisterPlayerForMission(player, missionId);
}

// Runs on the master and returns false when no seat is given. Up to the call of Seat nothing has
// been written, so a refused player keeps the place he had elsewhere.
bool MultiplayerMissionManager::RegisterPlayerForMission(const RoomPlayer& player,
                                                         const std::string& missionId) {
    if (!Networking::isMasterClient() || !IsPresent(player)) return false;
    if (missionId.empty() || IsMissionStarted(missionId) || Current().closedTables.contains(missionId))
        return false;
    Log::InfoFormat("## RegisterPlayerForMission {0}, {1}", player->actorID(), missionId);

    const std::string before = MissionOf(player);
    SlotTable table = WithoutThoseWhoLeft(GetPlayerIdsForMission(missionId), missionId);
    // Who is already at the mission is not held to the limit. He can ask again, as after a change
    // of master, and be put back into the table even when it is full.
    if (before != missionId && PlayersAssignedForMission(missionId) >= SlotsOfMission(missionId))
        return false;
    if (!table.Seat(player->actorID())) return false;

    if (before != missionId) {
        // His former mission is cleared first, and the property then names the new one before the
        // table is written. A seat whose player has another mission in his property is emptied by
        // WithoutThoseWhoLeft.
        UnregisterGlobal(player->actorID(), before);
        player->SetPlayerProperty(MissionIdProperty, missionId);
        player->SetPlayerProperty(MissionCompletedProperty, false);
    }
    table.Write(missionId);
    Log::InfoFormat("## AddPlayerToMission {0}, {1}", player->actorID(), missionId);
    UpdatePlayerCount(missionId);
    RefreshMissionPanel();
    return true;
}

void MultiplayerMissionManager::UnregisterGlobal(int actorID, const std::string& missionId) {
    std::optional<SlotTable> table = SlotTable::Read(missionId);
    if (!Networking::isMasterClient() || !table) return;

    // Who leaves while his request is still on its way is assigned after he has cleared this himself.
    if (RoomPlayer player = Networking::GetPlayer(actorID); MissionOf(player) == missionId)
        player->SetPlayerProperty(MissionIdProperty, "");
    table->Free(actorID);
    WithoutThoseWhoLeft(*table, missionId).Write(missionId);
}

// Any machine may call this. The master frees the seat at once, while another machine sends a
// message and does so for its own player only. An empty identifier means the mission he is at now.
void MultiplayerMissionManager::UnregisterPlayer(const RoomPlayer& player, std::string missionId,
                                                 bool clearProperty) {
    if (!player) return;
    if (IsLocal(player)) {
        Current().run.wanted.clear();
        player->SetPlayerProperty(MissionClosedProperty, "");
    }
    // This has to be read before the next line clears the property, or the master could not be
    // told which seat to free.
    if (missionId.empty()) missionId = MissionOf(player);
    if (clearProperty) player->SetPlayerProperty(MissionIdProperty, "");
    if (missionId.empty()) return;

    UpdatePlayerCount(missionId);
    if (Networking::isMasterClient()) {
        UnregisterGlobal(player->actorID(), missionId);
    } else if (player == Networking::myPlayer()) {
        Networking::SendMessage(Networking::NetworkTargets::Others, true,
                                MultiplayerMessageType::UnregisterPlayerFromMission, player->actorID(),
                                missionId);
    }
    RefreshMissionPanel();
}

void MultiplayerMissionManager::ChangePlayerSlot(const RoomPlayer& player, const std::string& missionId,
                                                 int slot) {
    if (!player) return;
    // The master gets the wish as a message and calls this method again on his side.
    if (!Networking::isMasterClient()) {
        return Networking::SendMessage(Networking::NetworkTargets::Others, true,
                                       MultiplayerMessageType::ChangePlayerSlot, player->actorID(), missionId,
                                       slot);
    }
    if (IsMissionStarted(missionId) || Current().closedTables.contains(missionId)) return;
    SlotTable table = GetPlayerIdsForMission(missionId);
    // A wish that arrives after he has gone to another mission moves nothing, and the table is
    // written only when the move succeeds.
    if (MissionOf(player) == missionId && table.Move(player->actorID(), slot)) table.Write(missionId);
}

// Whoever has sent it may have left the others who wait there.
void MultiplayerMissionManager::Refuse(const RoomPlayer& inviter, const std::string& missionId) {
    auto waiting = std::ranges::find_if(Networking::players(),
                                        [&](const RoomPlayer& player) { return IsAt(player, missionId); });
    // The refusal is tied to somebody who really sits there, since ForgetRefusals drops it when
    // that player leaves. If the inviter has gone and nobody waits, he is stored all the same, and
    // the next ForgetRefusals removes the entry.
    const bool isForOther = !IsAt(inviter, missionId) && waiting != Networking::players().end();
    Current().refusals[missionId] = isForOther ? *waiting : inviter;
}

void MultiplayerMissionManager::ForgetRefusals() {
    bool doOthersWait = false;
    // An entry lasts while its player is still at that mission. When he has gone and others wait
    // there, the local player can be invited again, once for all the entries dropped in this pass.
    std::erase_if(Current().refusals, [&](const auto& refusal) {
        const auto& [missionId, inviter] = refusal;
        if (IsAt(inviter, missionId)) return false;
        doOthersWait |= PlayersAssignedForMission(missionId) > 0;
        return true;
    });
    if (doOthersWait) Current().AwaitInvitation();
}

void MultiplayerMissionManager::FreeAbandonedSlots() {
    ForgetRefusals();
    for (const std::string& id : SlotTable::MissionsOfRoom()) {
        SlotTable table = GetPlayerIdsForMission(id), kept = WithoutThoseWhoLeft(table, id);
        // Every machine gets here, but the master alone writes, and only a table that has changed,
        // so the room is not told of tables that stay the same.
        if (Networking::isMasterClient() && kept != table) kept.Write(id);
        UpdatePlayerCount(id);
    }
    Current().run.GiveStartTimes();
    RefreshMissionPanel();
}

// The start. Requests to join, leave or move that are still on their way would split the players, so the
// table is closed first, and each who has heard of it stays.

void MultiplayerMissionManager::CloseTable(const std::string& missionId) {
    bool isAsked =
        Networking::isMasterClient() && GetPlayerIdsForMission(missionId).Holds(Networking::Sender());
    // The insert doubles as a lock: a second request while Begin still runs finds the mission
    // there and stops. Until it is erased, RegisterPlayerForMission and ChangePlayerSlot turn down
    // requests for it.
    if (!isAsked || IsMissionStarted(missionId) || !Current().closedTables.insert(missionId).second) return;
    Core::TarselHost()->StartRoutine(Begin(missionId));
}

// The identifier is taken by value because the routine lives on over many frames, after the
// caller's string may be gone.
Routine MultiplayerMissionManager::Begin(std::string missionId) {
    constexpr double patience = 2; // seconds
    TellTable(MultiplayerMessageType::MissionTableClosed, GetPlayerIdsForMission(missionId), missionId);
    // Goes on as soon as all at the table have heard, and after 2 seconds at the latest, so one
    // silent player can't hold up the rest.
    for (double end = Clock::RealTime() + patience; !HaveAllHeard(missionId) && Clock::RealTime() < end;)
        co_await NextFrame();

    // Another may be the master by now. He is asked anew.
    const bool begins = Networking::isMasterClient() && IsTableFilled(missionId);
    // Who left during the wait is taken out here. When nothing begins the table sent is empty, and
    // those who hear it find no starters in it.
    const SlotTable starters =
        begins ? WithoutThoseWhoLeft(GetPlayerIdsForMission(missionId), missionId) : SlotTable();
    if (!begins) Current().closedTables.erase(missionId); // whoever hears of it may ask for a seat at once
    TellTable(MultiplayerMessageType::MissionBegins, starters, missionId);
    // The starters are still at the mission, so this kind is not dealt again until they have left.
    if (begins) MultiplayerMissionGenerator::RemoveMission(missionId);
    // The table stays closed until the first starter reports that he has started, from when
    // IsMissionStarted turns late requests down. Opening it earlier would leave a gap in which
    // somebody could still get a seat. If nobody reports, it opens after 2 seconds.
    for (double end = Clock::RealTime() + patience;
         begins && !IsMissionStarted(missionId) && Clock::RealTime() < end;)
        co_await NextFrame();
    Current().closedTables.erase(missionId);
}

// What the room tells.

void MultiplayerMissionManager::OnMessageReceived(int id, const Value& first, const Value& second,
                                                  const Value& third) {
    using Type = MultiplayerMessageType;
    // The event brings messages of other kinds too. This test relies on the order of the enum: the
    // types handled below have to lie between these two.
    if (id < int(Type::RegisterMissionMessage) || id > int(Type::MissionBegins)) return;
    auto text = [](const Value& value) { return value.Or(std::string()); };
    // Several types carry a mission or a table in first. They read it themselves below and make no
    // use of this number.
    const int actorID = first.Or(SlotTable::nobody);

    switch (Type(id)) {
    case Type::RegisterMissionMessage:
        Log::InfoFormat("## RegisterMissionMessage player {0} mission '{1}'", actorID, text(second));
        return JoinMultiplayerMissionMessage::Invite(Networking::GetPlayer(actorID), text(second));
    case Type::JoinMissionMessage:
        if (!Networking::isMasterClient()) return;
        Log::InfoFormat("## JoinMissionMessage player {0} mission '{1}'", actorID, text(second));
        return SeatWithRoute(Networking::GetPlayer(actorID), text(second));
    // There is no test for the master here, as UnregisterGlobal makes it itself.
    case Type::UnregisterPlayerFromMission: return UnregisterGlobal(actorID, text(second));
    case Type::ChangePlayerSlot:
        if (Networking::isMasterClient())
            ChangePlayerSlot(Networking::GetPlayer(actorID), text(second), third.Or(-1));
        return;
    case Type::StartMissionMessage:
        Log::InfoFormat("## StartMissionMessage mission '{0}'", text(first));
        return CloseTable(text(first));
    case Type::MissionTableClosed:
        // A value that can't be read as a table counts as an empty one.
        return Current().run.HearClosed(SlotTable::Of(first).value_or(SlotTable()), text(second));
    case Type::MissionBegins:
        return Current().run.HearBegins(SlotTable::Of(first).value_or(SlotTable()), text(second));
    case Type::MissionStartSetCounter: return Current().run.HearStartTime(text(third));
    case Type::MultiHitMissionFinished: return Current().run.HearDecidingHit(text(first));
    case Type::GeneratedMissionsUpdated: return MultiplayerMissionGenerator::RefreshTriggers();
    case Type::GeneratedMissionsPlayersUpdated:
        return MultiplayerMissionGenerator::ComplementMultiplayerMissions();
    default: return;
    }
}

// A seat that he gets back still has the properties of his last game.
void MultiplayerMissionManager::PlayerConnected(const RoomPlayer& player) {
    if (player != Networking::myPlayer()) return;
    Current().refusals.clear();
    Current().run.OnRoomEntered();
    // With an empty identifier this leaves whatever mission the old property still names.
    UnregisterPlayer(player, "", true);
    for (std::string_view key : {MissionStartedProperty, MissionLoadedProperty, MissionCompletedProperty})
        player->SetPlayerProperty(key, false);
    Current().AwaitInvitation();
    // This comes last, because the steps above would clear the seat that it asks for.
    SitDownAgain();
}

void MultiplayerMissionManager::OnPaused(bool isPaused) {
    Handle<UIMissionPanel> panel = FindMissionPanel();
    const RoomPlayer me = Networking::myPlayer();
    // Once he has heard that it is about to begin, the others count on him, and wait at its start.
    const bool isExpected = !PlayerProperties::GetCustomData<std::string>(me, MissionClosedProperty).empty();
    if (!panel || !panel->IsOffering() || isExpected) return;
    // While the game is paused his seat is free for others. When he returns he has to ask again
    // and may find it taken.
    isPaused ? UnregisterPlayer(me, "", true) : SitDownAgain();
}

// He has lost his seat, or the whole room, while he waited at a table.
void MultiplayerMissionManager::SitDownAgain() {
    Handle<UIMissionPanel> panel = FindMissionPanel();
    if (!panel || !panel->IsOffering()) return;
    const Ref<LotmarkMission>& mission = SelectedMissionController::Mission();
    // His seed now makes other waypoints than the mission he holds, so he would not race on the
    // same route as the others.
    if (mission && MultiplayerMissionGenerator::HasOldRoute(*mission)) return panel->SendAway("joint.gone");
    panel->AskForSlot();
    AnnounceMission(mission);
}

// He has heard of none in his garage, or in another mission.
void MultiplayerMissionManager::AwaitInvitation() {
    // The earlier routine is stopped first, so that two of them do not invite him side by side.
    invitingMe.Stop();
    invitingMe = Core::TarselHost()->StartRoutine(JoinMultiplayerMissionMessage::InviteNewcomer());
}

// Requests that were on their way to the last master are lost.
void MultiplayerMissionManager::MasterChanged(const RoomPlayer&) {
    FreeAbandonedSlots();
    if (Handle<UIMissionPanel> panel = FindMissionPanel()) panel->AskForSlot();
}

void MultiplayerMissionManager::PlayerPropertyChanged(const RoomPlayer&, const std::string& key,
                                                      const Value& value) {
    if (key == MissionLoadedProperty) return Current().run.GiveStartTimes();
    if (key == MissionIdProperty) UpdatePlayerCount(value.Or(std::string()));
    // The player who changed his mission may be the one a refusal is tied to.
    if (key == MissionIdProperty) ForgetRefusals();
    if (key == MissionIdProperty || key == MissionStartedProperty ||
        key == PlayerProperties::PlayerMissionVehiclePropertyKey())
        RefreshMissionPanel();
}

void MultiplayerMissionManager::RoomPropertyChanged(const std::string& key, const Value&) {
    if (key.starts_with(SlotTable::keyPrefix)) Current().run.GiveStartTimes();
    // Seeds matter here as well: a new one turns a mission that he has open into one that Refusal
    // calls gone.
    if (key.starts_with(SlotTable::keyPrefix) || key.starts_with(MultiplayerMissionGenerator::seedKeyPrefix))
        RefreshMissionPanel();
}

} // namespace Lotmark
