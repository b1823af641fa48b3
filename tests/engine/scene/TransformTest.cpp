/*
 * Checks how poses pass from parent to child, what changing the parent keeps, and how a
 * MoveWatcher reports moves. The fixture makes one parent with one child, and the tests move them
 * and compare world and local values.
 */
#include "tests/support/EngineTest.h"

namespace {

using namespace engine;

// Compares by distance, as turning by angles leaves small rounding errors that an exact comparison
// would not forgive.
#define EXPECT_NEAR_VECTOR(a, b) EXPECT_LT(((a) - (b)).Length(), 1e-4f)

class TransformTest : public EngineTest {
protected:
    Transform& parent = Create("Parent")->Transform();
    // Must stay below parent: members are initialised in the order of their declaration, and this
    // one uses it.
    Transform& child = parent.Object().CreateChild("Child")->Transform();
};

TEST_F(TransformTest, PosesFollowTheParent) {
    parent.SetPose({10, 0, 0}, Quaternion::Euler(0, 90, 0));
    parent.SetLocalScale({2, 2, 2});
    child.SetLocalPosition({0, 0, 1});
    // The local (0, 0, 1) is doubled to (0, 0, 2), turned by 90 degrees to (2, 0, 0) and moved by
    // 10 to (12, 0, 0).
    EXPECT_NEAR_VECTOR(child.Position(), Vector3(12, 0, 0));
    EXPECT_NEAR_VECTOR(child.Forward(), Vector3::Right());
    EXPECT_NEAR_VECTOR(child.ToLocal(child.ToWorld({1, 2, 3})), Vector3(1, 2, 3));
    child.SetPosition({0, 5, 0});
    EXPECT_NEAR_VECTOR(child.Position(), Vector3(0, 5, 0));
    child.LookAt({0, 5, 9});
    EXPECT_NEAR_VECTOR(child.Forward(), Vector3::Forward());
    child.TurnAround({0, 5, 1}, Vector3::Up(), 180);
    // The child is 1 before the centre at z = 1, so half a turn brings it 1 behind it, to z = 2.
    EXPECT_NEAR_VECTOR(child.Position(), Vector3(0, 5, 2));
}

TEST_F(TransformTest, ANewParentKeepsThePoseOfOneKind) {
    parent.SetPose({10, 0, 0}, Quaternion::Euler(0, 90, 0));
    parent.SetLocalScale({2, 2, 2});
    Handle<SceneObject> object = Create("Object");
    object->Transform().SetPose({1, 2, 3}, Quaternion::Euler(0, 30, 0));
    object->SetParent(&parent.Object());
    EXPECT_NEAR_VECTOR(object->Transform().Position(), Vector3(1, 2, 3));
    EXPECT_NEAR_VECTOR(object->Transform().Angles(), Vector3(0, 30, 0));
    // Under a parent scaled by 2 this holds only if the local scale became one half.
    EXPECT_NEAR_VECTOR(object->Transform().Scale(), Vector3::One());
    Vector3 local = object->Transform().LocalPosition();
    // With false the local values are kept instead, so the former local position is now the one in
    // the world.
    object->SetParent(nullptr, false);
    EXPECT_EQ(object->Transform().Position(), local);
    EXPECT_EQ(scenes.Active()->Roots().back()->Name(), "Object");
}

TEST_F(TransformTest, WatchersHearOfEachMoveOnce) {
    MoveWatcher watcher;
    watcher.Watch(child);
    std::vector<Transform*> moved;
    auto visit = [&] {
        moved.clear();
        watcher.VisitMoved([&](Transform& transform) { moved.push_back(&transform); });
        return moved.size();
    };
    // A transform that has just been watched counts as moved once; visiting it clears that.
    EXPECT_EQ(visit(), 1u);
    EXPECT_EQ(visit(), 0u);
    std::uint32_t version = child.Version();
    parent.SetPosition({1, 0, 0});
    parent.SetPosition({2, 0, 0});
    child.SetPosition({3, 0, 0});
    // Two moves of the parent and one of the child since the last visit still make one report.
    EXPECT_EQ(visit(), 1u);
    EXPECT_GT(child.Version(), version);
    watcher.Unwatch(child);
    parent.SetPosition({5, 0, 0});
    EXPECT_EQ(visit(), 0u);
}

} // namespace
