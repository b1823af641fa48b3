/*
 * Knows how to win each mission in its table: which car to take, which way to drive and how fast.
 * Win looks up the loaded mission, prepares a driver of its own and runs the chosen method of a
 * Solver, which reads gates, bays and named objects from the level and turns them into lines for
 * the driver. Driving goes on until the way is done or the mission ends, and the mission's own
 * state then decides whether it was won. The order of the table also gives AllMissions and Career
 * their order.
 */
#include "tests/app/career/Solutions.h"

#include "engine/base/Format.h"
#include "engine/physics/Collider.h"
#include "engine/scene/Scene.h"
#include "engine/scene/Template.h"
#include "game/missions/finish/PrecisionParkingElement.h"
#include "game/missions/finish/VehicleVisualPlacement.h"
#include "game/missions/objectives/HitObjective.h"
#include "game/missions/objectives/TreasureHuntObjective.h"
#include "game/missions/scoring/LoadedObjective.h"
#include "game/missions/waypoints/Checkpoint.h"
#include "game/missions/waypoints/Stops.h"
#include "game/missions/waypoints/Waypoint.h"
#include "game/rewind/ghosts/Ghost.h"
#include "game/world/props/course/EntryBollardAnimator.h"
#include "game/world/roads/TrafficUtils.h"
#include "game/world/town/Places.h"
#include "tests/support/player/StreetMap.h"

namespace Lotmark {

using namespace engine;

namespace {

// The ways to win, each for the level that is loaded.
class Solver {
public:
    Solver(Player& player, Driver& driver) : player(player), driver(driver) {}

    // Through the gates along the lanes, with a halt wherever one is asked, and into the bay if there is one.
    void Route() {
        // Gates are gathered until a stop comes up and are then handed over together, which
        // empties the list. With gates A and B, a stop C, a gate D and a bay, he drives A and B to
        // C, waits there, and then takes D into the bay.
        std::vector<GroundPose> gates;
        for (const Handle<Waypoint>& point : RoutePoints()) {
            auto shape = point->Get<VehicleVisualPlacement>();
            const GroundPose pose = GroundPose::Of(shape ? *shape->CabOutline() : point->Object());
            if (!shape && !As<Waypoints::BusStopBase>(point) && !As<Waypoints::PatrolWaypoint>(point)) {
                gates.push_back(pose);
                continue;
            }
            // A stop with an outline asks for an exact pose, so he pulls in as into a parking
            // place. Other stops, and those where it is enough to stay inside, are taken in
            // passing by PullOver.
            const bool isExact = shape && !As<Waypoints::StayInsideCheckpoint>(point);
            isExact ? PullIn(std::exchange(gates, {}), pose) : PullOver(std::exchange(gates, {}), pose);
            // Driving off before the stop counts as visited would leave it undone.
            player.WaitUntil(
                "the stop", [&] { return point->IsVisited; }, 10);
        }
        if (scenes.Find<PrecisionParkingElement>()) return PullIn(gates, Bay()), Straighten();
        if (!gates.empty()) driver.DriveThrough(gates);
    }

    void Yard() { driver.Follow(Rounded(LineThroughGates({Here()}))); }
    void YardBay() { driver.Park(Bay()); }

    // He halts 7 m before the posts and waits until they are open. The line then starts anew from
    // where he really stands, leads 4 m past them and goes on through the gates.
    void Slalom() {
        const GroundPose bollard = PoseOf("Bollard");
        driver.Follow({Here(), bollard.After(-7).place});
        WaitForBollard();
        driver.Follow(Rounded(LineThroughGates({Here(), bollard.After(4).place})));
    }

    void Backwards() {
        const GroundPose bollard = PoseOf("Bollard");
        // Comes to stand crosswise, 14 m before the bollard and 7 m to its left, which leaves room
        // to turn the tail towards it.
        driver.DriveThrough({{bollard.After(-14).place - bollard.Right() * 7, bollard.yaw + Pi / 2}}, true);
        GroundPose mouth = bollard.After(-4);
        // Facing away from the bollard, 4 m before it, so that he can back through.
        mouth.yaw += Pi;
        driver.Shunt(mouth);
        WaitForBollard();
        const GroundPose end = CarMeasures(driver.Car()).PoseIn(Bay());
        Leg lane{{}, true};
        // The points start level with the car and come down to the bay in steps of 0.2 m. From 10
        // m away they lie 10, 9.8, 9.6 m and so on ahead of the final pose, so following them
        // means driving in tail first.
        for (float left = FlatDistance(CarMeasures(driver.Car()).Pose().place, end.place); left > 0;
             left -= 0.2f)
            lane.points.push_back({end.After(left)});
        driver.speed = 7;
        driver.Follow(lane);
    }

    // Over the market, back along the road, round the car park and past the bays of the fair.
    void Treasures() {
        const std::vector<Handle<TreasureTrigger>> keys = scenes.FindAll<TreasureTrigger>(true);
        // Finds the treasure nearest to a named place, so the route still holds when a key is
        // moved a little. The level must have at least one key, or there is nothing to point to.
        auto key = [&](std::string_view spot) {
            const Vector3 place = Places::Find(spot)->Transform().Position();
            auto nearest = std::ranges::min_element(keys, {}, [&](const Handle<TreasureTrigger>& each) {
                return FlatDistance(each->Transform().Position(), place);
            });
            return (*nearest)->Transform().Position();
        };
        // Takes metres in the yard's own axes and gives world positions, so the corners move and
        // turn with the yard.
        auto market = [](float x, float z) {
            return Places::Find("Market.yard")->Transform().ToWorld({x, 0, z});
        };
        auto carPark = [](float x, float z) {
            return Places::Find("CarPark.yard")->Transform().ToWorld({x, 0, z});
        };
        driver.Follow(Rounded({Here(), market(20, -27), market(20, -1), key("Market.yard"), market(-23, 1),
                               market(-23, -31), carPark(-37, -44), carPark(-37, -5), key("CarPark.start1"),
                               key("CarPark.start8"), carPark(28, 4), carPark(28, 26), key("CarPark.bay40"),
                               carPark(-37, 26), carPark(-37, -45), key("Funfair.bay2"), key("Funfair.bay4"),
                               key("Funfair.bay4") + Vector3::Right() * 8}));
    }

    // Round the row of barrels to the back of each, and through it to its goal.
    void Barrels() {
        driver.haste *= 1.6f; // there is room, and much to back out of
        for (int number : {3, 2, 1, 4, 5}) {
            const Vector3 barrel = PoseOf(Format("Barrel{0}", number)).place;
            const Vector3 goal = PoseOf(Format("Goal{0}", number)).place;
            // The pose lies 5 m from the barrel on the side away from the goal, facing the goal.
            // With the barrel at 0 and the goal 20 m north, he lines up 5 m south and pushes
            // north.
            const GroundPose behind = GroundPose{barrel, YawOf(goal - barrel)}.After(-5);
            const int before = Mission().GetData().Score();
            const float between = driver.speed;
            // The first three barrels are left behind here; the way across is driven before he
            // lines up for the fourth.
            if (number == 4) driver.Follow(AcrossTheYard(behind));
            driver.Shunt(behind);
            driver.speed = 12;
            // The push ends as soon as the score rises, not at the end of the line, so the barrel
            // is not shoved out of its goal again. The line begins 2 m behind the car to keep it
            // straight.
            Until([&] { return Mission().GetData().Score() > before; },
                  [&] {
                      driver.Follow({behind.After(-2).place, goal});
                  });
            player.Hold("Handbrake", 1);
            // The low speed was for the push alone; the next way round is driven at the former
            // speed again.
            driver.speed = between;
        }
    }

    // Stops with the car's pose 5.9 m ahead of the load, hooks it and gives the hook two seconds.
    // After that the driver's top speed is held to 40 km/h for the tow.
    void HookUp() {
        PullIn({}, PoseOf("Towable").After(5.9f));
        player.Tap("Hook");
        player.Wait(2);
        driver.speed = std::min(driver.speed, 40.f);
    }

    void Tow() {
        HookUp();
        BringToPound();
    }

    // Back in the lane before the lay-by ends, or the load cuts over the pavement.
    void TowOutOfLayBy() {
        HookUp();
        // Taken before he pulls away, since the load moves with him and its pose would no longer
        // mark the lay-by.
        const GroundPose stood = PoseOf("Towable");
        const Vector3 toLane = stood.Right() * -3.4f, out = stood.After(18).place + toLane;
        // The line runs on to 60 m, but he leaves it within 4 m of the point at 18 m. He thus
        // reaches the lane without a line's end there, and BringToPound takes over.
        Until([&] { return FlatDistance(Here(), out) < 4; },
              [&] {
                  driver.Follow({Here(), out, stood.After(60).place + toLane});
              });
        BringToPound();
    }

    // The route ends 3 m short of the pound's mark and a straight line then leads 5 m past it,
    // which draws the load in behind him before it is let go.
    void BringToPound() {
        std::vector<GroundPose> way = Poses(RoutePoints());
        way.push_back(PoseOf("Pound").After(-3));
        driver.DriveThrough(way, true);
        driver.Follow({Here(), PoseOf("Pound").After(5).place});
        player.Tap("Hook");
    }

    void Depot() {
        driver.DriveThrough(Poses(RoutePoints()), true);
        driver.Shunt(Bay());
    }

    // The chase has no goal of its own, so the lambda ends it when the mission is over.
    void Tail() {
        driver.Chase(&Ghost::FirstBody()->Object(), 32, [] { return !Mission().IsStarted(); });
    }

    // From the street through the gate onto the square, and from stall to stall.
    void Stalls() {
        const std::vector<Handle<Waypoint>> points = RoutePoints();
        const std::vector<GroundPose> poses = Poses(points);
        // The first two points are the street and the gate, so the level needs at least these. The
        // line through the gate, 7 m before it to 2 m past it, is not driven on its own but joined
        // to the way to the first stall.
        driver.DriveTo(poses[0]);
        std::vector<Vector3> line = {Here(), poses[1].After(-7).place, poses[1].After(2).place};
        for (std::size_t next = 2; next < poses.size(); ++next) {
            // A point 4 m before the stall makes him arrive straight in its direction.
            line.push_back(poses[next].After(-4).place);
            line.push_back(poses[next].place);
            driver.Follow(Rounded(line));
            player.WaitUntil(
                "the stall", [&] { return points[next]->IsVisited; }, 10);
            line = {Here()};
        }
    }

    // He spares his passengers in bends.
    void Gently() {
        // Win has raised the haste for this driver; it is brought down again before the route
        // begins.
        driver.haste = 1;
        Route();
    }

    // In the tracks of a rival he would stay behind him.
    void OnTheLeft() {
        constexpr float aside = 3.2f, swerve = 40; // metres
        std::vector<GroundPose> way = Poses(RoutePoints());
        // The way goes 15 m beyond the last gate, so he crosses it instead of ending there.
        way.push_back(way.back().After(15));
        Leg leg = driver.WayThrough(way);
        // The leg's points are taken as one per metre. The shift to the left grows from 0 to 3.2 m
        // over the first 40 m, is 1.6 m after 20 m, and then stays.
        for (std::size_t metres = 0; metres < leg.points.size(); ++metres) {
            GroundPose& pose = leg.points[metres].pose;
            pose.place -= pose.Right() * SmoothStep(0, aside, float(metres) / swerve);
        }
        // The shift has moved the places but not the headings, so these are worked out again
        // before the leg is driven.
        leg.HeadAlongPoints();
        driver.Follow(leg);
    }

    // Along his own way, as fast as the ghost behind him comes up.
    void Lead() {
        const Handle<Transform> follower = Ghost::FirstBody();
        // Adjusts the speed at each step of the driver: with a top of 60 he does 30 as long as the
        // ghost is more than 25 m away. The subscription must last as long as Route drives, and no
        // longer than the locals it refers to.
        Subscription easing = driver.stepped.Add([&, top = driver.speed] {
            driver.speed = FlatDistance(Here(), follower->Position()) > 25 ? top / 2 : top;
        });
        Route();
    }

    // He knows where it is bound, and falls back after each hit.
    void Ram() {
        // A copy of the recorded runs is created just to read the poses of the getaway. They are
        // copied into the list first, so the objects can be destroyed before he drives.
        Handle<SceneObject> runs = resources.Load<Template>("Ghosts/Runs")->Create();
        std::vector<GroundPose> way;
        for (const auto& leg : runs->Child("chase")->Child("getaway")->Children())
            way.push_back(GroundPose::Of(*leg));
        runs->DestroyNow();
        const auto& hits = FindLoadedObjective<HitObjective>()->GetData().hitsCounter;
        Subscription easing = driver.stepped.Add([&, top = driver.speed, known = 0, until = 0.0]() mutable {
            // Each change of the counter starts 1.5 s at 20 km/h. After a hit at 30 s he is slow
            // until 31.5 s, which opens a gap for the next run-up.
            if (std::exchange(known, hits) != hits) until = GameTime() + 1.5;
            driver.speed = GameTime() < until ? 20 : top;
        });
        driver.DriveThrough(way);
    }

    void Dock() {
        constexpr float radius = 11; // metres
        const GroundPose gate = Poses(RoutePoints()).front();
        // The bend starts 11 m short of the point level with the gate, measured along the way he
        // faces at the start. With the gate 40 m ahead it starts at 29 m, and the quarter circle
        // ends level with the gate.
        const GroundPose bend = start.After(Dot(gate.place - start.place, start.Forward()) - radius);
        std::vector<Vector3> line = {start.place};
        // A quarter of a circle of 11 m is about 17.3 m long, so this adds points at 0 to 17 m.
        for (float metres = 0; metres < radius * Pi / 2; ++metres)
            line.push_back(bend.After(metres, -1 / radius).place);
        line.push_back(gate.After(5).place);
        driver.Follow(line);
        driver.BackTrailerTo(Bay());
    }

    // Goes by way of the fuel station to a point 20 m behind the start, without asking for the
    // level's waypoints.
    void Lap() { driver.DriveThrough({GroundPose::Of(*Places::Find("FuelStation")), start.After(-20)}); }

    static LotmarkMission& Mission() { return *LevelsConfigHelper::LoadedMission(); }

private:
    Vector3 Here() const { return driver.Car().Transform().Position(); }
    static GroundPose PoseOf(const std::string& name) { return GroundPose::Of(*scenes.FindObject(name)); }
    static GroundPose Bay() {
        return GroundPose::Of(
            *scenes.Find<PrecisionParkingElement>()->Get<VehicleVisualPlacement>()->CabOutline());
    }
    // Sorted by index, since the other methods take the order of this list as the order of the
    // way.
    static std::vector<Handle<Waypoint>> RoutePoints() {
        std::vector<Handle<Waypoint>> points = scenes.FindAll<Waypoint>(true);
        std::ranges::sort(points, {}, [](const Handle<Waypoint>& point) { return point->index; });
        return points;
    }
    static std::vector<GroundPose> Poses(const std::vector<Handle<Waypoint>>& points) {
        std::vector<GroundPose> poses;
        for (const Handle<Waypoint>& point : points) poses.push_back(GroundPose::Of(point->Object()));
        return poses;
    }
    // Adds two points per gate, 3 m before and 2.5 m after it, so the line crosses each gate
    // straight. The points passed in stay at the front.
    static std::vector<Vector3> LineThroughGates(std::vector<Vector3> line) {
        for (const GroundPose& gate : Poses(RoutePoints())) {
            for (float along : {-3.f, 2.5f}) line.push_back(gate.After(along).place);
        }
        return line;
    }
    // Replaces the inner corners with curves and keeps both ends as they are. The list must not be
    // empty.
    static std::vector<Vector3> Rounded(const std::vector<Vector3>& corners) {
        constexpr float widest = 12; // metres from the corner
        std::vector<Vector3> line = {corners.front()};
        for (std::size_t i = 1; i + 1 < corners.size(); ++i) {
            const Vector3 in = corners[i - 1] - corners[i], out = corners[i + 1] - corners[i];
            // No curve takes more than half of a side, so two neighbouring curves cannot overlap.
            // With sides of 10 and 40 m the cut is 5 m; with two long sides it is 12.
            const float cut = std::min({widest, in.Length() / 2, out.Length() / 2});
            const Vector3 from = corners[i] + in.Normalized() * cut, to = corners[i] + out.Normalized() * cut;
            for (float t = 0; t <= 1; t += 0.1f)
                line.push_back(TrafficSystem::TrafficUtils::Bezier2(from, to, corners[i], t));
        }
        line.push_back(corners.back());
        return line;
    }
    // Backed out of the last goal, he heads for the far side.
    std::vector<Vector3> AcrossTheYard(const GroundPose& goal) {
        GroundPose from = GroundPose{goal.After(-4).place, goal.yaw};
        from.yaw = start.yaw + Pi / 2;
        const GroundPose turned = from.After(Dot(Here() - from.place, from.Forward()) + 6);
        driver.Shunt(turned);
        return {turned.place, from.After(-6).place};
    }

    // Drives until the condition holds. It is taken back afterwards, or it would also cut short
    // the next drive.
    void Until(std::function<bool()> isOver, const std::function<void()>& drive) {
        driver.leavesWheel = std::move(isOver);
        drive();
        driver.leavesWheel = nullptr;
    }

    void PullIn(const std::vector<GroundPose>& gates, const GroundPose& place) {
        constexpr float lastGate = 8; // metres before it at which he turns his mind to the place
        if (!gates.empty()) {
            // With no gates to pass he goes for the place at once.
            Until([&] { return FlatDistance(Here(), gates.back().place) < lastGate; },
                  [&] { driver.DriveThrough(gates); });
        }
        driver.DriveTo(place);
    }
    // In one go, with the near side in the lay-by: enough where only the wait counts.
    void PullOver(std::vector<GroundPose> poses, const GroundPose& place) {
        constexpr float widest = 2.1f; // metres from the lane
        const CarMeasures car(driver.Car());
        poses.push_back(car.PoseIn(place));
        Leg leg = driver.WayThrough(poses);
        auto swerve = [&](auto point, const Vector3& to) {
            // The shift to the right is held to 2.1 m, so a place 3 m aside is not quite reached.
            // It fades to 0 over four wheelbases, but over no more than half the leg, so the two
            // swerves cannot overlap: with a wheelbase of 2.5 m that is 10 m, and 1.05 m are left
            // after 5.
            const float aside = std::min(Dot(to - point->pose.place, point->pose.Right()), widest);
            const float length = std::min(car.wheelbase * 4, float(leg.points.size()) / 2);
            for (float metres = 0; metres < length; ++metres, ++point)
                point->pose.place += point->pose.Right() * SmoothStep(aside, 0, metres / length);
        };
        swerve(leg.points.begin(), Here());
        // The reverse iterator starts at the end of the leg, so the shift is full at the stop and
        // fades back towards the lane.
        swerve(leg.points.rbegin(), place.place);
        leg.HeadAlongPoints();
        driver.Follow(leg);
    }
    void Straighten() {
        player.Wait(0.5);
        driver.Park(Bay());
    }

    void WaitForBollard() {
        auto bollard = scenes.Find<EntryBollardAnimator>();
        player.WaitUntil(
            "the posts", [&] { return bollard->State() == EntryBollardAnimator::BollardAnimState::isOpen; },
            10);
    }

    Player& player;
    Driver& driver;
    // Where the car stood when the solver was built. It is read through driver, so it has to be
    // declared after it: members are initialised in the order of declaration.
    const GroundPose start = GroundPose::Of(driver.Car());
};

// Says at which pace he drives by the rules: WhenCareful at the careful pace alone, Always at the
// good pace too, Never at neither. A rushed run ignores this, though a level with local traffic or
// pedestrians still makes him keep the rules.
enum class Rules { WhenCareful, Always, Never };

struct Solution {
    CareerMission mission;
    void (Solver::*drive)();
    float good, careful; // km/h
    Rules rules = Rules::WhenCareful;
};

// The order counts: Career is the part up to and including "grand-tour", so a mission added after
// it stays outside the career. An id should appear once, as Win takes the first match.
const Solution solutions[] = {
    {{"level09", "trainer"}, &Solver::Yard, 53, 20},
    {{"level11", "trainer"}, &Solver::YardBay, 53, 20},
    {{"level33", "trainer"}, &Solver::Route, 67, 30, Rules::Always},
    {{"bakery-run", "hatch"}, &Solver::Route, 80, 30, Rules::Always},
    {{"kerbside", "hatch"}, &Solver::Route, 67, 30},
    {{"cones", "hatch"}, &Solver::Slalom, 47, 18, Rules::Never},
    {{"letters", "hatch"}, &Solver::Route, 80, 30},
    {{"backwards", "hatch"}, &Solver::Backwards, 67, 25, Rules::Never},
    {{"lost-keys", "hatch"}, &Solver::Treasures, 67, 30},
    {{"ring-race", "hatch"}, &Solver::Route, 160, 90, Rules::Never},
    {{"eggs", "van"}, &Solver::Route, 67, 40, Rules::Always},
    {{"barrels", "hatch"}, &Solver::Barrels, 53, 20, Rules::Never},
    {{"first-fare", "taxi"}, &Solver::Route, 93, 45, Rules::Always},
    {{"night-fare", "taxi"}, &Solver::Route, 80, 40},
    {{"hill-climb", "saloon"}, &Solver::Route, 120, 45, Rules::Never},
    {{"tow-away", "pickup"}, &Solver::TowOutOfLayBy, 67, 25, Rules::Never},
    {{"line-one", "bus"}, &Solver::Route, 80, 45, Rules::Always},
    {{"depot", "bus"}, &Solver::Depot, 67, 30, Rules::Never},
    {{"patrol", "police"}, &Solver::Route, 93, 45, Rules::Always},
    {{"tail", "police"}, &Solver::Tail, 80, 60, Rules::Never},
    {{"chase", "police"}, &Solver::Ram, 146, 90, Rules::Never},
    {{"dock", "truck"}, &Solver::Dock, 33, 12, Rules::Never},
    {{"long-way", "hatch"}, &Solver::Lap, 146, 60, Rules::Always},
    {{"grand-tour", "coupe"}, &Solver::Route, 133, 50, Rules::Never},
    // Beside the career, which ends above.
    {{"last-space", "hatch"}, &Solver::Route, 80, 50, Rules::Never},
    {{"market-day", "van"}, &Solver::Stalls, 53, 25, Rules::Always},
    {{"courier", "bike"}, &Solver::Route, 107, 50},
    {{"two-fares", "taxi"}, &Solver::Route, 93, 45, Rules::Always},
    {{"breakdown", "pickup"}, &Solver::Tow, 67, 30, Rules::Always},
    {{"school-trip", "bus"}, &Solver::Gently, 80, 45, Rules::Always},
    {{"timber", "truck"}, &Solver::Route, 60, 30, Rules::Never},
    {{"escort", "police"}, &Solver::Lead, 60, 60, Rules::Never},
    {{"downhill", "bike"}, &Solver::Route, 120, 60, Rules::Never},
    {{"night-watch", "police"}, &Solver::Route, 80, 40},
    {{"two-bridges", "coupe"}, &Solver::OnTheLeft, 133, 60, Rules::Never},
    {{"borrowed", "coupe"}, &Solver::Route, 67, 45, Rules::Always},
};

} // namespace

const std::vector<CareerMission>& AllMissions() {
    // Built on the first call and kept, so the reference that is returned stays valid.
    static const std::vector<CareerMission> all = [] {
        std::vector<CareerMission> missions;
        for (const Solution& solution : solutions) missions.push_back(solution.mission);
        return missions;
    }();
    return all;
}

const std::vector<CareerMission>& Career() {
    static const std::vector<CareerMission> career = [] {
        // The end of the range is one past "grand-tour", which makes that mission the last of the
        // career. Its entry must therefore stay in the table.
        auto last = std::ranges::find(AllMissions(), "grand-tour", &CareerMission::id);
        return std::vector(AllMissions().begin(), last + 1);
    }();
    return career;
}

void Win(Player& player, Driver& driver, Pace pace) {
    LotmarkMission& mission = Solver::Mission();
    const std::string id = mission.Identifier();
    auto solution = std::ranges::find(solutions, id, [](const Solution& each) { return each.mission.id; });
    if (solution == std::end(solutions)) player.Fail("he does not know how to win " + id);

    // Takes over just the hands of the driver passed in. Speed, haste and callbacks are set on
    // this one and vanish with it, so one win leaves no settings behind for the next.
    Driver own(player);
    own.hands = driver.hands;
    own.speed = pace == Pace::Careful ? solution->careful : solution->good;
    if (pace != Pace::Careful) own.haste = 1.33f;
    const bool hasCompany = mission.localTrafficEnabled || mission.localPedestriansEnabled;
    // At the good pace just the missions marked Always are driven by the rules; a careful run
    // keeps them unless the mission is marked Never.
    const bool isByRules = pace == Pace::Careful ? solution->rules != Rules::Never
                                                 : solution->rules == Rules::Always && pace == Pace::Good;
    // Company makes him keep the rules even when he rushes, so both flags can be true together.
    own.keepsRules = isByRules || hasCompany;
    own.rushes = !isByRules;
    own.isCalledOff = [&] { return !mission.IsStarted(); };
    // Passes the steps on, so whoever listens to the caller's driver still hears of them although
    // another one drives.
    Subscription watching = own.stepped.Add([&] { driver.stepped.Raise(); });
    try {
        Solver solver(player, own);
        (solver.*solution->drive)();
        player.WaitUntil(
            "the end of " + id, [&] { return !mission.IsStarted(); }, 5);
    } catch (const PlayerFailure&) {
        if (mission.IsStarted()) throw;
    }
    if (!mission.IsCompleted()) player.Fail(Format("he lost {0}: {1}", id, mission.failCase));
}

} // namespace Lotmark
