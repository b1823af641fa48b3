/*
 * Keeps the triggers in the open world in step with two lists of records: the saved jobs and the
 * joint missions of the room. A start, a reconnect or a change of car leads to
 * HandleGenerationStarted, which removes what is over, spawns what is lacking and hides jobs that
 * do not suit the car. OnFrame takes away expired jobs, and a routine makes new ones until there
 * are enough. Both kinds pass through SpawnTrigger, which registers the mission before the trigger
 * and its sign receive it.
 */
#include "game/missions/generation/GeneratedMissionSpawner.h"

#include "engine/scene/Template.h"
#include "framework/core/logging/Log.h"
#include "framework/networking/Networking.h"
#include "game/common/Moment.h"
#include "game/garage/scene/GarageModule.h"
#include "game/missions/finish/DriverHints.h"
#include "game/missions/generation/SingleplayerMissionsGenerator.h"
#include "game/missions/model/LevelsConfigHelper.h"
#include "game/missions/start/GeneratedMissionTrigger.h"
#include "game/missions/start/MissionNavigationPoint.h"
#include "game/multiplayer/missions/MultiplayerMissionGenerator.h"
#include "game/screens/signs/MissionCanvas.h"
#include "game/vehicles/PlayersCar.h"
#include "game/vehicles/entities/CompoundVehicle.h"
#include "game/world/gps/GPSManager.h"

namespace Lotmark {

using namespace engine;
using Jobs = SingleplayerMissionsGenerator;

DESCRIBE(GeneratedMissionDataHolder) {
    c.Base<Component>();
}
DESCRIBE(GeneratedMissionSpawner) {
    c.Base<Component>().FIELD(singleMissionsParent).FIELD(multiMissionsParent);
}

namespace {

// Tells whether the GPS was leading to this trigger, and is false without a GPS manager. It reads
// the trigger's position, so call it before the trigger is destroyed.
bool EndGuidanceTo(const Handle<GeneratedMissionTrigger>& trigger) {
    auto gps = GPS::GPSManager::Instance();
    return gps && gps->HandleTargetGone(trigger->Transform().Position());
}

} // namespace

bool GeneratedMissionSpawner::WaitsForRoom() {
    return Moment::PlaysOffline() && !Jobs::Config().generateOffline;
}

void GeneratedMissionSpawner::OnStarted() {
    if (disableMissionGenerator) return;
    // Subscribed before the check for a room, so that an offline start is repeated on connecting
    // even where jobs are generated offline. Joint missions need that, as they are not spawned
    // offline.
    if (Moment::PlaysOffline())
        watchingRoom = Nembrio::Networking::PlayerConnectedEvent.Add(
            {this, &GeneratedMissionSpawner::StartAfterReconnect});
    if (WaitsForRoom()) return;
    watchingCar = Garage::GarageModule::Config()->LastSelectedVehicleChanged.Add(
        {this, &GeneratedMissionSpawner::OnCarChanged});
    HandleGenerationStarted();
}

void GeneratedMissionSpawner::StartAfterReconnect(const RoomPlayer& player) {
    // The event reports other players too, and only the local one's arrival ends the wait.
    if (!IsLocal(player)) return;
    // Ended first, because OnStarted subscribes anew if play is still offline.
    watchingRoom.End();
    OnStarted();
}

// Can be called again at any time, as each change of car does: triggers that stand are found by
// their records and kept, and a routine that runs is not started twice.
void GeneratedMissionSpawner::HandleGenerationStarted() {
    if (Jobs::IsGenerationActive()) {
        SpawnAlreadyGeneratedSingleplayerMissions();
        StartComplementing();
    }
    if (RoomPlayer me = Nembrio::Networking::myPlayer()) StartingMultiplayerMissionsSpawning(me);
}

void GeneratedMissionSpawner::OnFrame() {
    if (disableMissionGenerator || !Jobs::IsGenerationActive() || WaitsForRoom()) return;
    timerUpdatingTime += FrameTime();
    // Looks for expired jobs about once a second. The timer restarts from zero, so the excess is
    // dropped: with frames of 0.4 seconds it looks at 1.2, then 1.2 seconds later.
    if (timerUpdatingTime <= 1) return;
    timerUpdatingTime = 0;
    std::size_t before = singleMissionsTriggers.size();
    // Goes backwards because RemoveSingleplayerMission erases from this list. If the middle one of
    // three goes, the last moves to index 1, which has been visited already, and index 0 is next.
    for (std::size_t i = before; i-- > 0;) {
        Trigger trigger = singleMissionsTriggers[i];
        Ref<GeneratedMission> job = As<GeneratedMission>(trigger->AssignedMission());
        // Has to come before RemainingTime, which reads the record that is handed over here.
        Jobs::FitToClock(*job->generationData);
        // An expired job stays while its collider is active and is looked at again in the next
        // round.
        if (job->RemainingTime() > TimeSpan() || trigger->IsActiveCollider()) continue;
        // Asked before the removal, which destroys the trigger whose position is needed. Only a
        // player who was being led there is told that the job has expired.
        const bool wasAwaited = EndGuidanceTo(trigger);
        RemoveSingleplayerMission(job->generationData);
        if (wasAwaited) DriverHints::Remind("default", "jobs.expired");
    }
    if (singleMissionsTriggers.size() < before) StartComplementing();
}

// Jobs.

void GeneratedMissionSpawner::SpawnAlreadyGeneratedSingleplayerMissions() {
    // Walks a copy, since records are removed on the way.
    for (const Record& data : std::vector(Jobs::Records().rbegin(), Jobs::Records().rend())) {
        Trigger trigger = TriggerOf(data);
        if (data) Jobs::FitToClock(*data);
        // A job without a trigger is over at the very moment of its disapearTime, just as OnFrame
        // counts a remaining time of zero as expired.
        bool isOver = !data || (!trigger && data->disapearTime <=
                                                Jobs::CurrentTime()); // one that stands expires by itself
        Jobs::Type type = isOver ? nullptr : Jobs::GetMissionTypeData(data->missionType);
        if (!type || !type->CanBePlayedOn(data->waypoints)) {
            RemoveSingleplayerMission(data);
            continue;
        }
        data->missionType = type->name; // an unknown kind is dealt anew, but only once
        if (!trigger) SpawnSingleplayerMissionTrigger(data);
        // Looked up again because spawning can fail, which leaves no trigger and drops the record.
        if (Trigger made = TriggerOf(data)) SetOffered(made, type->IsMet());
    }
}

void GeneratedMissionSpawner::StartComplementing() {
    // A second routine would wait beside the first, and jobs would come twice as fast as
    // configured.
    if (!complementing.IsRunning()) complementing = Start(ComplementSingleplayerMissions());
}

// Ends once there are enough jobs. OnFrame starts it again after it has removed one.
Routine GeneratedMissionSpawner::ComplementSingleplayerMissions() {
    co_await Seconds(1);
    while (Jobs::IsGenerationActive() && !Jobs::IsEnoughMissions()) {
        co_await Seconds(Jobs::GetTimeBetweenComplementing());
        if (!Jobs::IsGenerationActive()) break; // the services may have stopped meanwhile
        // PlacesToAvoid reads the car's transform, so a job can be made only while there is a car.
        // Otherwise the full wait begins again.
        if (!PlayersCar::Vehicle()) continue;   // without him the town may be gone too
        // If no record comes back, this round adds nothing and the loop tries again after the next
        // wait.
        if (Record data = Jobs::GenerateMissionData(PlacesToAvoid())) SpawnSingleplayerMissionTrigger(data);
    }
}

void GeneratedMissionSpawner::SpawnSingleplayerMissionTrigger(const Record& data) {
    Trigger trigger = SpawnTrigger(Jobs::GetOrCreateMissionFromData(data), Jobs::GetMissionTriggerTemplate(),
                                   Jobs::GetMissionCanvasTemplate(), singleMissionsParent);
    // A record without a trigger would never expire in OnFrame, which only goes through triggers,
    // so it is dropped at once.
    if (!trigger) return Jobs::RemoveMissionData(data);
    singleMissionsTriggers.push_back(trigger);
}

void GeneratedMissionSpawner::RemoveSingleplayerMission(const Record& data) {
    if (Trigger trigger = TriggerOf(data)) {
        // Taken off the list before it is destroyed, as TriggerOf and OnFrame read the mission of
        // each trigger listed.
        std::erase(singleMissionsTriggers, trigger);
        trigger->Object().Destroy();
    }
    Jobs::RemoveMissionData(data);
}

// A hidden one keeps its place and its time.
void GeneratedMissionSpawner::SetOffered(const Trigger& trigger, bool isOffered) {
    // Without a change there is nothing to do, so windows and guidance are touched only when a
    // trigger goes from shown to hidden.
    if (trigger->Object().IsActiveSelf() == isOffered) return;
    trigger->Object().SetActive(isOffered);
    if (isOffered) return;
    trigger->Get<MissionNavigationPoint>()->LeaveWindows();
    EndGuidanceTo(trigger);
}

std::vector<GeneratedMissionSpawner::Trigger> GeneratedMissionSpawner::SingleMissionsTriggers() const {
    std::vector<Trigger> offered;
    std::ranges::copy_if(singleMissionsTriggers, std::back_inserter(offered),
                         [](const Trigger& trigger) { return trigger && trigger->Object().IsActiveSelf(); });
    return offered;
}

// Gives null if no trigger carries the record, by which callers tell a job that stands from one
// still to be spawned.
GeneratedMissionSpawner::Trigger GeneratedMissionSpawner::TriggerOf(const Record& data) const {
    for (const Trigger& trigger : singleMissionsTriggers) {
        if (As<GeneratedMission>(trigger->AssignedMission())->generationData == data) return trigger;
    }
    return nullptr;
}

// Triggers of locked missions too, which will open while a job stands, and the player, upon whom no offer
// shall open by itself.
TakenPlaces GeneratedMissionSpawner::PlacesToAvoid() const {
    // Holds pointers to transforms in the scene, so it is built anew for each job and must not
    // outlive those objects.
    TakenPlaces taken;
    for (const Handle<SceneObject>& parent : {multiMissionsParent, singleMissionsParent}) {
        for (const Handle<MissionTrigger>& trigger : parent->GetAllBelow<MissionTrigger>(true)) {
            // Jobs for another car leave their places to those for this one, or these would run out.
            const bool isHiddenJob =
                As<GeneratedMissionTrigger>(trigger) && !trigger->Object().IsActiveSelf();
            if (!isHiddenJob) taken.push_back(&trigger->Transform());
        }
    }
    taken.push_back(&PlayersCar::Vehicle()->Transform());
    return taken;
}

// Joint missions.

void GeneratedMissionSpawner::StartingMultiplayerMissionsSpawning(const RoomPlayer& player) {
    if (!Moment::PlaysOffline() && IsLocal(player) && MultiplayerMissionGenerator::IsGenerationActive())
        UpdateAlreadyGeneratedMultiplayerMissionsTriggers();
}

// A joint mission is known throughout the room by its seed.
void GeneratedMissionSpawner::UpdateAlreadyGeneratedMultiplayerMissionsTriggers() {
    const std::vector<Record> offered = MultiplayerMissionGenerator::GeneratedMissionsDatas();
    auto seedOf = [](const Handle<GeneratedMissionDataHolder>& holder) {
        return holder->generatedMission->generationData->seed;
    };
    // Empties the list and puts back what is still offered. With seeds 4 and 7 standing and 7 and
    // 9 offered, 4 is destroyed, 7 stays and 9 is spawned below.
    for (const Handle<GeneratedMissionDataHolder>& holder : std::exchange(multiMissions, {})) {
        if (std::ranges::any_of(offered, [&](const Record& data) { return data->seed == seedOf(holder); }))
            multiMissions.push_back(holder);
        else
            holder->Object().Destroy();
    }
    for (const Record& data : offered) {
        // Counts in the list as it grows, so a seed that is offered twice gets one trigger.
        if (std::ranges::count(multiMissions, data->seed, seedOf) == 0) SpawnMultiplayerMissionTrigger(data);
    }
}

void GeneratedMissionSpawner::SpawnMultiplayerMissionTrigger(const Record& data) {
    using Generator = MultiplayerMissionGenerator;
    // Who has lost the room may still look at it in its panel.
    auto mission = As<GeneratedMission>(LevelsConfigHelper::GetMission(data->missionID));
    // The same missionID is not enough to reuse a mission, because the route comes from the seed.
    if (!mission || !mission->generationData || mission->generationData->seed != data->seed)
        mission = Generator::GetMissionFromData(data);
    Trigger trigger = SpawnTrigger(mission, Generator::GetMissionTriggerTemplate(),
                                   Generator::GetMissionCanvasTemplate(), multiMissionsParent);
    if (!trigger) return;
    // The holder sits on the trigger's own object, so destroying the holder's object takes the
    // trigger along.
    multiMissions.push_back(trigger->Object().Add<GeneratedMissionDataHolder>());
    multiMissions.back()->generatedMission = mission;
}

// Both kinds.

GeneratedMissionSpawner::Trigger GeneratedMissionSpawner::SpawnTrigger(const Ref<GeneratedMission>& mission,
                                                                       const Ref<Template>& trigger,
                                                                       const Ref<Template>& sign,
                                                                       Handle<SceneObject> parent) {
    // TriggerPosition reads the first waypoint with at, which throws on an empty list.
    if (!mission || mission->generationData->waypoints.empty()) return nullptr;
    if (!trigger || !sign) {
        Nembrio::Log::Warning("The template of a generated mission's trigger or sign is missing.");
        return nullptr;
    }
    const GeneratedMissionData& data = *mission->generationData;
    Trigger made = trigger->Create(data.TriggerPosition(), data.TriggerRotation(), parent)
                       ->Get<GeneratedMissionTrigger>();
    // Comes after the checks, so a mission that gets no trigger does not displace a registered
    // one.
    ChangeMissionInLevelsConfigHelper(mission);
    made->SetAssignedMission(mission);
    InGameCanvas::HangAbove(made->Object(), *sign)->Get<MissionCanvas>()->Initialize(mission);
    return made;
}

// A level is loaded by its identifier, which the jobs of one kind share.
void GeneratedMissionSpawner::ChangeMissionInLevelsConfigHelper(const Ref<GeneratedMission>& mission) {
    // The mission spawned last wins: a second job with the same identifier takes the first one's
    // entry out of the list.
    std::erase(LevelsConfigHelper::GetAllMissions(), LevelsConfigHelper::GetMission(mission->Identifier()));
    LevelsConfigHelper::GetAllMissions().push_back(mission);
}

} // namespace Lotmark
