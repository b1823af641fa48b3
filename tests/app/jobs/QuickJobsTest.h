/*
 * Shared ground for tests that need jobs in the open world: it builds job records, has the spawner
 * put them up, and takes the player from the trigger through the panel and countdown and back to
 * town. A record, its trigger and its mission are three views of one job, tied together by the
 * mission's generationData. OpenPanel comes before StartJob, and ReturnToTown expects the end
 * screen to be on its way.
 */
#pragma once

#include "framework/core/services/IStoreService.h"
#include "framework/core/services/IUIService.h"
#include "framework/ui/windows/Window.h"
#include "game/common/GameplayEvents.h"
#include "game/missions/generation/GeneratedMissionSpawner.h"
#include "game/missions/generation/SingleplayerMissionsGenerator.h"
#include "game/missions/model/LevelsConfigHelper.h"
#include "game/missions/start/GeneratedMissionTrigger.h"
#include "tests/app/cars/OpenWorldTest.h"

namespace Lotmark {

// The open world with its jobs.
class QuickJobsTest : public OpenWorldTest {
protected:
    using Jobs = SingleplayerMissionsGenerator;
    using Record = Ref<GeneratedMissionData>;
    using Trigger = Handle<GeneratedMissionTrigger>;

    static std::vector<Trigger> Triggers() {
        return GeneratedMissionSpawner::Instance()->SingleMissionsTriggers();
    }
    static Ref<GeneratedMission> JobOf(const Trigger& trigger) {
        return As<GeneratedMission>(trigger->AssignedMission());
    }
    // Compares the record objects themselves, not their contents, and gives a null handle when no
    // trigger stands for the record.
    static Trigger TriggerOf(const Record& record) {
        for (const Trigger& trigger : Triggers()) {
            if (JobOf(trigger)->generationData == record) return trigger;
        }
        return nullptr;
    }
    static Record NewRecord(const std::string& kind, int seed) {
        Ref<MissionTypeData> type = Jobs::GetMissionTypeData(kind);
        auto record = Make<GeneratedMissionData>();
        record->missionType = kind;
        // Seeding the shared generator just before the route is sought makes the route repeatable
        // for a kind and seed. It also resets the random sequence for whatever draws from it next.
        Random::Shared().Seed(std::uint32_t(seed));
        record->waypoints = Jobs::FindRoute(*type, {});
        record->disapearTime = Jobs::CurrentTime() + TimeSpan::FromSeconds(900);
        return record;
    }
    // Beside those that stand.
    static Trigger Offer(const std::string& kind, int seed) {
        Record record = NewRecord(kind, seed);
        Jobs::Records().push_back(record);
        // The spawner is told at once, so the new trigger can be looked up on the next line
        // without waiting a frame.
        GeneratedMissionSpawner::Instance()->HandleGenerationStarted();
        return TriggerOf(record);
    }
    void OwnAndTake(const std::string& car) {
        Core::Store()->UnlockStoreItem(car);
        TakeCar(car);
    }

    void WaitForThreeJobs() {
        player.WaitUntil(
            "three jobs", [] { return Triggers().size() >= 3; }, 12);
    }
    void WaitForLevel(const std::string& name) {
        player.WaitUntil(name, [&] {
            const LevelLoader& loader = *GameplayState::Instance()->levelLoader;
            return !loader.IsLoading() && !LoadingCover::IsUp() && loader.LoadedLevel() &&
                   loader.LoadedLevel()->Identifier() == name;
        });
    }
    // The offset is in the place's own frame: {0, 0, 20} lies 20 along its forward axis, whichever
    // way it is turned.
    void PutCarAt(const Transform& place, const Vector3& offset = {}) {
        Vehicle().PlaceAt(place.ToWorld(offset), place.Rotation());
        player.Wait(0.3);
    }
    // Traffic may push him off the mark again, so he is put back until the panel opens.
    void OpenPanel(const Trigger& trigger) {
        auto isOpen = [] {
            auto panel = Core::UI()->GetWindow<Nembrio::UI::Window>("UIMissionPanel");
            return panel && panel->IsEnabled();
        };
        // Up to 50 waits of 0.3, with the car put back at waits 0, 10, 20, 30 and 40, so about
        // every three seconds. If the panel is still shut after that, the WaitFor below has the
        // last word.
        for (int waits = 0; waits < 50 && !isOpen(); ++waits) {
            if (waits % 10 == 0) PutCarAt(trigger->Transform());
            player.Wait(0.3);
        }
        player.WaitFor("UIMissionPanel");
    }
    // From its panel to the end of the countdown.
    void StartJob(const GeneratedMission& job) {
        bool hasStarted = false;
        player.Press("Start");
        WaitForLevel(job.Identifier());
        // Subscribed once the level is up; a start signalled earlier would go unnoticed and the
        // wait below would run out.
        Subscription starting = GameplayEvents::GameStarted.Add([&] { hasStarted = true; });
        player.WaitUntil("the green light", [&] { return hasStarted; });
    }
    void ReturnToTown() {
        player.WaitFor("UIEndgameScreen");
        player.Wait(4);
        player.Press("Continue");
        WaitForLevel("level00");
    }
};

} // namespace Lotmark
