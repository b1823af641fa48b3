#include "engine/navigation/NavigationAgent.h"
#include "engine/navigation/NavigationMesh.h"
#include "engine/navigation/NavigationObstacle.h"
#include "tests/support/EngineTest.h"

namespace {

using namespace engine;

// A pavement 3 m wide: 15 m ahead, then 14 m to the right; and a piece of its own beyond the road.
class NavigationTest : public EngineTest {
protected:
    NavigationTest() {
        Add({0, 0}, {3, 18});
        Add({3, 15}, {17, 18});
        Add({30, 0}, {33, 18});
        ground = NavigationMesh::Bake(corners, indices);
        ground->Use();
    }
    void Add(Vector2 low, Vector2 high) {
        auto first = std::uint32_t(corners.size());
        for (Vector3 corner :
             {Vector3{low.x, 0, low.y}, {low.x, 0, high.y}, {high.x, 0, high.y}, {high.x, 0, low.y}}) {
            corners.push_back(corner);
        }
        for (std::uint32_t i : {0, 1, 2, 0, 2, 3}) indices.push_back(first + i);
    }
    static bool IsOnPavement(const Vector3& p) {
        return p.z > 0 && p.x > 0 && (p.x < 3 ? p.z < 18 : p.x < 17 && p.z > 15 && p.z < 18);
    }
    Handle<NavigationAgent> Walker(const Vector3& position) {
        Handle<SceneObject> object = Create("Walker");
        object->Transform().SetPosition(position);
        return object->Add<NavigationAgent>();
    }
    // Seconds until it is there.
    float Walk(const Handle<NavigationAgent>& walker, const Vector3& end) {
        float seconds = 0;
        for (; seconds < 60 && Distance(walker->Transform().Position(), end) > 0.05f; seconds += 0.02f) {
            RunFrames();
            Vector3 position = walker->Transform().Position();
            EXPECT_TRUE(IsOnPavement(position)) << position.x << " " << position.z;
            if (!IsOnPavement(position)) break;
            if (onStep) onStep(position);
        }
        return seconds;
    }
    std::vector<Vector3> corners;
    std::vector<std::uint32_t> indices;
    Ref<NavigationMesh> ground;
    std::function<void(const Vector3&)> onStep;
};

TEST_F(NavigationTest, AWalkerGoesRoundTheCorner) {
    Handle<NavigationAgent> walker = Walker({1.5f, 0, 1});
    Vector3 end{16.3f, 0, 16.5f}; // 28 m by the shortest way
    for (Vector3 refused : {Vector3{10, 0, 5}, {31, 0, 5}, {16, 5, 16}})
        EXPECT_FALSE(walker->SetDestination(refused));
    walker->SetStopped(true);
    ASSERT_TRUE(walker->SetDestination(end));
    RunFrames(20);
    EXPECT_EQ(walker->Velocity(), Vector3());
    walker->SetStopped(false);
    float seconds = Walk(walker, end);
    EXPECT_GT(seconds, 20);
    EXPECT_LT(seconds, 23);
    EXPECT_NEAR(walker->Transform().Forward().x, 1, 0.1f);
}

TEST_F(NavigationTest, OutOfSightHeArrivesAtTheSameTimeInLongStrides) {
    const Vector3 end{16.3f, 0, 16.5f};
    std::array<float, 2> seconds;
    for (bool isUnseen : {false, true}) {
        Handle<NavigationAgent> walker = Walker({1.5f, 0, 1});
        walker->SetUnseen(isUnseen);
        ASSERT_TRUE(walker->SetDestination(end));
        int strides = 0;
        Vector3 last;
        onStep = [&](const Vector3& position) { strides += std::exchange(last, position) != position; };
        seconds[isUnseen] = Walk(walker, end);
        EXPECT_NEAR(float(strides) * (isUnseen ? 4 : 1), seconds[isUnseen] / 0.02f, 20);
        walker->Object().DestroyNow();
    }
    EXPECT_NEAR(seconds[0], seconds[1], 0.5);
}

TEST_F(NavigationTest, OutOfSightHeIsPushedAsFar) {
    Handle<NavigationAgent> walker = Walker({1.5f, 0, 1});
    walker->SetStopped(true);
    walker->SetUnseen(true);
    RunFrames(8, 0.02);
    for (int frame = 0; frame < 20; ++frame, RunFrames(1, 0.02)) walker->Push({0, 0, 0.05f});
    EXPECT_NEAR(walker->Transform().Position().z, 2, 0.01f);
}

TEST_F(NavigationTest, AParkedCarIsPassedWithoutTouching) {
    Handle<SceneObject> car = Create("Car");
    car->Add<NavigationObstacle>()->size = {3, 1.5f, 1.6f};
    for (float side : {0.0f, 3.0f}) { // covers this half of the way
        for (float lane : {0.6f, 1.5f, 2.4f}) {
            Handle<NavigationAgent> walker = Walker({lane, 0, 1.5f});
            car->Transform().SetPosition({side, 0, 8});
            ASSERT_TRUE(walker->SetDestination({lane, 0, 16}));
            onStep = [&](const Vector3& position) {
                Vector3 nearest = Box{{side, 0, 8}, {3, 1.5f, 1.6f}}.ClosestPoint(position);
                EXPECT_GT(Distance(nearest, position), 0.29f) << position.x << " " << position.z;
            };
            EXPECT_LT(Walk(walker, {lane, 0, 16}), 20) << side << " " << lane;
            walker->Object().DestroyNow();
        }
    }
}

TEST_F(NavigationTest, WhereACarBlocksTheWholeWayTheyPassBeforeItWhileItStands) {
    Handle<SceneObject> car = Create("Car");
    car->Add<NavigationObstacle>()->size = {1.8f, 1.5f, 4.4f};
    Transform& place = car->Transform();
    place.SetPose({1.5f, 0, 8}, Quaternion::Euler(0, 90, 0));
    const std::array walkers{Walker({1.5f, 0, 3}), Walker({1.5f, 0, 13})};
    auto along = [&](int walker) { return walkers[walker]->Transform().Position().z; };
    ASSERT_TRUE(walkers[0]->SetDestination({1.5f, 0, 13}) && walkers[1]->SetDestination({1.5f, 0, 3}));
    auto roll = [&] { place.SetPosition(place.Position() + Vector3{0.15f, 0, 0}); };
    for (int second = 0; second < 8; ++second) {
        roll();
        RunSeconds(1);
        EXPECT_TRUE(along(0) < 7 && along(1) > 9);
    }
    for (int i = 0; i < 200 && !walkers[0]->IsGoingRound(); ++i) RunFrames();
    roll(); // he has hardly set out
    RunSeconds(1.5f);
    EXPECT_TRUE(along(0) < 7 && !walkers[0]->IsGoingRound());

    float nearest = 9;
    for (int frame = 0; frame < 15 * 50; ++frame) {
        RunFrames();
        for (const Handle<NavigationAgent>& walker : walkers) {
            const Vector3 person = place.ToLocal(walker->Transform().Position());
            nearest = std::min(nearest, Distance(Box{{}, {1.8f, 1.5f, 4.4f}}.ClosestPoint(person), person));
        }
    }
    EXPECT_TRUE(along(0) > 12.9f && along(1) < 3.1f) << along(0) << " " << along(1);
    EXPECT_GT(nearest, 0.29f);
}

TEST_F(NavigationTest, PeopleOutliveTheirLevelAndGoOnFromWhereTheyArePut) {
    Handle<NavigationAgent> walker = Walker({1.5f, 0, 1.5f});
    walker->Object().KeepForGood();
    Vector3 end{16, 0, 16.5f};
    ASSERT_TRUE(walker->SetDestination(end));
    RunSeconds(3);
    Handle<Scene> old = scenes.Active();
    scenes.SetActive(scenes.Create("Next"));
    scenes.Unload(old);
    RunSeconds(1);
    NavigationMesh::FromBytes(ground->ToBytes())->Use();
    walker->Transform().SetPosition({1.5f, 0, 12});
    RunFrames();
    EXPECT_LT(Distance(walker->Transform().Position(), {1.5f, 0, 12}), 0.1f);
    EXPECT_LT(Walk(walker, end), 16);
}

TEST_F(NavigationTest, AWayBeginsWhereTheWalkerWasJustPut) {
    Handle<NavigationAgent> walker = Walker({1.5f, 0, 1.5f});
    walker->Transform().SetPosition({31.5f, 0, 2});
    EXPECT_FALSE(walker->SetDestination({1.5f, 0, 10}));
    EXPECT_TRUE(walker->SetDestination({31.5f, 0, 10}));
}

TEST_F(NavigationTest, WhoStandsOffTheMeshWaitsForOne) {
    Handle<NavigationAgent> walker = Walker({-40, 0, 5});
    EXPECT_FALSE(walker->SetDestination({-40, 0, 15}));
    RunFrames(3);
    Add({-42, 0}, {-38, 18});
    NavigationMesh::Bake(corners, indices)->Use();
    EXPECT_TRUE(walker->SetDestination({-40, 0, 15}));
    RunSeconds(2);
    EXPECT_GT(walker->Transform().Position().z, 7);
    walker->SetEnabled(false);
    EXPECT_EQ(walker->Velocity(), Vector3());
    EXPECT_FALSE(walker->SetDestination({-40, 0, 10}));
}

} // namespace
