/*
 * Checks which pairs of colliders are told about each other, when, and with what data. Witness
 * components count the enter, stay and exit calls on both sides, and the tests compare those
 * counts after a known number of frames. A step is 0.02 s, so a second gives 50 calls for each
 * collider that stays inside. Between frames the tests switch bodies, colliders, objects and
 * layers, to see which changes are told as an exit and which are not.
 */
#include "tests/engine/physics/PhysicsTest.h"

namespace {

using namespace engine;

class PairsTest : public PhysicsTest {
protected:
    // The witness sits on the same object as the trigger, so a test reaches the collider through
    // Get on the returned handle.
    Handle<Witness> Trigger(const Vector3& position, const Vector3& size) {
        Handle<BoxCollider> box = Box(position, size, "Trigger");
        box->SetTrigger(true);
        return box->Object().Add<Witness>();
    }
};

constexpr Vector3 carSize = {1.5f, 0.5f, 4};

TEST_F(PairsTest, AParkedCarStaysInItsTrigger) {
    Ground();
    Handle<Witness> trigger = Trigger({0, 0, 0}, {10, 10, 10});
    Handle<RigidBody> car = Body({0, 0.3f, 0}, carSize, 1000);
    // A child without a body of its own counts for the car's body, which therefore brings two
    // colliders into the trigger.
    Handle<BoxCollider> roof = car->Object().CreateChild("Roof")->Add<BoxCollider>();
    roof->Transform().SetLocalPosition({0, 0.4f, 0});
    roof->SetSize({1, 0.4f, 2});
    Handle<Witness> driver = car->Object().Add<Witness>();
    RunSeconds(60);
    EXPECT_TRUE(car->IsAsleep());
    // 60 s are 3000 steps. The first gives the enter and the other 2999 a stay for each of the two
    // colliders, even while the car sleeps. The ground reaches into the trigger too, but neither
    // of them has a body, so that pair is not counted.
    EXPECT_EQ(trigger->Triggers(), (std::array{2, 2 * 2999, 0}));
    EXPECT_EQ(driver->Triggers(), trigger->Triggers());
    EXPECT_EQ(trigger->Get<Collider>()->Inside().size(), 2u);

    car->SetKinematic(true);
    // Collisions off is a pause and no exit: the 250 frames that follow add nothing. After
    // switching on again, three frames add three stays for each collider, 2999 + 3 = 3002, and no
    // second enter.
    car->SetCollisions(false);
    RunSeconds(5);
    car->SetKinematic(false);
    car->SetCollisions(true);
    RunFrames(3);
    EXPECT_EQ(trigger->Triggers(), (std::array{2, 2 * 3002, 0}));

    car->SetKinematic(true);
    car->SetCollisions(false);
    RunFrames(5);
    // Moved out while collisions are off, so the exits stay owed until the first step after they
    // return. The speed written to the kinematic car must also last until it is released.
    car->SetPosition({50, 0.3f, 0});
    car->SetVelocity({10, 0, 0});
    RunFrames(5);
    EXPECT_EQ(trigger->triggerExits, 0);
    car->SetKinematic(false);
    car->SetCollisions(true);
    EXPECT_EQ(car->Velocity(), Vector3(10, 0, 0));
    RunFrames();
    EXPECT_EQ(trigger->triggerExits, 2);
    EXPECT_NEAR(car->Velocity().x, 10, 0.2f);
}

TEST_F(PairsTest, APropGetsAndLosesItsBodyInItsOwnHooks) {
    // Without gravity the prop stays in place once it has a body, and the car flies level.
    physicsSettings.SetGravity({});
    Handle<Witness> prop = Trigger({0, 0, 0}, {4, 1, 4});
    prop->Object().Add<BoxCollider>()->SetSize({0.3f, 1, 0.3f});
    // The body is added and destroyed from inside the trigger calls themselves, so the pairs must
    // bear a change of bodies while they are being told.
    prop->onEnter = [&] { prop->Object().GetOrAdd<RigidBody>()->SetMass(5); };
    prop->onExit = [&] { prop->Get<RigidBody>()->Destroy(); };
    Handle<RigidBody> car = Body({0, 0, -20}, carSize, 1000);
    for (int visit = 1; visit <= 10; ++visit) {
        // The last crash pushed the prop away, so each visit starts by putting it back.
        prop->Transform().SetPose({0, 0, 0}, {});
        car->SetPosition({0, 0, -8});
        car->SetRotation({});
        car->SetVelocity({0, 0, 12});
        // The car's front starts at z = -6. At 12 m/s it enters the trigger at -2 after a third of
        // a second and strikes the thin solid box at -0.15 after about half a second, well within
        // the time run.
        RunSeconds(0.8);
        EXPECT_EQ(prop->contactEnters, visit);
        EXPECT_TRUE(prop->Get<RigidBody>()) << visit;
        car->SetPosition({0, 0, -20});
        RunFrames(2);
        // Gaining a body while the car is inside must not count as a new visit, so enters and
        // exits both equal the number of visits.
        EXPECT_EQ(prop->triggerEnters, visit);
        EXPECT_EQ(prop->triggerExits, visit);
        EXPECT_FALSE(prop->Get<RigidBody>()) << visit;
    }
}

TEST_F(PairsTest, ACrashIsToldWithItsSpeedBefore) {
    Handle<RigidBody> car = Body({0, 0, 0}, {1, 1, 1}, 1000);
    car->SetUsesGravity(false);
    car->SetVelocity({0, 0, 12});
    // Two on one object, since each component has to be told by itself.
    std::array witnesses{car->Object().Add<Witness>(), car->Object().Add<Witness>()};
    Handle<BoxCollider> wall = Box({0, 0, 5}, {10, 10, 1}, "Wall");
    Handle<Witness> wallWitness = wall->Object().Add<Witness>();
    auto push = [&](int frames) {
        for (int i = 0; i < frames; ++i) {
            // Once they touch, a steady push holds the car to the wall; a rebound would end the
            // contact and its stays.
            if (witnesses[0]->contactEnters) car->AddForce({0, 0, 2000});
            RunFrames();
        }
    };
    // 4 m at 12 m/s take about 17 frames, which leaves some 33 for the stays.
    push(50);
    for (const Handle<Witness>& witness : witnesses) {
        EXPECT_EQ(witness->contactEnters, 1);
        EXPECT_GT(witness->contactStays, 20);
        EXPECT_EQ(witness->contactExits, 0);
        // The speed is the one before the crash, not what is left after it, and the impulse is
        // what stops the car: 1000 kg * 12 m/s = 12000.
        EXPECT_NEAR(witness->impactSpeed, 12, 0.3f);
        EXPECT_NEAR(witness->impulse, 12000, 1000);
    }
    EXPECT_EQ(wallWitness->contactEnters, 1);
    wall->Object().Destroy();
    push(3);
    EXPECT_EQ(witnesses[0]->contactExits, 1);
    // The exit still comes after the wall is gone, but with neither an object nor a body in the
    // contact.
    EXPECT_TRUE(witnesses[0]->lostOther);
}

TEST_F(PairsTest, WhatIsSwitchedOffLeavesUntold) {
    Handle<Witness> trigger = Trigger({0, 0, 0}, {4, 4, 4});
    Handle<RigidBody> car = Body({0, 0, 0}, carSize, 1000);
    car->SetUsesGravity(false);
    Handle<Witness> driver = car->Object().Add<Witness>();
    RunFrames(2);
    car->Object().SetActive(false);
    RunFrames(2);
    // Switching off empties the list of what is inside without an exit call, so switching on again
    // counts as a second enter.
    EXPECT_EQ(trigger->triggerExits, 0);
    EXPECT_TRUE(trigger->Get<Collider>()->Inside().empty());
    car->Object().SetActive(true);
    RunFrames();
    EXPECT_EQ(trigger->triggerEnters, 2);
    EXPECT_EQ(driver->triggerEnters, 2);
    trigger->Get<Collider>()->SetEnabled(false);
    RunFrames(2);
    EXPECT_EQ(driver->triggerExits, 0);
}

TEST_F(PairsTest, ATriggerSpeaksForItsOwnObjectOnly) {
    Handle<RigidBody> car = Body({0, 0, 0}, carSize, 1000);
    car->SetUsesGravity(false);
    Handle<Witness> driver = car->Object().Add<Witness>();
    Handle<SceneObject> ear = car->Object().CreateChild("Ear");
    Handle<BoxCollider> near = ear->Add<BoxCollider>();
    near->SetSize({8, 8, 8});
    near->SetTrigger(true);
    Handle<Witness> listener = ear->Add<Witness>();
    Handle<RigidBody> other = Body({3, 0, 0}, carSize, 1000);
    other->SetKinematic(true);
    Handle<Witness> otherDriver = other->Object().Add<Witness>();
    RunFrames(2);
    // The ear reaches to x = 4 and holds the other car. Its own object is told, and so is the
    // other car, but not the car it hangs on; nor does the ear report that car's own box.
    EXPECT_EQ(driver->triggerEnters, 0);
    EXPECT_EQ(listener->triggerEnters, 1);
    EXPECT_EQ(otherDriver->triggerEnters, 1);

    // Two triggers see each other when one of them has a body.
    Handle<Witness> point = Trigger({0, 5, 0}, {4, 4, 4});
    RunFrames(2);
    EXPECT_EQ(point->triggerEnters, 1);
    EXPECT_EQ(listener->triggerEnters, 2);
}

TEST_F(PairsTest, LayersDecideWhoMeetsAtAnyTime) {
    constexpr int unnamed = 24; // such a layer meets all
    const int other = Layers::Find("Far");
    Ground();
    Handle<Witness> trigger = Trigger({0, 0, 0}, {4, 4, 4});
    Handle<RigidBody> car = Body({0, 0.3f, 0}, carSize, 1000);
    car->Object().SetLayer(unnamed);
    trigger->Object().SetLayer(other);
    RunFrames(2);
    EXPECT_EQ(trigger->triggerEnters, 1);
    // Applies to a pair that already overlaps: the trigger gets an exit although nothing moved. A
    // new layer for the car below brings it in again.
    IgnoreLayers(unnamed, other);
    RunFrames(2);
    EXPECT_EQ(trigger->triggerExits, 1);
    car->Object().SetLayer(Layers::Find("OwnCarParts"));
    RunFrames(2);
    EXPECT_EQ(trigger->triggerEnters, 2);
    // The ground was left in its first layer, taken here as 0, so the car now drops through it.
    IgnoreLayers(0, Layers::Find("OwnCarParts"));
    RunSeconds(1);
    EXPECT_LT(car->Position().y, -3);
}

TEST_F(PairsTest, TheGamesLayersMeetAsTheRoadsNeed) {
    auto meet = [](std::string_view a, std::string_view b) {
        return LayersMeet(Layers::Find(a), Layers::Find(b));
    };
    for (auto [a, b] :
         std::initializer_list<std::pair<const char*, const char*>>{{"Vehicle", "Chanks"},
                                                                    {"Vehicle", "Crossroad"},
                                                                    {"Vehicle", "OnlyPlayerCollision"},
                                                                    {"Vehicle", "TrafficCar"},
                                                                    {"TrafficCar", "Traffic"},
                                                                    {"TrafficCarGhost", "Chanks"},
                                                                    {"VehicleCollisionFree", "Default"},
                                                                    {"VehicleCollisionFree", "Waypoint"},
                                                                    {"CarTrigger", "TrafficCar"},
                                                                    {"CarTrigger", "Towable"},
                                                                    {"TowedTrigger", "Towable"}}) {
        // Asked both ways, because the answer must not depend on which layer is named first.
        EXPECT_TRUE(meet(a, b) && meet(b, a)) << a << " " << b;
    }
    for (auto [a, b] : std::initializer_list<std::pair<const char*, const char*>>{
             {"Vehicle", "Traffic"},
             {"TrafficCar", "Crossroad"},
             {"Vehicle", "DoubleLine"},
             {"Vehicle", "Showcase"},
             {"TrafficCarGhost", "Vehicle"},
             {"VehicleCollisionFree", "OtherVehicle"},
             {"VehicleCollisionFree", "TrafficCarGhost"},
             {"CarTrigger", "Default"},
             {"TowedTrigger", "Vehicle"},
             {"Interface", "Interface"}}) {
        EXPECT_FALSE(meet(a, b) || meet(b, a)) << a << " " << b;
    }
}

} // namespace
