// Makes the delivered ghosts for tools/record-ghosts, and finds those that no longer fit the town.

#include "engine/base/Files.h"
#include "engine/physics/BoxCollider.h"
#include "engine/physics/Queries.h"
#include "engine/physics/SphereCollider.h"
#include "engine/scene/Template.h"
#include "framework/missions/objectives/ObjectiveBase.h"
#include "game/common/GameplayEvents.h"
#include "game/common/properties/SharedProperties.h"
#include "game/missions/ui/MissionFacts.h"
#include "game/rewind/ghosts/GhostManager.h"
#include "game/rewind/ghosts/GhostRecordingManager.h"
#include "game/rewind/ghosts/GhostUtils.h"
#include "game/rewind/ghosts/LotmarkGhostManager.h"
#include "tests/app/rewind/RaceTest.h"

namespace Lotmark {

// The switches of a mission's ghosts.
class GhostPlan final : public Component {
    DESCRIBED(GhostPlan)

public:
    // Passed on to the mission's file as it stands; the studio records whatever it says.
    bool recordingEnabled = false;
    bool saveOnlyBetter = true;
};

// One ghost that is to be driven.
class GhostRun final : public Component {
    DESCRIBED(GhostRun)

public:
    std::string car;
    float speed = 40;   // km/h
    float haste = 1;    // in bends
    std::string medal;  // it finishes at the limit for this one; empty: as it was driven
    // Needs at least one leg, since the last one is the parking spot.
    bool parks = false; // on its last spot, behind the gates of its mission
    std::string runOption = RunOptions::standard;
    // Counts towards the medal's time: with a limit of 60 s and a delay of 2 s the drive itself
    // gets 58 s.
    float playDelay = 0;
    bool collisionsEnabled = false;
    bool arrowEnabled = false;
    std::string customTemplatePath;
};

// A spot on a ghost's way.
class GhostLeg final : public Component {
    DESCRIBED(GhostLeg)

public:
    float speed = 0; // km/h on the way here; 0: the run's
    // On the last leg it also decides the finish: the ghost then ends with its recording and not
    // at the gate.
    float halt = 0;  // seconds that it stands here
};

// The fields are listed by hand here and below, so a new one has to be added in both places.
DESCRIBE(GhostPlan) {
    c.Base<Component>().FIELD(recordingEnabled).FIELD(saveOnlyBetter);
}

DESCRIBE(GhostRun) {
    c.Base<Component>().FIELD(car).FIELD(speed).FIELD(haste).FIELD(medal).FIELD(parks);
    c.FIELD(runOption).FIELD(playDelay).FIELD(collisionsEnabled).FIELD(arrowEnabled);
    c.FIELD(customTemplatePath);
}

DESCRIBE(GhostLeg) {
    c.Base<Component>().FIELD(speed).FIELD(halt);
}

namespace {

const char* Word(bool flag) {
    return flag ? "true" : "false";
}

// Height and time get three decimals, x and z two, which is a centimetre, and the rotation four.
// This keeps the long files small without a visible shift.
std::string LineOf(const GhostRecord& at) {
    return Format(
               R"(        <item frameTime="{0:F3}" bodyPositionX="{1:F2}" bodyPositionY="{2:F3}" bodyPositionZ="{3:F2}")",
               at.frameTime, at.bodyPositionX, at.bodyPositionY, at.bodyPositionZ) +
           Format(
               R"( bodyRotationX="{0:F4}" bodyRotationY="{1:F4}" bodyRotationZ="{2:F4}" bodyRotationW="{3:F4}"/>)",
               at.bodyRotationX, at.bodyRotationY, at.bodyRotationZ, at.bodyRotationW) +
           "\n";
}

// The texts go in unescaped, so names and paths must not contain quotes, ampersands or angle
// brackets.
std::string TextOf(const GhostData& ghost) {
    std::string text =
        Format(R"(    <item id="{0}" templateID="{1}" recordInterval="{2}" runOption="{3}" endTime="{4:F2}")",
               ghost.id, ghost.templateID, ghost.recordInterval, ghost.runOption, ghost.endTime) +
        Format(R"( playDelay="{0}" collisionsEnabled="{1}" arrowEnabled="{2}" customTemplatePath="{3}">)",
               ghost.playDelay, Word(ghost.collisionsEnabled), Word(ghost.arrowEnabled),
               ghost.customTemplatePath) +
        "<recordings>\n";
    for (const GhostRecording& recording : ghost.recordings) {
        text += "      <item><recordArray>\n";
        for (const GhostRecord& sample : recording.recordArray) text += LineOf(sample);
        text += "      </recordArray></item>\n";
    }
    return text + "    </recordings></item>\n";
}

// The file takes its mission from the name of the plan's object, and whether it has a ghost
// follows from the list.
std::string FileOf(const GhostPlan& plan, const std::vector<GhostData>& ghosts) {
    std::string text =
        "<!-- Written by tools/record-ghosts. -->\n" +
        Format(
            R"(<MissionGhostData missionID="{0}" hasPrerecordedGhost="{1}" recordingEnabled="{2}" saveOnlyBetter="{3}">)",
            plan.Object().Name(), Word(!ghosts.empty()), Word(plan.recordingEnabled),
            Word(plan.saveOnlyBetter)) +
        "\n  <ghosts>\n";
    for (const GhostData& ghost : ghosts) text += TextOf(ghost);
    return text + "  </ghosts>\n</MissionGhostData>\n";
}

// Record empties a mission, has the driver drive one run in it and turns what was recorded into a
// ghost with its finishing time. FaultOf goes the other way: it follows a finished ghost through
// the town as it is now.
class GhostStudio : public RaceTest {
protected:
    static LotmarkGhostManager& Ghosts() { return *GameplayState::Instance()->LotmarkGhostManager; }

    // He is alone in it, and nothing ends his run.
    void EnterEmpty(const std::string& id, const std::string& car) {
        Ref<LotmarkMission> mission = LevelsConfigHelper::GetMission(id);
        if (!mission) player.Fail("there is no mission " + id);
        // Changed on the mission before the level opens, so that it already loads without traffic
        // and pedestrians.
        mission->localTrafficEnabled = mission->localPedestriansEnabled = false;
        mission->defaultVehicle = car;
        // The countdown follows the wall clock, and each step more would leave its trace in the car.
        bool isLoaded = false;
        // Subscribed before the level opens, or the event could pass unheard. The subscription
        // ends with this function, as it must, because it refers to a local variable.
        Subscription loading = GameplayEvents::LevelLoaded.Add([&] { isLoaded = true; });
        OpenLevel(id, car);
        player.WaitUntil("the level", [&] { return isLoaded; });
        // Called directly in place of waiting for the countdown.
        GameplayState::Instance()->OnGameStarted();
        // Ghosts already delivered for this mission must not take part in the new run.
        Ghosts().GhostManager->UnloadGhosts();
        for (const auto& objective : mission->Objectives()) objective->StopTracking();
        for (const auto& element : scenes.FindAll<GameFinishMonitor::FinishConditionElement>())
            element->Object().SetActive(false);
    }

    GhostData Record(const std::string& mission, const GhostRun& run) {
        EnterEmpty(mission, run.car);
        // The first child of a run marks its start, so a run needs at least one child.
        const Transform& start = run.Object().Children().front()->Transform();
        Vehicle().PlaceAt(start.Position(), start.Rotation());
        // An interpolated body shows poses between two physics steps; the recording should hold
        // the poses of the steps themselves.
        for (const auto& part : Vehicle().vehicles) part->Body()->SetInterpolated(false);
        player.Wait(3);
        // Whatever the car touched while it was set down and came to rest does not count, only
        // what is added during the run.
        const std::size_t touched = driver.Touched().size();
        // The three seconds of settling do not belong to the run, so the clock goes back to zero
        // just before recording starts.
        SharedProperties::ElapsedTime()->SetValue(0);
        Ghosts().GhostRecordingManager->SetEditorMode(true);
        driver.speed = run.speed;
        driver.haste = run.haste;
        const auto legs = run.Object().GetAllBelow<GhostLeg>();
        // A parking run follows the gates and ends on its spot, a run without legs follows the
        // gates alone, and any other follows its legs.
        if (run.parks)
            DriveAndPark(*legs.back());
        else
            legs.empty() ? DriveThrough(GatePoses()) : DriveLegs(run, legs);
        if (driver.Touched().size() > touched) player.Fail("it crashed into " + driver.Touched()[touched]);

        // Fetched while the recording mode is still on; it is switched off only afterwards.
        std::optional<GhostData> ghost = Ghosts().GhostRecordingManager->GetGhostData();
        Ghosts().GhostRecordingManager->SetEditorMode(false);
        if (!ghost) player.Fail("its run is longer than the recordingBuffer");
        ghost->id = run.Object().Name();
        ghost->runOption = run.runOption;
        ghost->playDelay = run.playDelay;
        ghost->collisionsEnabled = run.collisionsEnabled;
        ghost->arrowEnabled = run.arrowEnabled;
        ghost->customTemplatePath = run.customTemplatePath;
        // Found in the times as driven. FinishAt needs this value to work out its stretch, so it
        // has to come after.
        ghost->endTime = SecondsToFinish(*ghost, !legs.empty() && legs.back()->halt > 0);
        if (!run.medal.empty()) FinishAt(*ghost, LimitFor(run.medal));
        return *ghost;
    }

    // Where a player must stand at the end, it has stood there when its recording ends. Else its nose meets
    // the gate.
    float SecondsToFinish(const GhostData& ghost, bool stands) const {
        const std::vector<GhostRecord>& samples = ghost.recordings.front().recordArray;
        const std::vector<Gate> gates = Gates();
        // Without gates there is no line to cross, so the whole recording counts.
        if (stands || gates.empty()) return samples.back().frameTime;
        const SceneObject& gate = gates.back()->Object();
        const CarMeasures car(Vehicle().Object());
        const Handle<BoxCollider> box = gate.Get<BoxCollider>(); // else it is a ball
        const float depth = box ? box->Size().z / 2 : gate.Get<SphereCollider>()->Radius();
        // From the point that the samples record to the car's nose, plus half the depth of the
        // gate: so far from the gate's centre the two first meet.
        const float reach = car.rearAxle + car.middle + car.halfSize.z + depth;
        const GroundPose line = GroundPose::Of(gate);
        // Metres that the nose still has to go along the gate's direction, negative once it is
        // past.
        auto before = [&](const GhostRecord& at) {
            return Dot(line.place - at.Position(), line.Forward()) - reach;
        };
        // Searched from the end, so that on a round course the last crossing counts and not an
        // earlier one.
        for (std::size_t i = samples.size() - 1; i > 0; --i) {
            const float last = before(samples[i - 1]), next = before(samples[i]);
            // The crossing lies between two samples. With 0.6 m to go at 10.0 s and 0.2 m beyond
            // at 10.1 s the share is 0.6 / 0.8 = 0.75, which gives 10.075 s.
            if (last > 0 && next <= 0)
                return Lerp(samples[i - 1].frameTime, samples[i].frameTime, last / (last - next));
        }
        return samples.back().frameTime;
    }

    static float LimitFor(std::string_view medal) {
        for (const auto& challenge : MissionFacts::Challenges(Mission())) {
            if (challenge->Identifier() == medal)
                return challenge->objectivesComponent->GetFirstObjective<LotmarkTargetTimeObjective>()
                    ->timeLimit;
        }
        // A misspelt medal ends the recording here instead of leaving a ghost with the wrong time.
        throw std::logic_error("there is no medal " + std::string(medal));
    }

    // His hands are not that exact, so its time is stretched a little.
    void FinishAt(GhostData& ghost, float seconds) {
        constexpr float most = 0.08f;
        // With a limit of 60 s, a delay of 2 s and 56 s driven, this is 58 / 56 = 1.036, and
        // endTime becomes 58. Above 1 the ghost is slowed down.
        const float stretch =
            (seconds - ghost.playDelay) / std::exchange(ghost.endTime, seconds - ghost.playDelay);
        std::cout << Format("driven at {0:F3} of the pace of its medal, ", stretch);
        if (std::abs(stretch - 1) > most) player.Fail("change its speed: that is too far off");
        for (GhostRecording& recording : ghost.recordings) {
            // Only the times change, so the ghost keeps exactly the way that was driven.
            for (GhostRecord& sample : recording.recordArray) sample.frameTime *= stretch;
        }
    }

    void DriveAndPark(const GhostLeg& spot) {
        constexpr float near = 8; // metres before the last gate at which he turns his mind to it
        const std::vector<GroundPose> gates = GatePoses();
        // The condition breaks off the drive through the gates shortly before the last one, so
        // that the rest can be steered towards the spot. There must be at least one gate.
        DriveThrough(gates, false, [&] { return FlatDistance(Position(), gates.back().place) < near; });
        driver.DriveTo(GroundPose::Of(spot.Object()));
        player.Wait(spot.halt);
    }

    void DriveLegs(const GhostRun& run, const std::vector<Handle<GhostLeg>>& legs) {
        constexpr float near = 8; // metres
        // last is the leg being collected, at which the present stretch may end; aim is the leg he
        // is driving towards, whose speed applies.
        std::size_t aim = 0, last = 0;
        auto chooseSpeed = [&] {
            // Never goes past the end of the stretch, so a leg behind a halt cannot set the speed
            // too early.
            if (aim < last && FlatDistance(Position(), legs[aim]->Transform().Position()) < near) ++aim;
            driver.speed = legs[aim]->speed > 0 ? legs[aim]->speed : run.speed;
        };
        Subscription watching = driver.stepped.Add(chooseSpeed);
        for (std::vector<GroundPose> poses; last < legs.size(); ++last) {
            poses.push_back(GroundPose::Of(legs[last]->Object()));
            // Legs without a halt are gathered and driven in one go. With halts of 0, 0, 2 and 0
            // the first drive covers three legs, he stands for 2 s, and the second drive covers
            // the last.
            if (legs[last]->halt <= 0 && last + 1 < legs.size()) continue;
            // Also called by hand, so that the speed is right before the first step of the
            // stretch.
            chooseSpeed();
            DriveThrough(std::exchange(poses, {}), legs[last]->halt > 0);
            player.Wait(legs[last]->halt);
            aim = last + 1;
        }
    }

    // FaultOf needs ground and scenery along the whole way, not just around the car. Parts already
    // there are skipped, or they would be in the world twice.
    void LoadAllChunks() {
        for (const std::string& name : resources.Names("Town/Chunks")) {
            if (scenes.Find(name)) continue;
            auto loading = scenes.Load(name, LoadMode::Beside, LoadPriority::High);
            player.WaitUntil(name, [&] { return loading.IsDone(); });
        }
    }

    // Empty when it fits.
    static std::string FaultOf(const GhostData& ghost) {
        // Ground and scenery are asked separately, and triggers are left out of both.
        const QueryFilter ground = {.layers = LayerMask::Of({"Chanks"}), .triggers = false};
        const QueryFilter scenery = {.layers = LayerMask::Of({"Default"}), .triggers = false};
        const std::vector<GhostRecord>& samples = ghost.recordings.front().recordArray;
        const std::vector<Gate> gates = Gates();
        std::size_t passed = 0;
        for (std::size_t i = 1; i < samples.size(); ++i) {
            // One metre above the earlier sample, the starting point for both queries.
            const Vector3 at = samples[i - 1].Position() + Vector3::Up(),
                          way = samples[i].Position() - samples[i - 1].Position();
            const std::string when = Format(" at {0:F1} s", samples[i].frameTime);
            RayHit hit;
            // As the ray starts a metre up, this accepts ground from half a metre above the sample
            // to half a metre below it.
            if (!Raycast(at, -Vector3::Up(), 1.5f, ground, hit) || hit.distance < 0.5f)
                return "is off the ground" + when;
            // The ball sweeps the height from 0.3 m to 1.7 m above the sample, so low edges do not
            // count. A ghost that stands still has no direction to sweep in.
            if (way.Length() > 0.01f && SphereCast(at, 0.7f, way.Normalized(), way.Length(), scenery, hit))
                return "meets " + hit.collider->Object().Path() + when;
            // Gates count only in their order: the next one is looked for once the one before has
            // been passed within 4 m.
            if (passed < gates.size() && FlatDistance(at, gates[passed]->Transform().Position()) < 4)
                ++passed;
        }
        // The number passed is also the index of the first one not reached, counted from 0.
        return passed < gates.size() ? Format("misses waypoint {0}", passed) : "";
    }
};

// GoogleTest skips a test with this prefix unless disabled tests are asked for. It writes a data
// file, and GHOSTS_OF names the mission.
TEST_F(GhostStudio, DISABLED_Record) {
    const std::string mission = std::getenv("GHOSTS_OF") ? std::getenv("GHOSTS_OF") : "";
    DriveOff();
    Handle<SceneObject> list = resources.Load<Template>("Ghosts/Runs")->Create();
    // Each run opens its level anew, and the list has to outlive that.
    list->KeepForGood();
    Handle<SceneObject> plan = list->Child(mission);
    ASSERT_TRUE(plan && plan->Get<GhostPlan>()) << "The list has no mission " << mission;

    std::vector<GhostData> ghosts;
    for (const Handle<GhostRun>& run : plan->GetAllBelow<GhostRun>()) {
        // The line is left open, because FinishAt adds the pace to it and the next statement the
        // time.
        std::cout << mission << ", " << run->Object().Name() << ": " << std::flush;
        std::cout << Format("{0:F1} s\n", ghosts.emplace_back(Record(mission, *run)).endTime);
    }
    // After a failure the old file stays as it was. Otherwise it is replaced whole, with every run
    // of the plan.
    if (HasFailure()) return;
    EXPECT_TRUE(WriteText(GhostUtils::GetAssetPathToData(mission), FileOf(*plan->Get<GhostPlan>(), ghosts)));
}

TEST_F(GhostStudio, NoDeliveredGhostIsStale) {
    DriveOff();
    int ghosts = 0;
    for (const Ref<MissionGhostData>& asset : resources.LoadAll<MissionGhostData>("Ghosts/Data")) {
        if (asset->ghosts.empty()) continue;
        // The mission has to be entered first, because FaultOf compares with the gates of the
        // present one.
        Enter(asset->missionID);
        LoadAllChunks();
        for (const GhostData& ghost : asset->ghosts) {
            ++ghosts;
            EXPECT_EQ(FaultOf(ghost), "")
                << ghost.id << " is stale: run tools/record-ghosts " << asset->missionID;
        }
    }
    // Without this the test would also pass if no ghosts were found at all.
    EXPECT_GE(ghosts, 2);
}

} // namespace
} // namespace Lotmark
