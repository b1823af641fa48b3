/*
 * Runs the town's traffic for minutes or hours of game time and fails when a car does worse than a
 * fixed limit. After each watched frame a record per car is updated, and for each kind of misdeed
 * the worst value is kept with its place; the limits are compared at the end. Lights are noted
 * before cars are judged, since judging reads when a lane was last open. Most tests set the
 * player's car down at one place after another, while the last has a driver steer it from goal to
 * goal and also collects jams, rams and leaning things around him.
 */
#include "engine/physics/RoadWheel.h"
#include "engine/render/Camera.h"
#include "engine/ui/Canvas.h"
#include "game/garage/rental/RentCarTimer.h"
#include "game/garage/scene/GarageModule.h"
#include "game/missions/generation/GeneratedMissionSpawner.h"
#include "game/world/props/PhysicalObstacle.h"
#include "game/world/triggers/StayInsideTrigger.h"
#include "tests/app/traffic/TrafficTest.h"
#include "tests/support/Heap.h"

namespace TrafficSystem {

using namespace engine;

namespace {

// Metres over the ground from the way that leads from one point to the other.
float DistanceFromSegment(const Vector3& place, const TrafficPointData& from, const TrafficPointData& to) {
    // A straight way needs one chord, a curve is cut into 12. Heights are dropped, so a slope adds
    // nothing to the distance.
    int chords = to.transitionType == TransitionType::Line ? 1 : 12;
    Vector3 last = from.Position().WithY(0), flat = place.WithY(0);
    float least = Distance(flat, last);
    for (int i = 1; i <= chords; ++i) {
        Vector3 next =
            TrafficUtils::Bezier2(from.Position(), to.Position(), to.curvePoint1, float(i) / float(chords))
                .WithY(0);
        // How far along the chord the place lies, 0 at last and 1 at next. On a chord of 10 m,
        // beside its fourth metre, it is 40 / 100 = 0.4.
        float share = Dot(flat - last, next - last) / (next - last).LengthSquared();
        least = std::min(least, Distance(flat, Lerp(last, next, share)));
        last = next;
    }
    return least;
}

// Depth rules out what is behind the camera and distance what is 300 m or more away; the rest is
// left to the traffic's own camera test.
bool IsInPicture(const Vector3& place) {
    constexpr float speck = 300; // metres from which on a car is too small to be drawn for sure
    bool isAhead = Camera::Main()->WorldToViewport(place).z > 0;
    return isAhead && Distance(place, Camera::Main()->Transform().Position()) < speck &&
           CarTrafficManager::CheckIfCarIsInCamera(place);
}

// Lets the traffic run, and keeps the worst that any car does.
class TrafficSoak : public TrafficTest {
protected:
    // Half of it he is led through all quarters, half he stands at the square.
    void Round(double seconds, double frameTime) {
        // Of 600 s each of the six places gets 600 / 2 / 6 = 50 s and the square 300 s. The second
        // that JumpTo lets pass comes on top each time.
        const std::array tour = {"Bakery", "Funfair", "SouthBridge", "Docks", "Lookout", "NorthBridge"};
        for (const char* place : tour) {
            JumpTo(place + std::string(".mark"));
            Watch(seconds / 2 / tour.size(), frameTime);
        }
        JumpTo("TownSquare.mark");
        // The tour has added to this sum as well, but the mean is for the square alone.
        carSeconds = 0;
        Watch(seconds / 2, frameTime);
        // Four cars that stay within 80 m for all of 300 s add up to 1200, which gives 4.
        carsNearby = carSeconds / (seconds / 2);
    }
    // Judges all that was noted since the fixture was made, so it belongs at the end of a test.
    // The limit of 0.5 allows no crash at all, as crashes are whole numbers.
    void ExpectOrder() {
        // Who turns left behind oncoming cars and people on the zebra can miss two greens, and may set off on
        // yellow.
        const std::map<std::string, double> limits = {{"s standing", 150},       {"crashes", 0.5},
                                                      {"m off its way", 1.5},    {"m on a kerb", 0.08},
                                                      {"s after red", 8.0},      {"s too fast", 10.0},
                                                      {"vanished in view", 0.5}, {"m/s² for who appears", 6}};
        for (const auto& [what, record] : worst) {
            std::cout << record.first << " " << what << ": " << record.second << "\n";
            // at() throws for a name that has no limit, so a new Note needs an entry in the table
            // above.
            EXPECT_LT(record.first, limits.at(what)) << what;
        }
        std::cout << carsNearby << " cars within 80 m of the square\n";
    }
    void Hour(std::uint32_t seed) {
        Lotmark::GeneratedMissionSpawner::disableMissionGenerator = true; // their signs count down too
        DriveOff();
        // The text cache would fill with what the screen counts, and the engine's lists grow in the first
        // tours.
        for (const Handle<Canvas>& canvas : scenes.FindAll<Canvas>()) canvas->SetEnabled(false);
        // 2 s at each place and 12 s at the square. What is noted here still counts in
        // ExpectOrder, since the records are not cleared.
        for (int tour = 0; tour < 4; ++tour) Round(24, 0.02);
        // Set after the warm-up, so that the draws made there take nothing from the seeded
        // sequence.
        Random::Shared().Seed(seed);
        Round(600, 0.02);
        // The heap is measured after a full round, so the five rounds that follow are compared
        // with a settled state.
        double early = HeapBytes(), nearby = carsNearby;
        for (int round = 1; round < 6; ++round) {
            Round(600, 0.02);
            nearby += carsNearby;
        }
        std::cout << "the heap grew by " << HeapBytes() - early << " bytes\n";
        EXPECT_NEAR(HeapBytes(), early, 1e6);
        // The mean of all six rounds takes the place of the last round's figure, and ExpectOrder
        // then prints it.
        EXPECT_GE(carsNearby = nearby / 6, 2);
        ExpectOrder();
    }

    // After each frame.
    void Observe(double frameTime) {
        // Has to come before Judge, which would otherwise measure from the lights of the frame
        // before.
        NoteLights();
        // A car that is no longer Initialized has left the road. Exchanging its life for an empty
        // one clears wasVisible, so its leaving is noted in one frame and not again in the next.
        for (auto& [car, life] : lives) {
            if (!car->Initialized)
                Note("vanished in view", std::exchange(life, {}).wasVisible && IsInPicture(car->Position()),
                     *car);
        }
        for (const BaseTrafficManager::Entity& entity : Road().ActiveTrafficBehaviours()) {
            auto car = As<TrafficCarBehaviour>(entity);
            // A car met for the first time gets an empty life here, whose null start makes Judge
            // set it up.
            Judge(*car, lives[car], frameTime);
            if (CarDistanceTo(car->Position()) < 80) carSeconds += frameTime;
        }
    }
    // Needs NoteLights to have run in the same frame: an open lane then holds exactly the current
    // game time, hence the comparison without tolerance. A lane without an entry counts as open.
    bool IsOpen(const TrafficCarBehaviour& car) const {
        const auto seen = lastOpen.find(car.Route[0]->groupId);
        return seen == lastOpen.end() || seen->second == GameTime();
    }

    double carsNearby = 0;

private:
    struct Life {
        Ref<SpawnPoint> start;
        // The point last passed and the one before that, which stays null until the car has
        // reached a second point.
        Ref<TrafficPointData> passed, before;
        // Both fall back to 0 in the first frame in which the car moves again or slows down
        // enough.
        double standing = 0, speeding = 0; // seconds
        bool wasVisible = false, isOverLine = false, hasCrashed = false;
    };

    // Nobody saw what goes until the view has followed.
    void JumpTo(const std::string& place) {
        StandAt(place);
        RunFrames(50, 0.02);
        for (auto& [car, life] : lives) life.wasVisible = false;
    }

    void Watch(double seconds, double frameTime) {
        for (double end = GameTime() + seconds; GameTime() < end;) {
            RunFrames(1, frameTime);
            Observe(frameTime);
        }
    }
    void NoteLights() {
        // Yellow counts as open, so the time after red starts when yellow ends.
        for (const Lane& lane : Road().TrafficLineGroups()) {
            LightState state = lane->crossing->GetLightState(lane->incomingSide);
            if (state == LightState::Green || state == LightState::Yellow)
                lastOpen[lane->GroupId] = GameTime();
        }
    }
    void Judge(const TrafficCarBehaviour& car, Life& life, double frameTime) {
        // Cars are reused, so another spawn point means a new life under the same handle, with
        // timers and flags at their start. What the newcomer demands of others is judged in this
        // one frame.
        if (life.start != car.routeWrapper->StartingSpawnPoint)
            life = {car.routeWrapper->StartingSpawnPoint, car.Route[0], nullptr}, NoteWhoMustBrakeFor(car);
        if (life.passed != car.Route[0]) life.before = std::exchange(life.passed, car.Route[0]);
        life.wasVisible = car.IsVisible();
        const TrafficLineGroup& lane =
            *TrafficLineGroup::FindGroup(PointType::Traffic, car.Route[0]->groupId);
        // Counted once per life, however long the car stays crashed.
        if (car.Crashed && !life.hasCrashed) ++crashed, life.hasCrashed = true;
        Note("crashes", crashed, car);
        Note("s standing", life.standing = car.CurrentVelocity() < 0.2f ? life.standing + frameTime : 0, car);
        // The speed is turned from m/s into km/h. Where 50 is allowed, the clock runs above 65
        // km/h, or about 18 m/s.
        Note("s too fast",
             life.speeding =
                 car.CurrentVelocity() * 3.6f > lane.maxAllowedSpeed + 15 ? life.speeding + frameTime : 0,
             car);

        float off = DistanceFromSegment(car.Position(), *car.Route[0], *car.Route[1]);
        // Just after a point the car may still be on the stretch behind it, so the nearer of the
        // two counts.
        if (life.before)
            off = std::min(off, DistanceFromSegment(car.Position(), *life.before, *car.Route[0]));
        if (!life.hasCrashed) Note("m off its way", off, car);
        // Wheels 0 and 1 are compared as a pair, and so are 2 and 3. On a slope a height
        // difference proves nothing, so the car must be level to within 0.03, about 1.7 degrees.
        for (int axle : {0, 2}) {
            const RoadWheel &left = *car.wheelColliders[axle], &right = *car.wheelColliders[axle + 1];
            if (life.before && left.IsOnGround() && right.IsOnGround() &&
                std::abs(car.Transform().Forward().y) < 0.03f)
                Note("m on a kerb", std::abs(left.ContactPoint().y - right.ContactPoint().y), car);
        }
        bool isOverLine = car.Route[1] == lane.points.back() && BeforeLine(car, lane) < 0;
        // Passes in the one frame in which the nose crosses the line. While the lane is open the
        // value is 0, because NoteLights has just stored the current time.
        if (!std::exchange(life.isOverLine, isOverLine) && isOverLine)
            Note("s after red", GameTime() - lastOpen[lane.GroupId], car);
    }
    // Finds how hard those behind must brake for a car that appears in their way. Stopping from
    // speed v within d metres takes v² / 2d: at 10 m/s with 14.5 m between the two, d is 10 and
    // the result 5 m/s², under the limit of 6.
    void NoteWhoMustBrakeFor(const TrafficCarBehaviour& newcomer) {
        constexpr float carLength = 4.5f; // metres
        if (Distance(newcomer.Position(), newcomer.Route[0]->Position()) > 1) return;
        for (const BaseTrafficManager::Entity& entity : Road().ActiveTrafficBehaviours()) {
            auto car = As<TrafficCarBehaviour>(entity);
            const Vector3 way = newcomer.Position() - car->Position();
            // Being more than a car's length ahead keeps the divisor below positive. It also
            // leaves out the newcomer itself, whose distance is 0.
            if (Dot(way, car->Transform().Forward()) > carLength &&
                car->DistanceFromWay(newcomer.Position()) < 2)
                Note("m/s² for who appears",
                     car->CurrentVelocity() * car->CurrentVelocity() / 2 / (way.Length() - carLength), *car);
        }
    }
    // Keeps the largest value for each name. The text is built only for a new record, since this
    // runs several times for each car in each frame.
    void Note(const char* what, double value, const TrafficCarBehaviour& car) {
        auto& [most, where] = worst[what];
        if (value <= most) return;
        most = value;
        where = Format("{0} at {1} {2} on {3}, {4} m/s, turn {5}, after {6} s", car.Object().Parent()->Name(),
                       car.Position().x, car.Position().z, car.routeWrapper->GetCurrentGroup()->GUID,
                       car.CurrentVelocity(), int(car.dir), GameTime());
    }

    std::unordered_map<TrafficCar, Life> lives;
    std::map<int, double> lastOpen; // game time, by lane
    std::map<std::string, std::pair<double, std::string>> worst;
    double carSeconds = 0;
    int crashed = 0; // cars
};

class TrafficMinutes : public TrafficSoak, public testing::WithParamInterface<int> {};

TEST_P(TrafficMinutes, FiveOfThemPassInOrder) {
    DriveOff();
    // The parameter is the number of frames in a second, so 10 gives steps of 0.1 s. The limits
    // are the same at all rates.
    Round(300, 1.0 / GetParam());
    ExpectOrder();
}
INSTANTIATE_TEST_SUITE_P(FramesASecond, TrafficMinutes, testing::Values(10, 50),
                         testing::PrintToStringParamName());
INSTANTIATE_TEST_SUITE_P(LongFramesASecond, TrafficMinutes, testing::Values(144),
                         testing::PrintToStringParamName());

class TrafficHour : public TrafficSoak, public testing::WithParamInterface<int> {};

TEST_P(TrafficHour, PassesInOrder) {
    Hour(std::uint32_t(GetParam()));
}
INSTANTIATE_TEST_SUITE_P(LongSeed, TrafficHour, testing::Values(1, 2, 3), testing::PrintToStringParamName());

// The player drives about among them for an hour as he should, and nothing may keep him from it.
class LongHourOnTheRoad : public TrafficSoak, public testing::WithParamInterface<const char*> {
protected:
    // The rental is prolonged by three times the hour that he drives, and the vehicle is chosen
    // before the reload that is to bring it.
    void TakeCar(const std::string& id) {
        Lotmark::Gameplay::RentCarTimer::Instance().Prolong(3 * 3600);
        Lotmark::Garage::GarageModule::Config()->SetLastSelectedVehicle(id);
        Loader().ReloadVehicle();
        WaitForLevel();
        player.Wait(1);
    }
    void ObserveDrive() {
        // Comes first, as NoteJams asks IsOpen, which needs the lights of this frame.
        Observe(player.frameTime);
        NoteJams();
        NoteRams();
        NoteSigns();
    }
    static std::string Here(const Vector3& place) {
        return Format("{0:F0} s at {1:F1} {2:F1}", GameTime(), place.x, place.z);
    }

    std::vector<std::string> jams, rams, falls;

private:
    // Who stands although his way is open. While he himself has hardly moved for long, as who creeps into a
    // junction, those around may wait for him.
    void NoteJams() {
        constexpr float nearby = 150, around = 80, creeping = 10; // metres
        // His place is taken anew once he is more than 10 m from the last one. After 20 s around
        // the same place, cars within 80 m of him are excused.
        if (CarDistanceTo(stoodAt) > creeping)
            stoodAt = Car()->Transform().Position(), stoodSince = GameTime();
        const float blocked = GameTime() - stoodSince > 20 ? around : 0;
        for (const TrafficCar& car : Cars()) {
            // The seconds fall to 0 when the car moves, is too far off or is excused. They only
            // pause while its light is closed.
            auto& [place, stood] = standing[car];
            const bool isNear = car->Initialized && CarDistanceTo(car->Position()) < nearby;
            // The pool gives a car that has gone a new life elsewhere.
            if (!isNear || car->CurrentVelocity() > 0.2f || Distance(place, car->Position()) > 1 ||
                CarDistanceTo(car->Position()) < blocked)
                std::tie(place, stood) = std::pair(car->Position(), 0.0);
            else if (IsOpen(*car))
                stood += player.frameTime;
            // The seconds are kept while it waits for him, so the jam is told as soon as that
            // excuse ends.
            if (stood <= 60 || WaitsForHim(*car)) continue;
            // The same car has to stand for 360 s more before it is told again.
            stood = -300; // told
            const Handle<RigidBody>& obstacle = car->ObstacleRigidbody();
            Tell(jams,
                 "jam before " + (obstacle       ? obstacle->Object().Path()
                                  : car->Braking ? "its road's end"
                                                 : "nothing"),
                 *car);
        }
    }
    // Or for somebody who does.
    static bool WaitsForHim(const TrafficCarBehaviour& car) {
        // Goes from car to car along what each has before it, until his vehicle turns up. The
        // bound also ends a ring of cars that wait for one another.
        constexpr int longestQueue = 6;
        Handle<RigidBody> before = car.ObstacleRigidbody();
        for (int i = 0; before && i < longestQueue; ++i) {
            if (before->Object().IsBelow(*Car()->Object().Parent())) return true;
            Handle<TrafficCarBehaviour> next = before->Get<TrafficCarBehaviour>();
            before = next ? next->ObstacleRigidbody() : nullptr;
        }
        return false;
    }
    void NoteRams() {
        constexpr float standing = 0.5f; // m/s
        const float speed = std::abs(Car()->Velocity());
        for (const TrafficCar& car : Cars()) {
            const bool hits = car->Initialized && car->Crashed;
            // True in the first frame of a crash near him. The exchange stands first so that it
            // runs for each car in each frame, whatever the other conditions say.
            if (std::exchange(hadCrashed[car], hits) != hits && hits && Reaches(*car) < 1.5f) {
                const auto& [before, its] = speeds[car];
                // If he stood at 0.2 m/s and the car came at 4 m/s, it is a ram. If he was doing 3
                // m/s himself, it is a scratch, which fails nothing.
                Tell(before < standing && its > 1 ? rams : scratches,
                     Format("he at {0:F1} m/s, met at {1:F1} m/s", before, its), *car);
            }
            // Written after the check, so that a crash is judged by the speeds before the impact
            // and not by what it left of them.
            speeds[car] = {speed, car->CurrentVelocity()};
        }
    }
    // Metres between the car and the player's vehicle.
    static float Reaches(const TrafficCarBehaviour& car) {
        // An estimate in two steps: the point of each solid part that is nearest to the car's
        // position, then the way from there to the car's box. The result is 100 at most.
        const BoxCollider& box = *car.Get<BoxCollider>();
        const Handle<SceneObject> own = Car()->Object().Parent();
        float least = 100;
        for (const Handle<Collider>& part : own->GetAllBelow<Collider>()) {
            if (part->IsTrigger()) continue;
            const Vector3 place = part->ClosestPoint(car.Position());
            least = std::min(least, Distance(box.ClosestPoint(place), place));
        }
        return least;
    }
    // What leans although nothing has touched it.
    void NoteSigns() {
        constexpr float nearby = 40, touching = 0.3f; // metres
        constexpr float upright = 0.9998f;            // or it has begun to give way
        // The scene is searched at each 50th call, and the calls between go through the list
        // alone. The upright limit is the cosine of about 1.1 degrees.
        if (frames++ % 50 == 0) {
            things.clear();
            for (const auto& thing : scenes.FindAll<Lotmark::PhysicalObstacle>())
                if (CarDistanceTo(thing->Transform().Position()) < nearby &&
                    thing->Transform().Up().y > upright && !touched.contains(thing))
                    things.push_back(thing);
        }
        for (Handle<Lotmark::PhysicalObstacle>& thing : things) {
            if (!thing || thing->Transform().Up().y > upright) continue;
            // Measured in the first frame in which the lean shows, before whoever touched it has
            // got far.
            const float gap = GapTo(*thing);
            std::cout << Format("{0} leans, {1}, the next car is {2:F2} m away\n", thing->Object().Path(),
                                Here(thing->Transform().Position()), gap)
                      << std::flush;
            if (gap > touching) {
                falls.push_back(thing->Object().Path() + " " + Here(thing->Transform().Position()));
                player.Picture(Format("road/{0}-{1:F0}", GetParam(), GameTime()));
            }
            // Clears its place in the list and keeps it out of later searches, so a thing is told
            // once at most.
            touched.insert(std::exchange(thing, nullptr));
        }
    }
    static float GapTo(const Lotmark::PhysicalObstacle& thing) {
        std::vector<Handle<Collider>> parts = Car()->Object().Parent()->GetAllBelow<Collider>();
        for (const TrafficCar& car : Cars())
            if (car->Initialized) parts.push_back(car->Get<BoxCollider>());
        float least = 100;
        for (const Handle<Collider>& part : parts) {
            if (part->IsTrigger()) continue;
            // Four heights along the thing's own axis, since a vehicle may touch it low or high
            // up.
            for (float height : {0.3f, 1.f, 2.f, 3.f}) {
                const Vector3 place = thing.Transform().ToWorld({0, height, 0});
                const Vector3 nearest = part->ClosestPoint(place);
                least = std::min(least, Distance(thing.collisionCollider->ClosestPoint(nearest), nearest));
            }
        }
        return least;
    }
    void Tell(std::vector<std::string>& list, const std::string& what, const TrafficCarBehaviour& car) {
        const Vector3 own = Car()->Transform().Position();
        list.push_back(Format("{0}: {1}, he at {2:F1} {3:F1} heading {4:F0}, car heading {5:F0}, turn {6}",
                              what, Here(car.Position()), own.x, own.z, Car()->Transform().Angles().y,
                              car.Transform().Angles().y, int(car.dir)));
        // Flushed at once, so that it can be read even if the run breaks off later.
        std::cout << list.back() << std::endl;
        if (&list != &scratches) player.Picture(Format("road/{0}-{1:F0}", GetParam(), GameTime()));
    }

    std::unordered_map<TrafficCar, std::pair<Vector3, double>> standing; // where, and for how many seconds
    Vector3 stoodAt;
    double stoodSince = 0;
    std::unordered_map<TrafficCar, bool> hadCrashed;
    std::unordered_map<TrafficCar, std::pair<float, float>> speeds; // his and its own, in the last frame
    std::vector<Handle<Lotmark::PhysicalObstacle>> things;          // that stand around him
    std::unordered_set<Handle<Lotmark::PhysicalObstacle>> touched;  // and may rock for a while
    std::vector<std::string> scratches;
    int frames = 0;
};

TEST_P(LongHourOnTheRoad, NothingStandsInHisWay) {
    Lotmark::GeneratedMissionSpawner::disableMissionGenerator = true; // he would stop in their marks
    DriveOff();
    TakeCar(GetParam());
    for (const auto& mark : scenes.FindAll<Lotmark::StayInsideTrigger>()) mark->Object().SetActive(false);
    driver.keepsRules = true;
    Subscription watching = driver.stepped.Add([this] { ObserveDrive(); });
    // A fixed seed, so the goals are drawn from the same sequence in each run.
    Random chance{7};
    std::vector<Lane> streets;
    std::ranges::copy_if(Road().TrafficLineGroups(), std::back_inserter(streets),
                         [](const Lane& lane) { return lane->groupType == 0 && lane->points.size() > 5; });
    std::vector<std::string> failures;
    int drives = 0;
    for (const double end = GameTime() + 3600; GameTime() < end; ++drives) {
        const Lane& goal = streets[std::size_t(chance.Range(0, int(streets.size())))];
        const TrafficPointData& point = *goal->points[goal->points.size() / 2];
        try {
            driver.DriveTo(Lotmark::GroundPose{point.Position(), ToRadians(point.cachedGlobalRotation.y)});
        } catch (const Lotmark::PlayerFailure& failure) {
            // A failed drive is recorded by the first line of its message, and he is set down at
            // the goal so that the hour goes on. Without a line break, find returns npos and
            // substr keeps the whole text.
            const std::string text = failure.what();
            failures.push_back(Here(Car()->Transform().Position()) + ": " + text.substr(0, text.find('\n')));
            std::cout << failures.back() << std::endl;
            player.Picture(Format("road/{0}-{1}", GetParam(), failures.size()));
            StandAt(point);
            player.Wait(1);
        }
    }
    std::cout << drives << " drives\n";
    EXPECT_TRUE(jams.empty()) << Join(jams, "\n");
    EXPECT_TRUE(rams.empty()) << Join(rams, "\n");
    EXPECT_TRUE(falls.empty()) << Join(falls, "\n");
    EXPECT_LE(failures.size(), 1u) << "a long vehicle may catch a post in a bend";
}
INSTANTIATE_TEST_SUITE_P(, LongHourOnTheRoad, testing::Values("hatch", "bus", "truck", "bike"));

} // namespace

} // namespace TrafficSystem
