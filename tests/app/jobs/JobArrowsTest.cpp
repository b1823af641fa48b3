/*
 * Checks that a driver on a generated job can always see where to go next, from the start and from
 * each point he reaches. For each seed a job is offered and started, then the car is set down at
 * one waypoint after the other. After each one the test looks for an arrow in the camera's
 * picture. Views without one are photographed and returned by name, so the test expects an empty
 * list. The fixture counts the looks, to prove that points were reached at all.
 */
#include "engine/base/Text.h"
#include "engine/render/Camera.h"
#include "game/common/Moment.h"
#include "game/flow/states/GameplayCommands.h"
#include "game/missions/generation/MissionTemplatesConfig.h"
#include "game/missions/waypoints/WaypointController.h"
#include "tests/app/jobs/JobSolutions.h"
#include "tests/app/jobs/QuickJobsTest.h"

namespace Lotmark {
namespace {

// Somebody who stands at the green light or at a point of his job, and looks for the way on.
class LongWaitJobArrows : public QuickJobsTest, public testing::WithParamInterface<JobKind> {
protected:
    static bool IsInPicture(const Vector3& place) {
        // The viewport runs from 0 to 1, so 0.48 around the middle leaves out a margin of 0.02 at
        // each edge. The depth has to be positive, since a place behind the camera can also give x
        // and y in range.
        const Vector3 seen = Camera::Main()->WorldToViewport(place);
        return seen.z > 0 && seen.z < 80 && std::abs(seen.x - 0.5f) < 0.48f &&
               std::abs(seen.y - 0.5f) < 0.48f;
    }
    static bool SeesArrow() { return std::ranges::any_of(Driver::Arrows(), IsInPicture); }

    static bool Stands() { return GetParam().stopAhead > 0 || GetParam().parks; }

    // In the frame where he has to stand, otherwise before the gate.
    void PutCarInto(const WaypointData& point) {
        // Where nobody has to stand, the car starts five metres short of the point and drives
        // through it under throttle.
        const float ahead = Stands() ? GetParam().stopAhead : -5;
        const GroundPose spot = GroundPose{point.position, ToRadians(point.rotation.y)}.After(ahead);
        const CarMeasures car(Vehicle().Object());
        const GroundPose pose = GetParam().parks ? car.PoseIn(spot) : spot;
        const Quaternion rotation = Quaternion::Euler({0, ToDegrees(pose.yaw), 0});
        // The shift along the heading brings the rear axle, not the car's origin, onto the pose.
        // The small lift keeps the wheels from starting in the ground.
        Vehicle().PlaceAt(pose.place - pose.Forward() * car.rearAxle + Vector3::Up() * 0.05f, rotation);
    }
    std::vector<std::string> LooksWithoutArrow(int seed) {
        Trigger trigger = Offer(GetParam().name, seed);
        const Ref<GeneratedMission> job = JobOf(trigger);
        OpenPanel(trigger);
        StartJob(*job);
        const WaypointController& route = *scenes.Find<WaypointController>();
        const std::vector<WaypointData>& points = job->generationData->waypoints;
        std::vector<std::string> without;
        auto look = [&](std::size_t next) {
            const bool isLast = next + 1 == points.size();
            // Points in any order show themselves, until the finish alone is left. So does a bay, by its
            // sign.
            const bool showsItself = isLast ? IsInPicture(points.back().position + Vector3::Up())
                                            : GetParam().name == "job-any-order";
            if (SeesArrow() || showsItself) return;
            without.push_back(Format("{0}-{1}-{2}", GetParam().name, seed, next));
            player.Picture("arrows/" + without.back());
        };
        player.Wait(0.5);
        look(1);
        // Point 0 is the start and the last one would end the job, so both are left out. With four
        // points the car goes to 1 and 2, and the looks are for 2 and 3.
        for (std::size_t next = 1; next + 1 < points.size(); ++next) {
            const int due = route.ActiveWaypointIndex();
            PutCarInto(points[next]);
            player.Set("Throttle", !Stands());
            // The route moves its active index on when the point counts as visited. Sixty waits of
            // 0.1 give it about six seconds.
            for (int waits = 0; waits < 60 && route.ActiveWaypointIndex() == due; ++waits) player.Wait(0.1);
            player.Set("Throttle", false);
            player.Wait(1);
            // Something stood in his way, or he met somebody.
            if (route.ActiveWaypointIndex() == due || Moment::isRewinding) break;
            look(next + 1);
            ++looks;
        }
        GameplayCommands::LeaveMissionAndLoadLevel0();
        WaitForLevel("level00");
        player.Wait(0.5);
        return without;
    }

    int looks = 0; // after a point
};

// JOBS="first count" chooses the seeds.
TEST_P(LongWaitJobArrows, LeadOnFromTheStartAndFromEachPoint) {
    int first = 0, count = 60;
    // What sscanf cannot read keeps its default: "7" alone starts at seed 7 and still runs 60.
    if (const char* chosen = std::getenv("JOBS")) std::sscanf(chosen, "%d %d", &first, &count);
    DriveOff([] { Jobs::Config().maxMissionsCount = 0; });
    OwnAndTake(GetParam().car);
    const auto mission = Jobs::GetMissionTemplate(*Jobs::GetMissionTypeData(GetParam().name));
    mission->localTrafficEnabled = mission->localPedestriansEnabled = false;
    for (int seed = first; seed < first + count; ++seed)
        EXPECT_EQ(Join(LooksWithoutArrow(seed), " "), "") << seed;
    // Without this the test would also pass if the car never got past a start. The default of 60
    // seeds asks for at least 30 looks.
    EXPECT_GE(looks, count / 2);
}
// Test names may hold letters, digits and underscores only, so "job-any-order" becomes
// "job_any_order".
INSTANTIATE_TEST_SUITE_P(, LongWaitJobArrows, testing::ValuesIn(jobKinds),
                         [](const auto& info) { return Replace(info.param.name, "-", "_"); });

} // namespace
} // namespace Lotmark
