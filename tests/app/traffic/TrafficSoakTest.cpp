#include "engine/physics/RoadWheel.h"
#include "engine/render/Camera.h"
#include "engine/ui/Canvas.h"
#include "game/missions/generation/GeneratedMissionSpawner.h"
#include "tests/app/traffic/TrafficTest.h"
#include "tests/support/Heap.h"

namespace TrafficSystem {

using namespace engine;

namespace {

// Metres over the ground from the way that leads from one point to the other.
float DistanceFromSegment(const Vector3& place, const TrafficPointData& from, const TrafficPointData& to) {
    int chords = to.transitionType == TransitionType::Line ? 1 : 12;
    Vector3 last = from.Position().WithY(0), flat = place.WithY(0);
    float least = Distance(flat, last);
    for (int i = 1; i <= chords; ++i) {
        Vector3 next =
            TrafficUtils::Bezier2(from.Position(), to.Position(), to.curvePoint1, float(i) / float(chords))
                .WithY(0);
        float share = Dot(flat - last, next - last) / (next - last).LengthSquared();
        least = std::min(least, Distance(flat, Lerp(last, next, share)));
        last = next;
    }
    return least;
}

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
        const std::array tour = {"Bakery", "Funfair", "SouthBridge", "Docks", "Lookout", "NorthBridge"};
        for (const char* place : tour) {
            JumpTo(place + std::string(".mark"));
            Watch(seconds / 2 / tour.size(), frameTime);
        }
        JumpTo("TownSquare.mark");
        carSeconds = 0;
        Watch(seconds / 2, frameTime);
        carsNearby = carSeconds / (seconds / 2);
    }
    void ExpectOrder() {
        // Who turns left behind oncoming cars and people on the zebra can miss two greens, and may set off on
        // yellow.
        const std::map<std::string, double> limits = {{"s standing", 150},       {"crashes", 0.5},
                                                      {"m off its way", 1.5},    {"m on a kerb", 0.08},
                                                      {"s after red", 8.0},      {"s too fast", 10.0},
                                                      {"vanished in view", 0.5}, {"m/s² for who appears", 6}};
        for (const auto& [what, record] : worst) {
            std::cout << record.first << " " << what << ": " << record.second << "\n";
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
        for (int tour = 0; tour < 4; ++tour) Round(24, 0.02);
        Random::Shared().Seed(seed);
        Round(600, 0.02);
        double early = HeapBytes(), nearby = carsNearby;
        for (int round = 1; round < 6; ++round) {
            Round(600, 0.02);
            nearby += carsNearby;
        }
        std::cout << "the heap grew by " << HeapBytes() - early << " bytes\n";
        EXPECT_NEAR(HeapBytes(), early, 1e6);
        EXPECT_GE(carsNearby = nearby / 6, 2);
        ExpectOrder();
    }

    double carsNearby = 0;

private:
    struct Life {
        Ref<SpawnPoint> start;
        Ref<TrafficPointData> passed, before;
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
            NoteLights();
            for (auto& [car, life] : lives) {
                if (!car->Initialized)
                    Note("vanished in view",
                         std::exchange(life, {}).wasVisible && IsInPicture(car->Position()), *car);
            }
            for (const BaseTrafficManager::Entity& entity : Road().ActiveTrafficBehaviours()) {
                auto car = As<TrafficCarBehaviour>(entity);
                Judge(*car, lives[car], frameTime);
                if (CarDistanceTo(car->Position()) < 80) carSeconds += frameTime;
            }
        }
    }
    void NoteLights() {
        for (const Lane& lane : Road().TrafficLineGroups()) {
            LightState state = lane->crossing->GetLightState(lane->incomingSide);
            if (state == LightState::Green || state == LightState::Yellow)
                lastOpen[lane->GroupId] = GameTime();
        }
    }
    void Judge(const TrafficCarBehaviour& car, Life& life, double frameTime) {
        if (life.start != car.routeWrapper->StartingSpawnPoint)
            life = {car.routeWrapper->StartingSpawnPoint, car.Route[0], nullptr}, NoteWhoMustBrakeFor(car);
        if (life.passed != car.Route[0]) life.before = std::exchange(life.passed, car.Route[0]);
        life.wasVisible = car.IsVisible();
        const TrafficLineGroup& lane =
            *TrafficLineGroup::FindGroup(PointType::Traffic, car.Route[0]->groupId);
        if (car.Crashed && !life.hasCrashed) ++crashed, life.hasCrashed = true;
        Note("crashes", crashed, car);
        Note("s standing", life.standing = car.CurrentVelocity() < 0.2f ? life.standing + frameTime : 0, car);
        Note("s too fast",
             life.speeding =
                 car.CurrentVelocity() * 3.6f > lane.maxAllowedSpeed + 15 ? life.speeding + frameTime : 0,
             car);

        float off = DistanceFromSegment(car.Position(), *car.Route[0], *car.Route[1]);
        if (life.before)
            off = std::min(off, DistanceFromSegment(car.Position(), *life.before, *car.Route[0]));
        if (!life.hasCrashed) Note("m off its way", off, car);
        for (int axle : {0, 2}) {
            const RoadWheel &left = *car.wheelColliders[axle], &right = *car.wheelColliders[axle + 1];
            if (life.before && left.IsOnGround() && right.IsOnGround() &&
                std::abs(car.Transform().Forward().y) < 0.03f)
                Note("m on a kerb", std::abs(left.ContactPoint().y - right.ContactPoint().y), car);
        }
        bool isOverLine = car.Route[1] == lane.points.back() && BeforeLine(car, lane) < 0;
        if (!std::exchange(life.isOverLine, isOverLine) && isOverLine)
            Note("s after red", GameTime() - lastOpen[lane.GroupId], car);
    }
    void NoteWhoMustBrakeFor(const TrafficCarBehaviour& newcomer) {
        constexpr float carLength = 4.5f; // metres
        if (Distance(newcomer.Position(), newcomer.Route[0]->Position()) > 1) return;
        for (const BaseTrafficManager::Entity& entity : Road().ActiveTrafficBehaviours()) {
            auto car = As<TrafficCarBehaviour>(entity);
            const Vector3 way = newcomer.Position() - car->Position();
            if (Dot(way, car->Transform().Forward()) > carLength &&
                car->DistanceFromWay(newcomer.Position()) < 2)
                Note("m/s² for who appears",
                     car->CurrentVelocity() * car->CurrentVelocity() / 2 / (way.Length() - carLength), *car);
        }
    }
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

} // namespace

} // namespace TrafficSystem
