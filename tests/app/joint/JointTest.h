/*
 * Helpers for playing a joint mission through the game's own scene and windows, and a scripted
 * room member to play it with. The free functions read and change the global state of the game
 * they run in; those that have to wait take the Player whose game goes on meanwhile. A usual path
 * is Join at the mark, PassGates along the course and BackToTown from the result. Extra enters our
 * room with a bare client and passes for a contestant by messages and properties alone, so he
 * loads no mission.
 */
#pragma once

#include "engine/online/RoomClient.h"
#include "framework/core/services/ITarselHostService.h"
#include "framework/networking/Networking.h"
#include "framework/networking/connection/CallNames.h"
#include "game/common/Moment.h"
#include "game/common/util/MultiplayerMessageType.h"
#include "game/missions/generation/GeneratedMissionSpawner.h"
#include "game/missions/start/MissionStartCounter.h"
#include "game/missions/start/MissionTrigger.h"
#include "game/missions/ui/UIMissionPanel.h"
#include "game/missions/waypoints/Waypoint.h"
#include "game/missions/waypoints/WaypointController.h"
#include "game/multiplayer/missions/JoinMultiplayerMissionMessage.h"
#include "game/multiplayer/missions/MissionLeaderboard.h"
#include "game/multiplayer/missions/MultiplayerMissionGenerator.h"
#include "game/multiplayer/missions/MultiplayerMissionManager.h"
#include "game/multiplayer/session/MultiplayerConfigNode.h"
#include "game/multiplayer/session/MultiplayerModule.h"
#include "game/multiplayer/session/SharedContent.h"
#include "game/vehicles/PlayersCar.h"
#include "tests/app/session/RoomTest.h"

namespace Lotmark::Joint {

namespace Net = Nembrio::Networking;
using Manager = MultiplayerMissionManager;
using Generator = MultiplayerMissionGenerator;
using Message = Multiplayer::MultiplayerMessageType;

inline const std::string sprint = "joint-sprint", tour = "joint-tour", parking = "joint-parking",
                         chase = "joint-chase";

// These serve in a second player's game too.

inline engine::Handle<MissionTrigger> Mark(const std::string& id) { // none unless it is on
    for (const auto& trigger : engine::scenes.FindAll<MissionTrigger>()) {
        // Enabled is asked first, so a trigger that is off is passed over before its mission is
        // touched. One that is on must have a mission.
        if (trigger->Enabled() && trigger->AssignedMission()->Identifier() == id) return trigger;
    }
    return nullptr;
}
inline UIMissionPanel& Panel() {
    return *Core::UI()->GetWindow<UIMissionPanel>();
}
// Needs a loaded mission, so ask for the open world first where there may be none.
inline LotmarkMission& Played() {
    return *LevelsConfigHelper::LoadedMission();
}
// The open world is ruled out first because Played() dereferences the loaded mission. A started
// mission whose race time is still 0 doesn't count yet.
inline bool IsUnderWay() {
    return !Moment::isOpenWorld && Played().IsStarted() && MissionLeaderboard::RaceTime() > 0;
}
// The offset is in the place's own axes: ToWorld turns it along with the place, and the lift of
// 0.05 too.
inline void PutCarAt(const engine::Transform& place, const engine::Vector3& off = {}) {
    PlayersCar::Vehicle()->PlaceAt(place.ToWorld(off + engine::Vector3::Up() * 0.05f), place.Rotation());
}
// Returns only once this player holds a slot, which SlotOf tells by a number from 0 up. So the
// caller may press the panel's buttons right after it.
inline void Join(Player& who, const std::string& id) {
    who.WaitUntil("the mark", [&] { return bool(Mark(id)); });
    Mark(id)->TriggerRemotely();
    who.WaitFor("UIMissionPanel");
    who.WaitUntil("a slot", [&] { return Manager::SlotOf(Net::myPlayer(), id) >= 0; });
}
// Changes the first message found, and needs at least one in the scene.
inline void ShowInvitationsFor(float seconds) {
    engine::scenes.FindAll<JoinMultiplayerMissionMessage>(true).at(0)->baseDisplayTime = seconds;
}
inline int CountGates() {
    return engine::scenes.Find<WaypointController>()->Count();
}
inline const engine::Transform& Gate(int index) {
    return engine::scenes.Find<WaypointController>()->GetElement<Waypoint>(index)->Transform();
}
// He stands in each for long enough that the others see him there.
inline void PassGates(Player& who, int first, int end) {
    // The end is not included: first 0 and end 3 visit gates 0, 1 and 2, with waits of 2.1 seconds
    // in all.
    for (int gate = first; gate < end; ++gate) {
        PutCarAt(Gate(gate));
        who.Wait(0.7);
    }
}
inline void BackToTown(Player& who) {
    who.WaitFor("UIEndgameScreen");
    who.Wait(5.5);
    who.Press("Continue");
    // A hidden loading window alone could also mean that loading hasn't begun, so the town's
    // spawner must be there as well.
    who.WaitUntil("the town", [] {
        return GeneratedMissionSpawner::Instance() && Core::UI()->GetWindow("LoadingWindow")->IsHidden();
    });
}
// Gives text such as "2 in 40; 1 in 43; " in the order of places, with the separator at the end
// too. It is empty without contestants.
inline std::string Standings() {
    std::string text;
    for (const auto& each : MissionLeaderboard::OrderContestantsByPlace(MissionLeaderboard::Contestants()))
        text += engine::Format("{0} in {1}; ", each->player->actorID(), each->timeOnLastPoint);
    return text;
}

// A seat in the room without a game, who says whatever the test likes.
class Extra {
public:
    explicit Extra(Player& ours) {
        // Counts through the whole process, so that each Extra gets a key file of his own:
        // extra1.key, then extra2.key.
        static int count = 0;
        using Session = Multiplayer::MultiplayerModule;
        client.Connect({.application = Session::Config().veltranAppID,
                        .version = Session::Config().veltranUniqueAppName + "," + Multiplayer::GameVersion() +
                                   "," + Net::networkingVersion,
                        .keyFile = engine::folders.data / engine::Format("extra{0}.key", ++count)});
        // Nothing else drives this client. It has to be in place before the first wait below, as
        // the lobby is reached only while messages are dispatched. The lambda holds this, so an
        // Extra must stay where it was made.
        living = Core::TarselHost()->Update.Add([this] {
            while (client.Dispatch()) continue;
            client.Update();
        });
        ours.WaitUntil("the lobby",
                       [&] { return client.DetailedState() == engine::online::ClientState::InLobby; });
        // Our own game must be in a room by now, since its name is taken from there.
        client.JoinOrCreate(Net::Client()->Current()->name, {});
        ours.WaitUntil("the extra", [&] { return bool(Net::GetPlayer(client.Me())); });
        // Set before the listener is added, which compares the closed table's actors with it.
        id = client.Me();
        // The values lie as Say sends them: the message number at 0, then its arguments. Here 1 is
        // the table of actors and 2 is what he repeats as his own closed property, as a contestant
        // who accepts the closed table.
        hearing = client.Called.Add([this](const std::string&, const engine::online::Values& values) {
            const auto actors = SlotTable::Of(engine::online::ValueAt(values, 1));
            const Net::Value message = engine::online::ValueAt(values, 0);
            if (!actors || !actors->Holds(id) || message != Net::Value(int(Message::MissionTableClosed)))
                return;
            isHeld = true;
            Show(Manager::MissionClosedProperty, engine::online::ValueAt(values, 2));
        });
    }

    // Arguments left out still go along as empty values, so a call has four values whatever the
    // message.
    void Say(Message message, Net::Value first, Net::Value second = {}, Net::Value third = {}) {
        client.Call(engine::online::Target::Others(), Net::VeltranCore::CallNames::Message,
                    {int(message), std::move(first), std::move(second), std::move(third)});
        client.Flush();
    }
    void Show(std::string_view key, Net::Value value) {
        client.SetProperty(id, std::string(key), std::move(value));
    }
    void AskFor(const std::string& mission) { Say(Message::JoinMissionMessage, id, mission); }
    void SetOff() {
        Show(Manager::MissionStartedProperty, true);
        Show(Manager::MissionLoadedProperty, true);
    }
    // The finish time is shown ahead of the completed flag, so that whoever reacts to the flag can
    // have the time already. Left out, seconds shows an empty value.
    void End(const std::string& mission, bool hasWon, Net::Value seconds = {}) {
        Show(Manager::MissionIdProperty, "");
        Show(Manager::MissionClosedProperty, "");
        Say(Message::UnregisterPlayerFromMission, id, mission);
        Show(Manager::MissionStartedProperty, false);
        Show(Manager::MissionFinishTimeProperty, std::move(seconds));
        Show(Manager::MissionCompletedProperty, hasWon);
    }

    engine::online::RoomClient client;
    int id = 0;
    bool isHeld = false; // a table was closed with him, so he can't leave it any more

private:
    // Members are destroyed in reverse order, so both subscriptions go before the client that
    // their lambdas use. Keep them below it.
    engine::Subscription hearing;
    engine::Subscription living;
};

} // namespace Lotmark::Joint
