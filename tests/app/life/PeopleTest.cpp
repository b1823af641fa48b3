#include "engine/scene/Times.h"
#include "game/rewind/ui/UITimeRewindHud.h"
#include "game/world/pedestrians/LocalNavMeshManager.h"
#include "game/world/pedestrians/NavMeshCrossing.h"
#include "game/world/pedestrians/NavMeshPointsContainer.h"
#include "game/world/pedestrians/agents/RagdollNavMeshAgent.h"
#include "game/world/pedestrians/lanes/PedestrianBehaviour.h"
#include "game/world/pedestrians/lanes/PedestrianManager.h"
#include "tests/app/life/LifeTest.h"

#include <iostream>
#include <map>

namespace Lotmark {
namespace {

using namespace engine;

class PeopleTest : public LifeTest {
protected:
    static LocalNavMeshManager& People() { return *GameplayState::Instance()->LocalNavMeshManager; }
    static Handle<NavMeshPoint> PointNear(const Vector3& place) {
        return std::ranges::min(NavMeshPointsContainer::Instance()->points, {},
                                [&](auto& point) { return Distance(point->Position(), place); });
    }
    // He stands on the road, with the car's nose a metre from him.
    Handle<INavMeshAgent> PutInTheWay() {
        People().maxActiveAgents = 0;
        if (!People().activeAgents.empty()) People().activeAgents.back()->Despawn();
        Handle<INavMeshAgent> person = People().Pool.Take();
        person->Spawn(PointNear({}));
        person->SceneObject().Transform().SetPosition(Car()->Transform().ToWorld({0, 0, 3.2f}));
        return person;
    }

    // Nobody stands for long, vanishes in view, or walks on at red.
    void Watch(double seconds) {
        struct Track {
            Vector3 place;
            double since = 0;
        };
        std::map<int, Track> tracks;
        std::vector<Subscription> leaving;
        for (const auto& person : scenes.FindAll<RagdollNavMeshAgent>(true)) {
            leaving.push_back(person->Despawned.Add([&](INavMeshAgent& gone) {
                EXPECT_FALSE(gone.IsVisible());
                tracks.erase(gone.ID());
            }));
        }
        std::map<int, bool> wasOnZebra;
        for (const Handle<INavMeshAgent>& person : People().activeAgents) wasOnZebra[person->ID()] = true;
        auto zebras = scenes.FindAll<CrossingWithLights>();
        for (double end = GameTime() + seconds; GameTime() < end; player.Step()) {
            for (const Handle<INavMeshAgent>& person : People().activeAgents) {
                Track& track = tracks[person->ID()];
                if (Distance(track.place, person->Position()) > 1) track = {person->Position(), GameTime()};
                ASSERT_LT(GameTime() - track.since, 60) << "at " << track.place.x << " " << track.place.z;
                auto zebra = std::ranges::find_if(zebras, [&](auto& z) { return z->Holds(*person); });
                bool isNew =
                    !std::exchange(wasOnZebra[person->ID()], zebra != zebras.end()) && zebra != zebras.end();
                EXPECT_TRUE(!isNew || (*zebra)->IsGreenLight() || person->IsStopped());
                crossed += isNew;
            }
        }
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
    EXPECT_TRUE(People().activeAgents.empty());
    for (const auto& trigger : scenes.FindAll<AgentTrigger>())
        EXPECT_TRUE(trigger->pedestriansInTrigger.empty());
    AllowLife(5);
    Play("level00");
    player.Wait(12);
    EXPECT_EQ(People().activeAgents.size(), 5u);
}

TEST_F(PeopleTest, ATouchIsNothingAndAHitCountsOnce) {
    DriveOffInto("SchoolYard.yard");
    int hits = 0;
    Subscription counting = RagdollNavMeshAgent::OnPlayerHit.Add([&] { ++hits; });
    Handle<INavMeshAgent> person = PutInTheWay();
    Roll(1.8f, 4);
    EXPECT_TRUE(hits == 0 && person->IsAgentActive());
    person->Despawn();
    person = PutInTheWay();
    Roll(20, 1);
    EXPECT_TRUE(hits == 1 && !person->IsAgentActive());

    Ref<LotmarkMission> mission = AddLevel("first", "SchoolYard.yard");
    Play("first");
    PutInTheWay();
    Roll(20, 1);
    EXPECT_EQ(mission->pedestriansHit, 1);
    EXPECT_TRUE(hits == 1 && UITimeRewindHud::failMissionAfterExit);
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
    person->Despawn();
    EXPECT_EQ(People().Pool.Count(), pooled + 1);
    person->Spawn(point);
    player.Wait(2);
    EXPECT_TRUE(person->IsStopped());

    Expect("doesn't have cached neighbour points");
    point->cachedNeighbours.clear();
    for (int i = 0; i < 2; ++i) person->SetNewTarget(0, nullptr);
}

TEST_F(PeopleTest, OnLanesTheyKeepToThemAndFallWhenHit) {
    using namespace TrafficSystem;
    DriveOffInto("TownSquare.mark");
    PedestrianManager& lanes = PedestrianManager::Instance();
    Ref<TrafficSystemConfig> config = lanes.Config();
    config->thisTrafficEnabled = true;
    lanes.Initialize();
    lanes.Activate();
    ASSERT_EQ(lanes.ActiveTrafficBehaviours().size(), 30u);
    for (int second = 0; second < 60; ++second) {
        player.Wait(1);
        int counted = 0;
        for (const Lane& lane : lanes.TrafficLineGroups()) counted += lane->ObjectsOnGroup;
        ASSERT_EQ(counted, std::ssize(lanes.ActiveTrafficBehaviours()));
        for (const auto& person : scenes.FindAll<PedestrianBehaviour>()) {
            Vector3 from = person->CurrentPoint->Position(),
                    to = (person->NextPoint ? person->NextPoint : person->CurrentPoint)->Position();
            ASSERT_LT(Distance(from, person->Position()) + Distance(person->Position(), to),
                      Distance(from, to) + 3);
            crossed += bool(person->LastCrossing);
        }
    }
    EXPECT_GT(crossed, 0);

    Handle<PedestrianBehaviour> person = scenes.Find<PedestrianBehaviour>();
    GoTo("SchoolYard.yard");
    person = person->Initialized ? person : scenes.Find<PedestrianBehaviour>();
    person->Transform().SetPosition(Car()->Transform().ToWorld({0, 0, 3}));
    Roll(20, 0.4);
    Roll(0, 6);
    ASSERT_TRUE(person->Crashed);
    Handle<RigidBody> hips = person->Object().FindBelow("Hips")->Get<RigidBody>();
    EXPECT_LT(hips->Velocity().Length(), 0.2f);
    EXPECT_NEAR(hips->Position().y, Car()->Transform().Position().y + 0.3f, 1);
}

using LongPeople = PeopleTest;

TEST_F(LongPeople, BehaveInEveryQuarter) {
    DriveOffInto("TownSquare.mark");
    Times::Measure();
    Watch(180);
    std::cout << Times::Report(); // what thirty people and the pigeons cost
    for (const char* spot : {"Hospital.mark", "Bakery.mark", "Funfair.mark", "Docks.mark"}) {
        GoTo(spot);
        Watch(90);
    }
    EXPECT_GT(crossed, 10);
}

} // namespace
} // namespace Lotmark
