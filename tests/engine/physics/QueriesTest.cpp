/*
 * Casts, overlaps and penetration depths are compared with distances worked out by hand. The
 * shapes are placed without running a frame, so a query has to see a transform as it is at the
 * moment of the call. The results go into one hit or into a fixed buffer, which the test class
 * keeps for its tests.
 */
#include "engine/physics/Queries.h"
#include "engine/physics/CapsuleCollider.h"
#include "engine/physics/SphereCollider.h"
#include "tests/engine/physics/PhysicsTest.h"

namespace {

using namespace engine;

class QueriesTest : public PhysicsTest {
protected:
    RayHit hit;
    std::array<RayHit, 8> hits;
};

TEST_F(QueriesTest, ASweepThatBeginsInsideABox) {
    Handle<BoxCollider> a = Box({0, 0, 0}, {2, 2, 2}, "A");
    Handle<BoxCollider> b = Box({0, 0, 10}, {2, 2, 2}, "B");
    ASSERT_EQ(SphereCastAll({}, 0.5f, Vector3::Forward(), 20, {}, hits), 2);
    EXPECT_EQ(hits[0].collider, a);
    // A sweep that starts inside a box reports it at distance 0. B's near face is at 9, less the
    // radius of 0.5, which gives 8.5. The single cast below passes over the box it starts in and
    // finds B.
    EXPECT_EQ(hits[0].distance, 0);
    EXPECT_EQ(hits[1].collider, b);
    EXPECT_NEAR(hits[1].distance, 8.5f, 1e-3f);
    ASSERT_TRUE(SphereCast({}, 0.5f, Vector3::Forward(), 20, {}, hit));
    EXPECT_EQ(hit.collider, b);

    b->Transform().SetPosition({0, 0, 15});
    // The direction has length 3, yet the distance comes in metres: B's near face is now at 15 - 1
    // = 14. That is why 13.9 falls short below.
    ASSERT_TRUE(Raycast({}, {0, 0, 3}, 20, {}, hit));
    EXPECT_NEAR(hit.distance, 14, 1e-4f);
    EXPECT_EQ(hit.normal, Vector3::Back());
    EXPECT_FALSE(Raycast({}, Vector3::Forward(), 13.9f, {}, hit));
}

TEST_F(QueriesTest, EachShapeIsHitWhereItIs) {
    auto ball = At({0, 0, 0})->Add<SphereCollider>();
    ball->Transform().SetLocalScale({1, 3, 1}); // the largest scale counts
    auto capsule = At({10, 0, 0})->Add<CapsuleCollider>();
    // No thickness at all, and still a ray must hit it, at z = 0.
    Box({20, 0, 0}, {2, 2, 0}, "Sheet");
    auto turned = Box({30, 0, 0}, {2, 2, 2}, "Turned");
    // Turned by 45 degrees, its edge reaches out to 1.41, so the ray down at z = 1.2 hits. The box
    // unturned would end at 1.
    turned->Transform().SetRotation(Quaternion::Euler(0, 45, 0));
    struct Case {
        Vector3 from, direction;
        Vector3 point, normal;
    };
    for (const Case& c : {
             Case{{0, 9, 0}, Vector3::Down(), {0, 1.5f, 0}, Vector3::Up()},
             Case{{10, 9, 0}, Vector3::Down(), {10, 1, 0}, Vector3::Up()},
             Case{{10, 0.3f, -9}, Vector3::Forward(), {10, 0.3f, -0.5f}, Vector3::Back()},
             Case{{20.5f, 0, -9}, Vector3::Forward(), {20.5f, 0, 0}, Vector3::Back()},
             Case{{30, 9, 1.2f}, Vector3::Down(), {30, 1, 1.2f}, Vector3::Up()},
         }) {
        ASSERT_TRUE(Raycast(c.from, c.direction, 20, {}, hit)) << c.from.x;
        EXPECT_LT(Distance(hit.point, c.point), 1e-3f) << c.from.x;
        EXPECT_LT(Distance(hit.normal, c.normal), 1e-3f) << c.from.x;
    }
    EXPECT_LT(Distance(capsule->ClosestPoint({13, 0, 0}), {10.5f, 0, 0}), 1e-4f);
    // A point inside comes back unchanged; one outside, as above, goes to the surface at 10 + 0.5.
    EXPECT_EQ(capsule->ClosestPoint({10.2f, 0, 0}), Vector3(10.2f, 0, 0));
    EXPECT_NEAR(turned->Bounds().size.x, 2 * std::sqrt(2.0f), 1e-4f);
}

TEST_F(QueriesTest, FiltersAndFullBuffersKeepTheNearest) {
    // Made from the far end to the near one, so the order of creation cannot pass for the order of
    // distance.
    for (int i = 5; i > 0; --i) Box({0, 0, float(i) * 3}, {1, 1, 1}, std::to_string(i));
    std::array<RayHit, 2> two;
    // Five boxes lie on the ray, but the buffer holds two: the nearest must stay, in order.
    ASSERT_EQ(RaycastAll({}, Vector3::Forward(), 100, {}, two), 2);
    EXPECT_EQ(two[0].collider->Object().Name(), "1");
    EXPECT_EQ(two[1].collider->Object().Name(), "2");

    Handle<SceneObject> first = &two[0].collider->Object();
    two[1].collider->SetTrigger(true);
    two[1].collider->Object().SetLayer(4);
    // Box 1 is ignored and box 2 is now a trigger, which a plain filter passes over, so 3 is next.
    ASSERT_TRUE(Raycast({}, Vector3::Forward(), 100, {.ignore = first}, hit));
    EXPECT_EQ(hit.collider->Object().Name(), "3");
    EXPECT_FALSE(Raycast({}, Vector3::Forward(), 100, {.layers = LayerMask::Of(4)}, hit));
    EXPECT_TRUE(Raycast({}, Vector3::Forward(), 100, {.layers = LayerMask::Of(4), .triggers = true}, hit));
    // The setting decides for a filter that says nothing about triggers.
    physicsSettings.queriesHitTriggers = true;
    EXPECT_TRUE(Raycast({}, Vector3::Forward(), 100, {.layers = LayerMask::Of(4)}, hit));
}

TEST_F(QueriesTest, OverlapsAreExact) {
    Handle<BoxCollider> box = Box({0, 0, 0}, {2, 2, 2});
    // The size is given as half extents. The turned box's corner reaches 1.414 towards the other:
    // 2.4 - 1.414 = 0.986 lies inside its face at 1, while 2.45 - 1.414 = 1.036 does not.
    EXPECT_TRUE(OverlapBox({2.4f, 0, 0}, {1, 1, 1}, Quaternion::Euler(0, 45, 0)));
    EXPECT_FALSE(OverlapBox({2.45f, 0, 0}, {1, 1, 1}, Quaternion::Euler(0, 45, 0)));
    EXPECT_TRUE(OverlapSphere({0, 1.9f, 0}, 1));
    EXPECT_FALSE(OverlapSphere({0, 2.1f, 0}, 1));
    box->Transform().SetLocalScale({1, 0.5f, 1});
    // Half the height puts the top at 0.5, and the sphere reaches down only to 0.9.
    EXPECT_FALSE(OverlapSphere({0, 1.9f, 0}, 1));
}

TEST_F(QueriesTest, DepthIsTheShortestWayApart) {
    Handle<BoxCollider> one = Box({0, 0, 0}, {2, 2, 4}), other = Box({0, 0, 0}, {2, 2, 2});
    auto ball = At({0, 0, 0})->Add<SphereCollider>(); // of half a metre
    // The depth is the least push that parts the two. At {1.8, 0, 1} they overlap by 0.2 in x and
    // 2 in z, so 0.2 counts. Turned by 45 degrees at 2.3 it is 1 + 1.414 - 2.3 = 0.114. Shapes
    // that are apart give 0.
    for (auto [place, turn, depth] : {std::tuple{Vector3{0, 0, 2.9f}, 0, 0.1f},
                                      {{1.8f, 0, 1}, 0, 0.2f},
                                      {{2.3f, 0, 0}, 45, 0.114f},
                                      {{2.5f, 0, 0}, 45, 0},
                                      {{0, 2.1f, 0}, 0, 0},
                                      {{0, 0, 0}, 0, 2}}) {
        other->Transform().SetPose(place, Quaternion::Euler(0, float(turn), 0));
        EXPECT_NEAR(PenetrationDepth(*one, *other), depth, 0.01f) << place.x << " " << place.z;
        // Swapping the two must not change the depth.
        EXPECT_NEAR(PenetrationDepth(*other, *one), depth, 0.01f) << place.x << " " << place.z;
    }
    ball->Transform().SetPosition({1.3f, 0, 0});
    // 1 + 0.5 - 1.3 = 0.2.
    EXPECT_NEAR(PenetrationDepth(*ball, *one), 0.2f, 0.01f);
}

} // namespace
