#include "engine/base/Number.h"
#include "engine/base/Text.h"
#include "engine/navigation/NavigationAgent.h"
#include "engine/physics/Queries.h"
#include "game/world/roads/CrossroadSegment.h"
#include "game/world/roads/TrafficCrossing.h"
#include "game/world/roads/TrafficLineGroup.h"
#include "game/world/town/Places.h"
#include "tests/support/CoreTest.h"

namespace TrafficSystem {

using namespace engine;
using Lotmark::Places;

class TownTest : public Nembrio::CoreTest {
protected:
    void LoadTown(std::string_view path) {
        StartCore();
        Answer<Handle<Scene>> loading = scenes.Load(path, LoadMode::Beside, LoadPriority::High);
        RunUntil([&] { return loading.IsDone(); });
        RunFrames(2);
    }

    // Only adds the lane's position; the offsets of points and curve controls are not turned with
    // the lane.
    static Vector3 WorldOf(const TrafficLineGroup& lane, const Vector3& own) {
        return lane.Transform().Position() + own;
    }
};

TEST_F(TownTest, TheTurnsOfAPlainJunctionAreThoseThatTrafficIsTunedFor) {
    LoadTown("Scenes/SmallTown");
    struct Turn {
        const char *name, *from; // both lanes come from the arm Bottom
        Direction direction;
        // Where the next lane begins and where the curve's control point lies, both as offsets
        // from the middle of the crossing.
        Vector3 first, control;
        float length;
    };
    // The lengths follow from the points. The right turn goes from (2, -14) by (2, -2) to (14,
    // -2), with two legs of 12 m at a right angle, and such a curve is 1.623 times one leg: 19.48.
    // The left turn has legs of 16 m, which gives 25.97.
    const Turn turns[] = {
        {"right", "WestStreet.West.NorthWest.0", Direction::Right, {14, 0, -2}, {2, 0, -2}, 19.48f},
        {"left", "MiddleStreet.Cross.North.0", Direction::Left, {-14, 0, 2}, {2, 0, 2}, 25.97f}};
    for (const Turn& turn : turns) {
        SCOPED_TRACE(turn.name);
        Handle<TrafficLineGroup> lane = scenes.FindObject(turn.from)->Get<TrafficLineGroup>();
        Vector3 centre = lane->crossing->Transform().Position();
        EXPECT_LT(Distance(WorldOf(*lane, lane->points.back()->position), centre + Vector3{2, 0, -14}), 0.02);
        EXPECT_NEAR(lane->points.back()->transitionLength, 20, 0.02);
        EXPECT_EQ(lane->incomingSide, CrossroadSide::Bottom);
        // Holds only if this lane is the sole one that enters from that side.
        EXPECT_EQ(lane->crossing->bottomSideIncomming, std::vector{lane});
        auto link =
            *std::ranges::find(lane->nextGroups, turn.direction, [](auto& own) { return own->direction; });
        EXPECT_EQ(link->transitionType, TransitionType::CurveBezier2);
        EXPECT_LT(Distance(link->group->Transform().Position(), centre + turn.first), 0.02);
        EXPECT_LT(Distance(WorldOf(*lane, link->curvePoint), centre + turn.control), 0.02);
        EXPECT_NEAR(link->transitionLength, turn.length, 0.02);
    }
    Handle<TrafficLineGroup> along =
        scenes.FindObject("SouthStreet.SouthWest.South.0")->Get<TrafficLineGroup>();
    EXPECT_EQ(along->nextGroups[0]->transitionType, TransitionType::Line);
    // Straight across there is no curve: 14 m before the middle and 14 m beyond it make 28.
    EXPECT_NEAR(along->nextGroups[0]->transitionLength, 28, 0.02);
}

TEST_F(TownTest, HasEveryPlaceAndGroundUnderEveryLane) {
    LoadTown("Scenes/Town");
    for (const char* name : {"TownSquare",  "Station.garage",      "Hotel",
                             "Hospital",    "PoliceStation.exit3", "Home.dealer",
                             "School",      "SchoolYard.yard",     "Bakery.bay2",
                             "Docks.ramp4", "Depot.yard",          "RentalYard.garage",
                             "Lookout",     "Quarry.yard",         "Funfair",
                             "Market",      "CarPark.start8",      "NorthBridge",
                             "SouthBridge", "FuelStation.start8",  "Stop6.mark"})
        EXPECT_TRUE(Places::Find(name)) << name;
    EXPECT_NEAR(Places::Find("Lookout")->Transform().Position().y, 35, 0.1);

    std::vector<Handle<TrafficCrossing>> crossroads = scenes.FindAll<TrafficCrossing>();
    EXPECT_GE(crossroads.size(), 30);
    EXPECT_GE(std::ranges::count_if(crossroads, [](auto& own) { return own->crossroadSegments.size() == 4; }),
              12);

    const QueryFilter ground{LayerMask::Of({"Chanks"})};
    for (const Handle<TrafficLineGroup>& lane : scenes.FindAll<TrafficLineGroup>()) {
        for (const Ref<TrafficPointData>& point : lane->points) {
            RayHit hit;
            // The ray starts 1 m above the point and ends 1 m below it. No hit means a hole; a hit
            // at any distance but 1 means that the lane floats above the ground or lies under it,
            // with 5 cm allowed either way.
            ASSERT_TRUE(
                Raycast(WorldOf(*lane, point->position) + Vector3::Up(), Vector3::Down(), 2, ground, hit))
                << lane->GUID;
            ASSERT_NEAR(hit.distance, 1, 0.05) << lane->GUID;
        }
    }

    scenes.Unload("Town");
    RunFrames(2);
    // Places must go together with their scene, or a later search would still find one that has
    // been unloaded.
    EXPECT_FALSE(Places::Find("Home"));
}

TEST_F(TownTest, AStandInShowsOnlyWhileItsChunkIsMissing) {
    LoadTown("Scenes/SmallTown");
    Handle<SceneObject> standIn = Load("SmallTown/Scenery")->Child("StandIns/E0N0");
    Answer<Handle<Scene>> loading = scenes.Load("SmallTown/Chunks/E0N0", LoadMode::Beside);
    EXPECT_TRUE(standIn->IsActiveSelf());
    RunUntil([&] { return loading.IsDone(); });
    EXPECT_FALSE(standIn->IsActiveSelf());
    scenes.Unload(loading.Value());
    RunFrames(2);
    EXPECT_TRUE(standIn->IsActiveSelf());
}

using LongTownWalk = TownTest;

TEST_F(LongTownWalk, TheMeshLeadsFromEveryPointStraightToItsNeighbours) {
    LoadTown("Scenes/Town");
    XmlNode walks = XmlNode::Read(*ReadText(*folders.FindContent("Town/Walks.template.xml")));
    const std::vector<XmlNode>& points = walks.Root()->Child("object")->children;
    // The position is stored as three numbers with spaces between them.
    auto placeOf = [](const XmlNode& point) {
        std::vector<std::string> words = Split(*point.Attribute("position"), " ");
        return Vector3{*ParseFloat(words[0]), *ParseFloat(words[1]), *ParseFloat(words[2])};
    };
    // The neighbours refer to points by their index among these children, so the points have to
    // come first and in order.
    for (size_t id = 0; points[id].name == "object"; id++) {
        for (const XmlNode& item : points[id].Child("NavMeshPoint")->Child("cachedNeighbours")->children) {
            size_t next = *ParseInt(item.Attribute("value")->substr(3));
            // Neighbours that name each other are walked once, from the lower index: with 5 and 9,
            // only the way from 5 to 9.
            if (next < id) continue;
            Vector3 start = placeOf(points[id]), goal = placeOf(points[next]);
            Handle<SceneObject> walker = Create("Walker");
            walker->Transform().SetPosition(start);
            Handle<NavigationAgent> agent = walker->Add<NavigationAgent>();
            agent->SetSpeed(4);
            RunUntil([&] { return agent->SetDestination(goal); });
            auto hasArrived = [&] { return Distance(walker->Transform().Position(), goal) < 1; };
            // The walker has a budget of metres instead of a time limit. For 20 m it gets 39, and
            // at a speed of 4 each step of 0.1 s uses up 0.4, so it has 98 steps. A long detour
            // uses up the budget and fails.
            for (float left = Distance(start, goal) * 1.7f + 5; left > 0 && !hasArrived();
                 left -= agent->Speed() * 0.1f)
                RunFrames(1, 0.1);
            EXPECT_TRUE(hasArrived()) << start.x << " " << start.z << " to " << goal.x << " " << goal.z;
            // Removed at once, so that it is not there when the next walker sets out.
            walker->DestroyNow();
        }
    }
}

} // namespace TrafficSystem
