/*
 * Puts the player's car among people and checks how both behave: where people appear, whom they
 * avoid, when they cross and what a hit does. Many tests empty the street, place one person
 * exactly, push the car for some seconds and check frame by frame. Two kinds of people are
 * covered: the agents on the navigation mesh, kept by LocalNavMeshManager in a pool and a list of
 * active ones, and the lane walkers of PedestrianManager. An agent is taken from the pool, spawned
 * at a mesh point and only then moved, and the limit of active agents is set to 0 beforehand.
 */
#include "engine/animation/Animator.h"
#include "engine/navigation/NavigationAgent.h"
#include "engine/scene/Times.h"
#include "game/garage/rental/RentCarTimer.h"
#include "game/garage/scene/GarageModule.h"
#include "game/missions/scoring/DrivingRules.h"
#include "game/rewind/ui/UITimeRewindHud.h"
#include "game/vehicles/cameras/PlayersView.h"
#include "game/vehicles/entities/PoweredVehicle.h"
#include "game/world/pedestrians/LocalNavMeshManager.h"
#include "game/world/pedestrians/NavMeshCrossing.h"
#include "game/world/pedestrians/NavMeshPointsContainer.h"
#include "game/world/pedestrians/agents/RagdollNavMeshAgent.h"
#include "game/world/pedestrians/agents/StepAside.h"
#include "game/world/pedestrians/lanes/PedestrianBehaviour.h"
#include "game/world/pedestrians/lanes/PedestrianManager.h"
#include "tests/app/life/LifeTest.h"
#include "tests/app/life/PeopleWatch.h"

#include <iostream>
#include <set>
#include <unordered_set>

namespace Lotmark {
namespace {

using namespace engine;

class PeopleTest : public LifeTest {
protected:
    static LocalNavMeshManager& People() { return *GameplayState::Instance()->LocalNavMeshManager; }
    static Handle<NavMeshPoint> PointNear(const Vector3& place) {
        // The container must have at least one point, as the minimum of an empty range is
        // undefined.
        return std::ranges::min(NavMeshPointsContainer::Instance()->points, {},
                                [&](auto& point) { return Distance(point->Position(), place); });
    }
    // He stands on the road, with the car's nose a metre from him, or farther off.
    Handle<INavMeshAgent> PutInTheWay(float metres = 3.2f) {
        // The limit goes to 0 so that the manager does not add people of its own. If the pool is
        // empty, one of the active people is sent home to it first, so there is somebody to take.
        People().maxActiveAgents = 0;
        if (People().Pool.Count() == 0) People().activeAgents.front()->Despawn();
        Handle<INavMeshAgent> person = People().Pool.Take();
        // Spawning wants a mesh point, and which one does not matter because he is moved at once.
        // His new place may lie off the mesh, so a test that needs him to walk there has to choose
        // the spot with care.
        person->Spawn(PointNear({}));
        person->SceneObject().Transform().SetPosition(Car()->Transform().ToWorld({0, 0, metres}));
        return person;
    }

    // Compares the ground plan in the car's own axes, so a turned car is judged correctly and
    // height plays no part.
    static bool IsInCar(const Vector3& place) {
        const Box& bounds = Car()->mainPoweredVehicle->vehicleBounds;
        const Vector3 inCar = Car()->Transform().ToLocal(place) - bounds.centre;
        return std::abs(inCar.x) < bounds.Extents().x && std::abs(inCar.z) < bounds.Extents().z;
    }

    // A street without traffic and people, whose middle it is.
    template <class Crossing = CrossingWithoutLights>
    const Transform& GoToZebra(std::string_view spot = "Funfair.mark") {
        DriveOffInto(spot);
        Road().Deactivate();
        // Set before the street is emptied, or the manager could fill the places of those just
        // sent home.
        People().maxActiveAgents = 0;
        while (!People().activeAgents.empty()) People().activeAgents.back()->Despawn();
        const Vector3 here = Car()->Transform().Position();
        // The nearest crossing of the wanted kind; the level must have one. The reference points
        // into the loaded scene, so it must not be used after another level is played.
        return std::ranges::min(scenes.FindAll<Crossing>(), {},
                                [&](auto& each) { return Distance(each->Transform().Position(), here); })
            ->Transform();
    }

    void Watch(double seconds) {
        // A new watch for each call, because it lists zebras and people when it is made and so
        // must come after the level is loaded. What it counted is added to the total of the test.
        PeopleWatch people;
        for (double end = GameTime() + seconds; GameTime() < end; player.Step()) people.Look();
        crossed += people.crossed;
    }

    int crossed = 0;
};

TEST_F(PeopleTest, TheyFillTheCentreAndOnlyLevelsThatAskForThem) {
    DriveOffInto("TownSquare.mark");
    Watch(30);
    EXPECT_GE(std::ranges::count_if(People().activeAgents,
                                    [](auto& person) { return CarDistanceTo(person->Position()) < 80; }),
              8);

    AddLevel("first", "TownSquare");
    Play("first");
    player.Wait(2);
    // A level that did not ask for people must have none, and its triggers must not remember those
    // of the level before.
    EXPECT_TRUE(People().activeAgents.empty());
    for (const auto& trigger : scenes.FindAll<AgentTrigger>())
        EXPECT_TRUE(trigger->pedestriansInTrigger.empty());
    // The new limit is set before the level is played again, and the street must then fill to
    // exactly five.
    AllowLife(5);
    Play("level00");
    player.Wait(12);
    EXPECT_EQ(People().activeAgents.size(), 5u);
}

TEST_F(PeopleTest, NobodyAppearsBeforeHisEyes) {
    DriveOffInto("TownSquare.mark");
    Road().Deactivate();
    GoTo("Cross", {2, 0, -120});
    player.Wait(10);
    std::set<int> known;
    int appeared = 0;
    // Frame 0 only fills the set. After that, somebody counts as new when the frame before did not
    // have him, so a person who went home and comes back under the same ID is judged again.
    for (int frame = 0; frame < 700; ++frame, Push(40), player.Step()) {
        std::set<int> present;
        for (const auto& person : People().activeAgents) {
            present.insert(person->ID());
            if (frame == 0 || known.contains(person->ID())) continue;
            ++appeared;
            // Appearing close by but out of view is allowed, and so is appearing in view from 80
            // metres on; only both together fail.
            EXPECT_FALSE(CarDistanceTo(person->Position()) < 80 && PlayersView::Shows(person->Position()))
                << CarDistanceTo(person->Position()) << " m away";
        }
        known = std::move(present);
    }
    // Without newcomers the check above would pass without having tested anything.
    EXPECT_GT(appeared, 5);
}

TEST_F(PeopleTest, TrafficStopsForSomebodyOnTheRoad) {
    DriveOffInto("TownSquare.mark");
    Road().Deactivate();
    Lane lane = LaneToLights(50);
    // With the light held at green, it cannot be the reason why the car stops.
    HoldLight(lane, TrafficSystem::LightState::Green);
    StandAt(*lane->points[3], {8, 0, 0});
    Handle<INavMeshAgent> person = PutInTheWay();
    // His navigation is switched off so that he stays where he is put.
    person->SceneObject().Get<NavigationAgent>()->SetEnabled(false);
    const Vector3 place = lane->points[6]->Position();
    person->SceneObject().Transform().SetPosition(place);
    TrafficCar car = Put({lane}, 0);
    player.Wait(14);
    EXPECT_LT(car->CurrentVelocity(), 0.2f);
    // Measured along the car's heading from its origin: he must still be more than 2.5 metres
    // ahead. The value would be negative had the car driven past him.
    EXPECT_GT(Dot(place - car->Position(), car->Transform().Forward()), 2.5f);
}

TEST_F(PeopleTest, NobodyStepsInFrontOfACarThatCannotStop) {
    DriveOffInto("TownSquare.mark");
    Road().Deactivate();
    Handle<INavMeshAgent> person = PutInTheWay();
    person->SceneObject().Transform().SetPosition(Car()->Transform().ToWorld({4, 0, 45}));
    // His wait ends after half a second, while the car is still coming. At 50 km/h it covers about
    // 21 metres in 1.5 seconds, which leaves some 24 of the 45 between them.
    person->Wait(0.5f);
    Roll(50, 1.5);
    EXPECT_TRUE(person->IsStopped());
    // Once the car is held still he has to set off, which shows that it was the car that kept him.
    Roll(0, 1.5);
    EXPECT_FALSE(person->IsStopped());
}

TEST_F(PeopleTest, TheyGoRoundACarThatStandsOnTheirZebra) {
    const Transform& street = GoToZebra();
    Car()->PlaceAt(street.ToWorld({2, 0.1f, 0}), street.Rotation());
    player.Wait(1);
    std::unordered_map<Handle<INavMeshAgent>, float> waiting; // and the side from which they come
    for (float side : {-1.0f, 1.0f, -1.0f, 1.0f}) {
        Handle<INavMeshAgent> person = People().Pool.Take();
        person->Spawn(PointNear(street.Position()));
        // The first two walk at -0.6 metres and the last two at 0.6, one from each side, so they
        // also meet each other on the way round.
        person->SceneObject().Transform().SetPosition(
            street.ToWorld({side * 6, 0, waiting.size() < 2 ? -0.6f : 0.6f}));
        person->SetNewTarget(0, PointNear(street.ToWorld({-side * 6, 0, 0})));
        waiting[person] = side;
    }
    player.WaitUntil(
        "all on the other side",
        [&] {
            // Multiplying by the starting side makes one test do for both directions. Who starts
            // at -6 has the value 6, and at x = 5 he has -5 and is done.
            std::erase_if(waiting, [&](const auto& each) {
                return street.ToLocal(each.first->Position()).x * each.second < -4;
            });
            return waiting.empty();
        },
        30);
}

TEST_F(PeopleTest, WhoGoesRoundACarThatSetsOffIsNeverInItNorCarriedAlong) {
    const Transform& street = GoToZebra();
    struct Meeting {
        float from;   // which side he comes
        float beside; // its middle he is when it sets off, in metres
        float kmh;
        double seconds;
    };
    // The car stands at x = 2, so who comes from side 1 has 4 metres to its middle line and who
    // comes from -1 has 8. The short pushes of 0.9 seconds move it about 2 metres at 8 km/h and
    // stop it again while he is still near.
    for (const auto& [from, beside, kmh, seconds] :
         {Meeting{1, 0.5f, 8, 4}, {-1, 0.5f, 8, 0.9}, {-1, 1.4f, 8, 0.9}, {-1, 0.5f, 5, 10}}) {
        SCOPED_TRACE(Format("{0} m, {1} km/h, {2} s", from * beside, kmh, seconds));
        Car()->PlaceAt(street.ToWorld({2, 0.1f, 0}), street.Rotation());
        player.Wait(1);
        Handle<INavMeshAgent> person = People().Pool.Take();
        person->Spawn(PointNear(street.Position()));
        person->SceneObject().Transform().SetPosition(street.ToWorld({from * 6, 0, 0.6f}));
        person->SetNewTarget(0, PointNear(street.ToWorld({from * -6, 0, 0})));
        person->SetSpeed(1.4f);
        player.WaitUntil(
            "him before its nose",
            [&] { return Car()->Transform().ToLocal(person->Position()).x * from < beside; }, 30);
        // Watching goes on for 12 seconds in each case; once the push is over, the car is held at
        // 0 for the rest.
        const double start = GameTime();
        while (GameTime() < start + 12) {
            Push(GameTime() < start + seconds ? kmh : 0);
            player.Step();
            ASSERT_FALSE(IsInCar(person->Position()));
            // He starts 0.6 metres from the middle of the zebra. Somebody carried along by the car
            // would leave these 7 metres to either side.
            ASSERT_LT(std::abs(street.ToLocal(person->Position()).z), 7);
        }
        person->Despawn();
    }
}

// Those who wait for the player, and one who has stopped on a zebra.
TEST_F(PeopleTest, TheyMakeRoomForACarAtWalkingPace) {
    const Transform& street = GoToZebra();
    // The car stands 6 metres before the zebra, so the queue begins 6 metres behind it. The walker
    // at x = 2.3 is almost on the car's middle line and cannot be missed.
    Car()->PlaceAt(street.ToWorld({2, 0.1f, -6}), street.Rotation());
    std::unordered_map<Handle<SceneObject>, Vector3> queue; // and their places
    for (float metres : {12.0f, 13.0f, 14.0f}) {
        const Handle<SceneObject> person = PutAhead("Missions/Bystander", metres);
        queue[person] = person->Transform().Position();
    }
    Handle<INavMeshAgent> walker = People().Pool.Take();
    walker->Spawn(PointNear(street.Position()));
    walker->SceneObject().Transform().SetPosition(street.ToWorld({2.3f, 0, 0}));
    walker->SetSpeed(1.4f);
    walker->SetNewTarget(3, PointNear(street.ToWorld({-6, 0, 0})));

    std::unordered_set<Handle<StepAside>> touched;
    bool isOver = false;
    // At 8 km/h 13 seconds make about 29 metres, enough to pass the last of the queue at 14.
    for (double end = GameTime() + 13; GameTime() < end; player.Step()) {
        Push(8);
        for (const auto& person : scenes.FindAll<StepAside>()) {
            ASSERT_FALSE(IsInCar(person->Transform().Position()));
            // A set, since one person is touched for many frames. The expected four are the three
            // who wait and the walker.
            if (person->IsTouched()) touched.insert(person);
        }
        isOver = isOver || street.ToLocal(walker->Position()).x < -4;
    }
    EXPECT_EQ(touched.size(), 4u);
    EXPECT_TRUE(isOver);
    // Stepping aside is only for the moment: those who wait must be back in their places to within
    // a centimetre.
    for (const auto& [person, place] : queue)
        EXPECT_LT(Distance(person->Transform().Position(), place), 0.01f);
}

TEST_F(PeopleTest, WhoWasTouchedWhileHeWaitedForGreenStillCrosses) {
    const Transform& street = GoToZebra<CrossingWithLights>("TownSquare.mark");
    const auto& zebra = *street.Object().Get<CrossingWithLights>();
    // Moves the clock of the lights on by 2 seconds a frame until this one is no longer green.
    // Each lambda carries its own copy of the time, so the clock then stands still at the last
    // value and the light with it.
    for (double seconds = 0; zebra.IsGreenLight(); seconds += 2, player.Step())
        TrafficSystem::TrafficCrossing::roomClock = [seconds] { return seconds; };
    const float kerb = street.Object().Get<BoxCollider>()->Size().x / 2 - 0.5f;
    Handle<INavMeshAgent> person = People().Pool.Take();
    person->Spawn(PointNear(street.ToWorld({kerb + 2, 0, 0})));
    person->SceneObject().Transform().SetPosition(street.ToWorld({kerb + 1.5f, 0.1f, 0}));
    person->SetNewTarget(0, PointNear(street.ToWorld({-kerb - 3, 0, 0})));
    player.Wait(5);
    // The rest means something only if he is already waiting, held by the zebra and standing.
    ASSERT_TRUE(zebra.Holds(*person) && person->IsStopped());

    auto side = [&] { return street.ToLocal(person->Position()).x; };
    // The car comes from the other side of the zebra, turned to face him and 0.4 metres off his
    // line, so that it brushes him.
    Car()->PlaceAt(street.ToWorld({side() - 0.4f, 0.3f, 6}),
                   street.Rotation() * Quaternion::Euler(0, 180, 0));
    bool wasMovedOff = false;
    for (double end = GameTime() + 20; GameTime() < end; player.Step()) {
        // Pushed for the first 5 of the 20 seconds; the others give him time to come back and to
        // go wrong at red.
        if (GameTime() < end - 15) Push(8);
        wasMovedOff = wasMovedOff || !zebra.Holds(*person);
        ASSERT_GT(side(), kerb) << "at red";
    }
    EXPECT_TRUE(wasMovedOff);
    // The lights must run again before the wait, as under the halted clock he would get no green.
    TrafficSystem::TrafficCrossing::roomClock = nullptr;
    player.WaitUntil(
        "him on the other side", [&] { return side() < -kerb; }, 60);
}

TEST_F(PeopleTest, ATouchIsNothingAndAHitCountsOnce) {
    DriveOffInto("SchoolYard.yard");
    int hits = 0;
    Subscription counting = RagdollNavMeshAgent::OnPlayerHit.Add([&] { ++hits; });
    // The nose is about 2.2 metres before the car's origin. One second at 8 km/h brings it 2.2
    // metres on, against the first person; then 1.5 seconds at 20 km/h add 8.3, which takes it
    // past the second at 9 metres.
    Handle<INavMeshAgent> person = PutInTheWay(), next = PutInTheWay(9);
    Roll(8, 1);
    EXPECT_TRUE(hits == 0 && person->IsAgentActive());
    Roll(20, 1.5);
    // Who was merely touched stays on his feet even when the car speeds up; only the next one is
    // knocked down.
    EXPECT_TRUE(hits == 1 && person->IsAgentActive() && !next->IsAgentActive());
    EXPECT_EQ(PedestrianHitPoints::Instance().NegativePoints(), 850);

    Ref<LotmarkMission> mission = AddLevel("first", "SchoolYard.yard");
    Play("first");
    GameplayState::Instance()->OnGameStarted();
    PutInTheWay();
    Roll(20, 1);
    // In a mission the hit goes to the mission's own count, while hits must still be 1 from the
    // open world.
    EXPECT_EQ(mission->pedestriansHit, 1);
    EXPECT_TRUE(hits == 1 && UITimeRewindHud::failMissionAfterExit);
}

TEST_F(PeopleTest, ATrailerDoesNotCountAHitTwice) {
    DriveOffInto("SchoolYard.yard");
    Gameplay::RentCarTimer::Instance().Prolong(3600);
    Garage::GarageModule::Config()->SetLastSelectedVehicle("truck");
    Loader().ReloadVehicle();
    WaitForLevel();
    GoTo("Docks.yard");
    int hits = 0;
    Subscription counting = RagdollNavMeshAgent::OnPlayerHit.Add([&] { ++hits; });
    PutInTheWay()->SceneObject().Transform().SetPosition(Car()->Transform().ToWorld({0, 0, 6}));
    // About 22 metres, so that what the truck pulls also comes over the place where he was hit.
    Roll(20, 4);
    EXPECT_EQ(hits, 1);
}

TEST_F(PeopleTest, WhoWalksIntoTheSideOfAPassingTruckWasNotRunDown) {
    DriveOffInto("SchoolYard.yard");
    Take("truck");
    int hits = 0, touches = 0;
    Subscription counting = RagdollNavMeshAgent::OnPlayerHit.Add([&] { ++hits; });
    for (float kmh : {12.0f, 22.0f}) {
        for (float behindNose : {1.0f, 1.3f, 4.0f, 8.0f, 11.0f}) { // the second gets behind the cab
            GoTo("Docks.yard");
            // The truck is at speed before the person is there, so he meets one that is already
            // passing.
            Roll(kmh, 0.5);
            const Handle<INavMeshAgent> person = PutInTheWay();
            const engine::Transform& truck = Car()->Transform();
            const float nose = Car()->mainPoweredVehicle->vehicleBounds.Max().z;
            // He waits 2 metres to the right of the truck's middle and a metre ahead of its nose.
            // When the nose is behindNose metres past him he walks left into its side at 1.4
            // metres per second. His place is written in each frame, so his own errands do not
            // matter.
            Vector3 place = truck.ToWorld({2, 0, nose + 1});
            bool isTouched = false;
            for (double end = GameTime() + 5; GameTime() < end && !isTouched; player.Step()) {
                Push(kmh);
                if (truck.ToLocal(place).z < nose - behindNose)
                    place = place - truck.Right() * (1.4f * float(Player::frameTime));
                person->SceneObject().Transform().SetPosition(place);
                isTouched = person->SceneObject().Get<StepAside>()->IsTouched();
            }
            touches += isTouched;
            person->Despawn();
        }
    }
    EXPECT_EQ(hits, 0);
    // One touch for each of the two speeds and five places, and none of them may count as a hit.
    EXPECT_EQ(touches, 10);
}

TEST_F(PeopleTest, OrdinaryPeopleGoFromPointToPoint) {
    // Replaced before the drive, so that the level is loaded with this walker.
    AddContent("People/Walker.template.xml", R"(<template><use template="People/Ordinary"/></template>)");
    DriveOffInto("TownSquare.mark");
    player.Wait(8);
    std::unordered_map<int, std::set<int>> targets;
    for (double end = GameTime() + 60; GameTime() < end; player.Step()) {
        for (const auto& person : People().activeAgents) {
            targets[person->ID()].insert(person->TargetID());
            Handle<Animator> animator = person->SceneObject().GetBelow<Animator>();
            // The animation must agree with the agent in each frame, or he would glide or walk on
            // the spot.
            ASSERT_EQ(animator->GetBool(ParameterId::Of("Move")), !person->IsStopped());
        }
    }
    // More than two different targets means that he reached out for a new one at least twice.
    EXPECT_GT(std::ranges::count_if(targets, [](auto& each) { return each.second.size() > 2; }), 10);
}

TEST_F(PeopleTest, ALevelPlaysOnWithoutWhatPeopleNeed) {
    AddContent("People/Walker.template.xml", R"(<template><object name="Nobody"/></template>)");
    Expect("is no template of a person");
    DriveOff();
    player.Wait(30);
    EXPECT_TRUE(People().activeAgents.empty());
}

TEST_F(PeopleTest, WithoutAMeshNobodyWalksAndTheLogSaysSoOnce) {
    // The scene is found beside the running program, so the test does not depend on the working
    // directory. Only its navigation ground is taken out; the rest of the town stays.
    Path built =
        std::filesystem::read_symlink("/proc/self/exe").parent_path() / "content/Scenes/Town.scene.xml";
    AddContent("Scenes/Town.scene.xml", Replace(*ReadText(built), "<NavigationGround/>", ""));
    Expect("Invalid target");
    DriveOff();
    player.Wait(60);
}

TEST_F(PeopleTest, WhoWasPutOffTheMeshLeavesWithoutAnError) {
    DriveOffInto("SchoolYard.yard");
    Handle<INavMeshAgent> person = PutInTheWay();
    // In the yard he stands off the mesh, where no way can be found. Asking for one must send him
    // home instead of raising an error.
    person->SetNewTarget(0, PointNear(person->Position()));
    EXPECT_FALSE(person->IsAgentActive());
}

TEST_F(PeopleTest, WhoIsUsedAgainForgetsHisOldErrands) {
    DriveOffInto("TownSquare.mark");
    Handle<INavMeshAgent> person = PutInTheWay();
    Handle<NavMeshPoint> point = PointNear(Car()->Transform().Position());
    person->Spawn(point);
    person->SetNewTarget(1, nullptr);
    person->Wait(1);
    int pooled = People().Pool.Count();
    person->Despawn();
    // Called twice on purpose: if he came into the pool twice, two later takers would get the same
    // person.
    person->Despawn();
    EXPECT_EQ(People().Pool.Count(), pooled + 1);
    person->Spawn(point);
    // Longer than the wait of one second he was given in his former life, so an old errand would
    // have set him walking by now.
    player.Wait(2);
    EXPECT_TRUE(person->IsStopped());

    Expect("doesn't have cached neighbour points");
    point->cachedNeighbours.clear();
    // Two failing calls, though the message is announced once.
    for (int i = 0; i < 2; ++i) person->SetNewTarget(0, nullptr);
}

TEST_F(PeopleTest, OnLanesTheyKeepToThemAndFallWhenHit) {
    using namespace TrafficSystem;
    DriveOffInto("TownSquare.mark");
    PedestrianManager& lanes = PedestrianManager::Instance();
    Ref<TrafficSystemConfig> config = lanes.Config();
    // Must be enabled before Initialize and Activate, which build the walkers from this
    // configuration.
    config->thisTrafficEnabled = true;
    lanes.Initialize();
    lanes.Activate();
    ASSERT_EQ(lanes.ActiveTrafficBehaviours().size(), 30u);
    for (int second = 0; second < 60; ++second) {
        player.Wait(1);
        int counted = 0;
        // Each walker must be booked on one lane. One who changed lanes without being signed off
        // would make the sum too large.
        for (const Lane& lane : lanes.TrafficLineGroups()) counted += lane->ObjectsOnGroup;
        ASSERT_EQ(counted, std::ssize(lanes.ActiveTrafficBehaviours()));
        for (const auto& person : scenes.FindAll<PedestrianBehaviour>()) {
            Vector3 from = person->CurrentPoint->Position(),
                    to = (person->NextPoint ? person->NextPoint : person->CurrentPoint)->Position();
            // The way by his place may be 3 metres longer than the straight one. On a stretch of
            // 10 metres that lets him be about 4 metres aside at its middle. Without a next point
            // both ends are the same and he must be within 1.5 metres of it.
            ASSERT_LT(Distance(from, person->Position()) + Distance(person->Position(), to),
                      Distance(from, to) + 3);
            // Counts people seen on a crossing once a second, not separate crossings.
            crossed += bool(person->LastCrossing);
        }
    }
    EXPECT_GT(crossed, 0);

    Handle<PedestrianBehaviour> person = scenes.Find<PedestrianBehaviour>();
    GoTo("SchoolYard.yard");
    // The car's move may have taken this walker out of use, so another is looked up then.
    person = person->Initialized ? person : scenes.Find<PedestrianBehaviour>();
    person->Transform().SetPosition(Car()->Transform().ToWorld({0, 0, 3}));
    Roll(20, 0.4);
    // Six seconds with the car held still let the fallen body come to rest before its hips are
    // checked for speed and height.
    Roll(0, 6);
    ASSERT_TRUE(person->Crashed);
    Handle<RigidBody> hips = person->Object().FindBelow("Hips")->Get<RigidBody>();
    EXPECT_LT(hips->Velocity().Length(), 0.2f);
    EXPECT_NEAR(hips->Position().y, Car()->Transform().Position().y + 0.3f, 1);
}

using LongPeople = PeopleTest;

TEST_F(LongPeople, OnLanesTheyCrossOnlyWhileTheCarsHaveRed) {
    using namespace TrafficSystem;
    DriveOffInto("TownSquare.mark");
    PedestrianManager& lanes = PedestrianManager::Instance();
    lanes.Config()->thisTrafficEnabled = true;
    lanes.Initialize();
    lanes.Activate();
    const auto walkers = scenes.FindAll<PedestrianBehaviour>(true);
    std::unordered_map<Handle<PedestrianBehaviour>, Handle<TrafficCrossing>> crossings;
    for (double end = GameTime() + 600; GameTime() < end; player.Step()) {
        for (const auto& person : walkers) {
            // The list was taken once, so some in it may be out of use at the moment; they count
            // as being on no crossing.
            Handle<TrafficCrossing> now =
                person->Initialized && person->NextPoint ? person->LastCrossing : nullptr;
            // Goes on only in the frame in which a walker comes to a new crossing. Later frames on
            // the same one are not judged, because the light may rightly change while he is on it.
            if (std::exchange(crossings[person], now) == now || !now || now->allwaysGreen) continue;
            ++crossed;
            // He walks beside the cars that have green, and so across the arm of those that wait.
            Vector3 way = person->NextPoint->Position() - person->Position();
            for (const Lane& lane : Road().TrafficLineGroups()) {
                const TrafficPointData& line = *lane->points.back();
                if (lane->crossing != now || Distance(line.Position(), person->Position()) > 12) continue;
                Vector3 heading = Quaternion::Euler(line.cachedGlobalRotation) * Vector3::Forward();
                // Judges only lanes he really walks across: 0.3 allows about 17 degrees from the
                // right angle. A way of less than 3 metres says too little about his direction.
                if (way.Length() < 3 || std::abs(Dot(heading, way.Normalized())) > 0.3f) continue;
                EXPECT_NE(now->GetLightState(lane->incomingSide), LightState::Green) << lane->GUID;
            }
        }
    }
    EXPECT_GT(crossed, 20);
    for (const auto& person : scenes.FindAll<PedestrianBehaviour>()) {
        Vector3 from = person->CurrentPoint->Position().WithY(0), place = person->Position().WithY(0);
        Vector3 way = (person->NextPoint ? person->NextPoint->Position().WithY(0) : from) - from;
        // Finds the nearest point of his stretch. From 0 to 10 with him at 4 and a metre aside,
        // the share is 0.4 and the distance 1. The lower bound avoids a division by zero when he
        // has no next point; the share is then 0.
        float share = Clamp01(Dot(place - from, way) / std::max(way.LengthSquared(), 0.01f));
        EXPECT_LT(Distance(place, from + way * share), 1.5f);
    }
    for (const TrafficCar& car : Cars()) EXPECT_FALSE(car->Crashed);
}

// Half of the time by less than a tenth of the walking speed.
TEST_F(LongPeople, TheFootThatStandsHardlySlides) {
    DriveOffInto("TownSquare.mark");
    player.Wait(15);
    std::unordered_map<int, std::array<Vector3, 4>> before; // heels and balls of each person
    std::vector<float> slides;                              // shares of the walking speed
    for (double end = GameTime() + 30; GameTime() < end; player.Step()) {
        for (const auto& person : People().activeAgents) {
            constexpr float touching = 0.02f; // metres
            SceneObject& object = person->SceneObject();
            float speed = object.Get<NavigationAgent>()->Velocity().Length();
            std::array<Vector3, 4> now;
            // Numbers 0 and 1 are heel and ball of the right foot, 2 and 3 those of the left,
            // reckoned from the foot bone. In a person's first frame there is nothing to compare,
            // so least stays huge and is not recorded.
            for (std::size_t i = 0; i < now.size(); i++) {
                const Transform& foot = object.FindBelow(i < 2 ? "RightFoot" : "LeftFoot")->Transform();
                now[i] = foot.ToWorld({0, -0.08f, i % 2 ? 0.13f : -0.09f});
            }
            // What touches the ground and moves least is what he stands on.
            float least = std::numeric_limits<float>::max();
            for (std::size_t i = 0; i < now.size() && before.contains(person->ID()); i++) {
                if (now[i].y > person->Position().y + touching) continue;
                // Over the ground only and per second, so it can be set against the walking speed.
                least = std::min(least, Distance(before[person->ID()][i].XZ(), now[i].XZ()) / FrameTime());
            }
            before[person->ID()] = now;
            // Who is out of sight goes in leaps.
            if (least < 10 && speed > 0.95f * person->Speed() && person->IsVisible())
                slides.push_back(least / speed);
        }
    }
    // Too few samples would make the middle value below worthless.
    ASSERT_GT(slides.size(), 1000u);
    std::ranges::sort(slides);
    std::cout << "a standing foot slides by " << slides[slides.size() / 2] << ", one time in ten by "
              << slides[slides.size() * 9 / 10] << " of the walking speed\n";
    EXPECT_LT(slides[slides.size() / 2], 0.1f);
}

TEST_F(LongPeople, BehaveInEveryQuarter) {
    DriveOffInto("TownSquare.mark");
    Times::Measure();
    Watch(180);
    std::cout << Times::Report(); // what thirty people and the pigeons cost
    for (const char* spot : {"Hospital.mark", "Bakery.mark", "Funfair.mark", "Docks.mark"}) {
        GoTo(spot);
        // The watch complains about somebody who stays in one place for 60 seconds, so 90 are
        // enough to catch one.
        Watch(90);
    }
    EXPECT_GT(crossed, 10);
}

} // namespace
} // namespace Lotmark
