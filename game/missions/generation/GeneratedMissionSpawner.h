#pragma once

#include "engine/base/OnlyOne.h"
#include "engine/scene/Component.h"
#include "game/missions/generation/GeneratedMission.h"
#include "game/missions/generation/routes/MissionWaypointsGenerator.h"
#include "game/player/profile/RoomPlayer.h"

namespace engine {
class Template;
}

namespace Lotmark {

class GeneratedMissionTrigger;

// Ties the trigger of a joint mission to that mission.
class GeneratedMissionDataHolder : public engine::Component {
    DESCRIBED(GeneratedMissionDataHolder)

public:
    engine::Ref<GeneratedMission> generatedMission;
};

// Keeps a trigger with a sign in the open world for each job, and for each generated joint mission of the
// room. Jobs for another car stay hidden until he takes it. New ones keep their distance from the player and
// from all triggers below its two parents.
class GeneratedMissionSpawner : public engine::Component, public engine::OnlyOne<GeneratedMissionSpawner> {
    DESCRIBED(GeneratedMissionSpawner)

public:
    using Trigger = engine::Handle<GeneratedMissionTrigger>;
    using Record = engine::Ref<GeneratedMissionData>;

    inline static bool disableMissionGenerator = false; // nothing starts or expires

    engine::Handle<engine::SceneObject> singleMissionsParent;
    engine::Handle<engine::SceneObject> multiMissionsParent;

    std::vector<Trigger> SingleMissionsTriggers() const; // those that suit the selected car
    engine::Handle<engine::SceneObject> MultiplayerMissionsTriggerParent() const {
        return multiMissionsParent;
    }

    // Brings the triggers in line with the saved jobs and the selected car, and has missing jobs made.
    void HandleGenerationStarted();
    void UpdateAlreadyGeneratedMultiplayerMissionsTriggers();

    void OnCreated() override { instance = this; }
    void OnStarted() override;
    void OnFrame() override;

private:
    static bool WaitsForRoom();
    void StartAfterReconnect(const RoomPlayer& player);
    void StartingMultiplayerMissionsSpawning(const RoomPlayer& player);
    void OnCarChanged(const std::string&) { HandleGenerationStarted(); }

    void SpawnAlreadyGeneratedSingleplayerMissions();
    void StartComplementing(); // one at a time
    engine::Routine ComplementSingleplayerMissions();
    void SpawnSingleplayerMissionTrigger(const Record& data);
    void RemoveSingleplayerMission(const Record& data);
    static void SetOffered(const Trigger& trigger, bool isOffered);
    Trigger TriggerOf(const Record& data) const;
    TakenPlaces PlacesToAvoid() const;

    void SpawnMultiplayerMissionTrigger(const Record& data);
    static Trigger SpawnTrigger(const engine::Ref<GeneratedMission>& mission,
                                const engine::Ref<engine::Template>& trigger,
                                const engine::Ref<engine::Template>& sign,
                                engine::Handle<engine::SceneObject> parent);
    static void ChangeMissionInLevelsConfigHelper(const engine::Ref<GeneratedMission>& mission);

    std::vector<Trigger> singleMissionsTriggers; // the hidden ones too
    std::vector<engine::Handle<GeneratedMissionDataHolder>> multiMissions;
    engine::Subscription watchingRoom;
    engine::Subscription watchingCar;
    engine::RunningRoutine complementing;
    float timerUpdatingTime = 0; // seconds since it looked for expired jobs
};

} // namespace Lotmark
