/*
 * Checks the comfort rules one by one, mostly in the open world, and then the ticket that their
 * points lead to. For a rule, the car is set before a situation, moved at a known speed and
 * charged with the difference in that rule's points, because the points stay in shared objects
 * from one step to the next. For the ticket, the total is mostly set directly, and the tests
 * follow what each button does to the gold, the points and the car. Many measurements need a wait
 * after the car was moved, since the rules do not count at once.
 */
#include "engine/physics/Contact.h"
#include "framework/core/services/IAdvertsService.h"
#include "framework/core/services/IStoreService.h"
#include "framework/networking/Networking.h"
#include "framework/plugins/adverts/IVideos.h"
#include "game/common/Moment.h"
#include "game/common/properties/SharedProperties.h"
#include "game/multiplayer/session/ViewGroups.h"
#include "game/player/offers/VIPPass.h"
#include "game/screens/menus/UITicketWindow.h"
#include "game/store/StoreUtils.h"
#include "game/world/pedestrians/agents/RagdollNavMeshAgent.h"
#include "game/world/roads/Sign.h"
#include "tests/app/comfort/ComfortTest.h"

namespace Lotmark {

using namespace engine;

using namespace TrafficSystem;

namespace {

class RulesTest : public ComfortTest {
protected:
    // The lane must suit several tests: a limit of 50, a light that can be red, and ways on both
    // straight and to the right. Its length matters too: 65 km/h for 5.3 seconds takes about 96
    // metres, so with more than 105 the car is still on it at the end.
    static Lane LongLane() {
        return FindLane([](TrafficLineGroup& lane) {
            return lane.maxAllowedSpeed == 50 && !lane.crossing->allwaysGreen &&
                   LaneAfter(lane, Direction::Straight) && LaneAfter(lane, Direction::Right) &&
                   Distance(lane.points.front()->Position(), lane.points.back()->Position()) > 105;
        });
    }
    // Returns what one stretch of speeding costs, whatever the total was before.
    int CostOfSpeeding(float kmh) {
        StandAt(*LongLane()->points.front());
        Settle();
        // Lets a five-second period from an earlier measurement run out. The points are read only
        // after it.
        player.Wait(5.1);
        int before = SpeedPoints::Instance().NegativePoints();
        // A little over five seconds, so that one period is completed and a second is not.
        Roll(kmh, 5.3);
        Halt();
        return SpeedPoints::Instance().NegativePoints() - before;
    }
    // Pushes the car forward until it first touches something, for at most 1000 steps, and returns
    // what that cost. The speed comes in metres per second and Push takes km/h, so 11 becomes
    // 39.6.
    int CostOfHitting(float metresPerSecond) {
        int before = CrashPoints::Instance().NegativePoints();
        bool hasHit = false;
        Subscription hit = Car()->VehicleCollision.Add([&](const Contact&) { hasHit = true; });
        for (int step = 0; step < 1000 && !hasHit; ++step, player.Step()) Push(metresPerSecond * 3.6f);
        EXPECT_TRUE(hasHit);
        return CrashPoints::Instance().NegativePoints() - before;
    }
    // Stands 22 metres before the sign. The sideways place comes from the sign's own start zone,
    // so that the car will run through it.
    void StandBefore(const Sign& sign) {
        Vector3 zone = sign.Object().FindBelow("StartLine")->Get<BoxCollider>()->Centre();
        Car()->PlaceAt(sign.Transform().ToWorld({zone.x, 0, -22}), sign.Transform().Rotation());
        Settle();
        player.Wait(3);
    }
    void ExpectMessage(const char* text) {
        player.WaitUntil(
            text, [&] { return player.Sees(text); }, 5);
    }
};

// Here the tickets that the fixture otherwise holds back are let through.
class TicketTest : public ComfortTest {
protected:
    TicketTest() { noTickets.End(); }

    static bool IsFined() { return !Core::UI()->GetWindow("UITicketWindow")->IsHidden(); }
    static std::int64_t Gold() { return Core::Store()->GetCurrencyCount("Gold"); }
    // True while the player's shared property has the value that hides him from the others behind
    // a window.
    static bool IsHiddenFromOthers() {
        return Nembrio::Networking::myPlayer()->GetPlayerProperty(
                   Multiplayer::ViewGroups::ViewGroupPropertyKey()) ==
               Nembrio::Networking::Value(Multiplayer::ViewGroups::UiHideHash);
    }
    // Whatever the button, the outcome must be the same: the window closes, the points are nought,
    // and he sits at the wheel of a car that is free to move but stands still. The tests check the
    // gold themselves.
    void Choose(const char* button) {
        player.WaitFor("UITicketWindow");
        player.Press(button);
        // Long enough for a video to play before the ticket closes.
        player.WaitUntil(
            "the ticket to close", [] { return !IsFined(); }, 20);
        EXPECT_EQ(Points().NegativePoints(), 0);
        player.WaitUntil("the wheel", [] { return Moment::IsAtWheel(); });
        player.Wait(0.3);
        EXPECT_FALSE(Car()->Body()->IsKinematic());
        EXPECT_LT(std::abs(Car()->Velocity()), 0.5f) << "he drives on without a key";
    }
};

} // namespace

TEST_F(RulesTest, ACrashCostsByTheSpeedBeforeItAndByWhatWasHit) {
    DriveOffQuietly();
    GoTo("Docks.yard");
    Build(R"(<object name="Wall"><BoxCollider size="8 6 1"/></object>)", 6);
    // Less than a metre per second is only a touch and is free. The same wall at 11 m/s costs 7.
    EXPECT_EQ(CostOfHitting(0.9f), 0);
    GoTo("Docks.yard");
    EXPECT_EQ(CostOfHitting(11), 7);
    ExpectMessage("comfort.crash.wrong");

    Lane lane = LongLane();
    HoldLight(lane, LightState::Red);
    // The third point from the end, behind a red light, so that the other car comes to rest there.
    TrafficCar other = Put({lane}, int(lane->points.size()) - 3);
    player.Wait(10);
    Car()->PlaceAt(other->Transform().ToWorld({0, 0, -9}), other->Transform().Rotation());
    Settle();
    // The same speed as at the wall, but a car costs 15 instead of 7.
    EXPECT_EQ(CostOfHitting(11), 15);
}

TEST_F(RulesTest, WhoMeetsAnotherCarPaysOnlyForWhatHeDid) {
    struct Meeting {
        const char* name;
        float turn;    // degrees, from the way that his lane runs
        float kmh;     // negative in reverse
        Vector3 from;  // where the other one comes from, seen from him
        float heading; // of the other one, in degrees seen from him
        float otherKmh;
        bool costs;
    };
    DriveOffQuietly();
    const TrafficPointData& place = *LongLane()->points[8];
    // The rows differ in who moves into whom. The third and the fourth cost nothing though he
    // moves himself, and the fifth has the same meeting as the fourth but with him turned by 180
    // degrees, so now he is the one on the wrong side.
    for (const Meeting& row :
         {Meeting{"he backs into one that stands", 0, -15, {0, 0, -8}, 0, 0, true},
          {"he is run into from behind", 0, 15, {0, 0, -12}, 0, 40, false},
          {"he is run into from the side", 0, 15, {10, 0, 3}, -90, 40, false},
          {"a faster one comes towards him on his own side", 0, 15, {0, 0, 20}, 180, 40, false},
          {"he comes towards a faster one on the wrong side", 180, 15, {0, 0, 20}, 180, 40, true},
          {"he is run into from behind on the wrong side", 180, 15, {0, 0, -12}, 0, 40, false}}) {
        SCOPED_TRACE(row.name);
        StandAt(place, {}, row.turn);
        Settle();
        player.Wait(5);
        // A plain body with the tag and layer of traffic. It has no driver, so its speed is wholly
        // up to the test.
        const Handle<SceneObject> other = Build(R"(<object name="Other" tag="Traffic" layer="TrafficCar">
            <RigidBody mass="1200"/><BoxCollider centre="0 0.9 0" size="1.8 1.2 4.4"/></object>)");
        const Transform& car = Car()->Transform();
        // Place and heading are seen from him: {10, 0, 3} with -90 is ten metres to his right and
        // facing left, towards his path.
        other->Transform().SetPose(car.ToWorld(row.from),
                                   car.Rotation() * Quaternion::Euler(0, row.heading, 0));
        const int before = CrashPoints::Instance().NegativePoints();
        bool haveMet = false;
        // Only a contact with this body counts, not one with a kerb or a wall.
        Subscription meeting = Car()->VehicleCollision.Add(
            [&](const Contact& contact) { haveMet = haveMet || contact.object == other; });
        // Both speeds are set again before each step, or the bodies would slow down on the way.
        for (int step = 0; step < 200 && !haveMet; ++step, player.Step()) {
            Push(row.kmh);
            other->Get<RigidBody>()->SetVelocity(other->Transform().Forward() * (row.otherKmh / 3.6f));
        }
        EXPECT_TRUE(haveMet);
        EXPECT_EQ(CrashPoints::Instance().NegativePoints() > before, row.costs);
        // Gone at once, or it would be in the way of the next row.
        other->DestroyNow();
    }
}

TEST_F(RulesTest, SpeedingCostsEveryFiveSecondsWhateverCameBefore) {
    DriveOffQuietly();
    // Seven above the limit of 50 is still tolerated, fifteen is not.
    EXPECT_EQ(CostOfSpeeding(57), 0);
    EXPECT_EQ(CostOfSpeeding(65), 30);
    ExpectMessage("comfort.speed.wrong");
    // Only the display changes. The car is still rolled in km/h, so the costs must stay as they
    // were.
    SharedProperties::UsesMph()->SetValue(true);
    EXPECT_EQ(CostOfSpeeding(57), 0) << "in mph";
    EXPECT_EQ(CostOfSpeeding(65), 30) << "in mph";

    // The rule has to follow the new car instead of the one it knew before.
    Loader().ReloadVehicle();
    WaitForLevel();
    EXPECT_EQ(CostOfSpeeding(65), 30) << "after a change of car";

    AddLevel("first", "Home.bay1");
    Play("first");
    // The mission switches the rule off, and the return to the town must switch it on again.
    EXPECT_FALSE(SpeedPoints::Instance().Enabled());
    Play("level00");
    Road().Deactivate();
    EXPECT_EQ(CostOfSpeeding(65), 30) << "after a mission";

    int before = Points().NegativePoints();
    player.Wait(5.05);
    // About two points a second are forgiven, so some ten in this wait.
    EXPECT_NEAR(before - Points().NegativePoints(), 10, 2) << "time forgives";
    Gameplay::VIPPass::Instance().Prolong(60);
    EXPECT_EQ(CostOfSpeeding(65), 0) << "with the pass";
}

TEST_F(RulesTest, ALessonTellsAFaultAndListsItButTakesNoPoints) {
    DriveOffQuietly();
    for (const char* lesson : {"level09", "level11"})
        LevelsConfigHelper::GetMission(lesson)->GetData().completionCount = 1;
    Play("level33");
    player.WaitUntil("green", [] { return bool(Moment::hasGameStarted); });
    player.Wait(5.1);
    Roll(45, 1);
    Halt();
    ExpectMessage("comfort.speed.wrong");
    // The fault was told, yet the total stays at nought. It shows up at the end in the list of
    // faults instead.
    EXPECT_EQ(Points().NegativePoints(), 0);
    SharedProperties::ElapsedTime()->SetValue(1000); // time is up
    player.WaitFor("UIEndgameScreen");
    EXPECT_TRUE(player.Sees("lesson.faults"));
}

TEST_F(RulesTest, SignsAndLinesScore) {
    DriveOffQuietly();
    Handle<SignStop> stop = scenes.Find<SignStop>();
    StandBefore(*stop);
    // At 20 km/h this is about 23 metres, so he passes the sign, 22 metres away, without having
    // stopped.
    Roll(20, 4.2);
    Halt();
    EXPECT_EQ(SignStopPoints::Instance().NegativePoints(), 60);
    ExpectMessage("comfort.stop.wrong");
    StandBefore(*stop);
    // Goes in short pieces and ends as soon as he is in the zone, before he could run past the
    // sign.
    for (int i = 0; i < 100 && stop->State() != SignState::PlayerInZone; ++i) Roll(20, 0.1);
    player.Tap("Map");
    player.Wait(0.5);
    player.Back();
    player.WaitUntil("the wheel", [] { return Moment::IsAtWheel(); });
    player.Wait(0.1);
    EXPECT_EQ(stop->State(), SignState::PlayerInZone) << "it was the map that stopped him";
    // Now he stops by himself, and only this earns the ten points.
    Halt();
    ExpectMessage("comfort.stop.right");
    EXPECT_EQ(SignStopPoints::Instance().PositivePoints(), 10);

    StandBefore(*scenes.Find<SignNoEntry>());
    Roll(20, 4.5);
    Halt();
    EXPECT_EQ(SignNoEntryPoints::Instance().NegativePoints(), 80);
    ExpectMessage("comfort.noEntry.wrong");

    Points().ResetAllPoints();
    const engine::Transform& line = scenes.FindObject("DoubleLine")->Transform();
    // Two metres to the right of the line and turned 15 degrees to the left. The 15 metres rolled
    // below carry him about 3.9 sideways, from 2 to nearly -2, and so across it.
    Car()->PlaceAt(line.ToWorld({2, 0, -10}), line.Rotation() * Quaternion::Euler(0, -15, 0));
    Settle();
    // Merely standing beside the line costs nothing.
    EXPECT_EQ(DoubleLinePoints::Instance().NegativePoints(), 0);
    Roll(30, 1.8);
    EXPECT_EQ(DoubleLinePoints::Instance().NegativePoints(), 30);
    ExpectMessage("comfort.line.wrong");
}

TEST_F(RulesTest, LightsAndBlinkersScore) {
    struct Case {
        const char* message;
        LightState light;
        Direction turn;
        bool blinks;
        int gained, lost;
    };
    DriveOffQuietly();
    Lane lane = LongLane();
    // A right turn on green with the blinker gains 15, of which 10 are for the light as in the
    // other green rows. Without the blinker the 10 remain and 20 are lost.
    for (Case c : {Case{"comfort.light.wrong", LightState::Red, Direction::Straight, false, 0, 100},
                   {"comfort.light.right", LightState::Green, Direction::Straight, false, 10, 0},
                   {"comfort.blinker.wrong", LightState::Green, Direction::Right, false, 10, 20},
                   {"comfort.blinker.right", LightState::Green, Direction::Right, true, 15, 0}}) {
        StandAt(*lane->points.end()[-3]);
        Settle();
        HoldLight(lane, c.light);
        // Cleared last, after the car was moved and the light set, so that only the drive counts.
        Points().ResetAllPoints();
        if (c.blinks) GameplayCommands::BlinkersRight();
        bool wasTold = false;
        // The message may come and go while he is still driving, so each step of the driver looks
        // for it. The wait below is for one that comes after the drive.
        Subscription reading = driver.stepped.Add([&] { wasTold = wasTold || player.Sees(c.message); });
        Lane next = LaneAfter(*lane, c.turn);
        driver.Follow({lane->points.end()[-3]->Position(), lane->points.back()->Position(),
                       next->points[0]->Position(), next->points[2]->Position()});
        if (!wasTold) ExpectMessage(c.message);
        EXPECT_EQ(Points().PositivePoints(), c.gained) << c.message;
        // The losses of these two rules only, so a fault of another kind on the way does not spoil
        // the figure.
        EXPECT_EQ(CrossingPoints::Instance().NegativePoints() + BlinkerPoints::Instance().NegativePoints(),
                  c.lost)
            << c.message;
    }
}

TEST_F(RulesTest, ARuleThatIsBadlyConfiguredStaysOffAlone) {
    Begin();
    player.WaitFor("UIStartScreen");
    // The configuration exists once the start screen is there, and is spoilt before the drive
    // begins and the rules read it.
    Ref<ComfortPointsConfig> config = ComfortPointsConfig::Get();
    // This must come before the erasing, which moves the second entry to the first place.
    config->comfortPointSettings[1].data[1].value = "abc";
    config->comfortPointSettings.erase(config->comfortPointSettings.begin());
    Expect("CrashPoints has no entry");
    Expect("SpeedTolerance is not a whole number");
    PressDrive();
    WaitForLevel();
    Play("level00");
    GameplayCommands::SetVisibilityAndCollision(true, true);
    // One bad entry must not take the others with it: just the two spoilt rules are off.
    for (const Ref<BasePoints>& rule : ComfortRules::All()) {
        bool isBroken = As<CrashPoints>(rule) || As<SpeedPoints>(rule);
        EXPECT_EQ(rule->Enabled(), !isBroken) << rule->GetClass().Name();
    }
}

TEST_F(TicketTest, ItHoldsTheCarUntilItIsPaid) {
    DriveOffQuietly();
    Core::Store()->SetCurrencyCount("Gold", 1000);
    // At 499 nothing happens. The ticket comes at 500.
    SetPoints(499);
    player.Step(3);
    EXPECT_FALSE(IsFined());
    SetPoints(500);
    player.WaitFor("UITicketWindow");
    // Going back is no way out: the window stays and the car is held.
    player.Back();
    player.Wait(1);
    EXPECT_TRUE(IsFined() && Car()->Body()->IsKinematic() && player.Sees("ticket.points"));
    player.Tap("Submit");
    player.Wait(1);
    // The ticket for points costs 200, from 1000 to 800. The one for the pedestrian below costs
    // 300.
    EXPECT_TRUE(!IsFined() && Gold() == 800 && Points().NegativePoints() == 0) << Gold();

    RagdollNavMeshAgent::OnPlayerHit.Raise();
    player.WaitFor("UITicketWindow");
    EXPECT_TRUE(player.Sees("ticket.pedestrian"));
    Choose("Pay");
    EXPECT_EQ(Gold(), 500);

    // Whoever has less than the price gives what he has: 50 becomes nought. With nothing left he
    // is offered the video.
    for (int gold : {50, 0}) {
        Core::Store()->SetCurrencyCount("Gold", gold);
        // The ticket must also catch a moving car, and Choose then checks that it does not drive
        // on by itself.
        player.Hold("Throttle", 2);
        EXPECT_GT(Car()->Velocity(), 4);
        SetPoints(510);
        Choose(gold > 0 ? "Pay" : "Video"); // nobody is asked to pay nothing
        EXPECT_EQ(Gold(), 0);
    }

    AddLevel("first", "Home.bay1");
    Play("first");
    SetPoints(600);
    player.Wait(1);
    // In this mission even 600 points bring no ticket.
    EXPECT_FALSE(IsFined());
}

TEST_F(TicketTest, WhoHasNothingGetsAwayWithoutItsVideo) {
    // With no gold, paying is not offered at first. It appears once the video has failed or was
    // cancelled, and then closes the ticket for nothing.
    DriveOffQuietly();
    Core::Store()->SetCurrencyCount("Gold", 0);
    for (const char* result : {R"({"ads": {"video": {"showVideoResult": "Fail"}}})",
                               R"({"ads": {"video": {"showVideoResult": "Cancel"}}})"}) {
        LayOverPlugins(result);
        SetPoints(500);
        player.WaitFor("UITicketWindow");
        EXPECT_FALSE(player.Sees("ticket.pay"));
        player.Press("Video");
        player.WaitUntil("the other way", [&] { return player.Sees("ticket.pay"); });
        Choose("Pay");
    }

    SetPoints(500);
    player.WaitFor("UITicketWindow");
    // The gold arrives while the window is open. The price is worked out from what he has when he
    // pays, so 200 go.
    Core::Store()->SetCurrencyCount("Gold", 1000);
    Choose("Pay");
    EXPECT_EQ(Gold(), 800);
}

TEST_F(TicketTest, OnlyItsOwnVideoOrThePassClearsItForNoGold) {
    DriveOffQuietly();
    Core::Store()->SetCurrencyCount("Gold", 70);
    Core::Store()->SetCurrencyCount("Diamonds", 20);
    SetPoints(500);
    player.WaitFor("UITicketWindow");

    bool hasEnded = false;
    subscriptions.push_back(
        Core::Adverts()->Videos().PlaybackFinished.Add([&](const std::string&) { hasEnded = true; }));
    subscriptions.push_back(
        Core::Adverts()->Videos().PlaybackCancelled.Add([&](const std::string&) { hasEnded = true; }));
    auto expectToStayOpen = [&](const char* when) {
        // The flag is cleared as it is read, so the next call waits for the end of its own video.
        player.WaitUntil("the video's end", [&] { return std::exchange(hasEnded, false); });
        player.Wait(3);
        EXPECT_TRUE(IsFined()) << when;
    };
    LayOverPlugins(R"({"ads": {"video": {"showVideoResult": "Cancel"}}})");
    player.Press("Video");
    expectToStayOpen("a cancelled video");
    LayOverPlugins(R"({"ads": {"video": {"showVideoResult": "Success"}}})");
    // This video succeeds but was started under another name, so the ticket must not take it as
    // its own.
    Core::Adverts()->Videos().Show("videoForCrate");
    expectToStayOpen("another's video");
    Choose("Video");

    SetPoints(500);
    player.WaitFor("UITicketWindow");
    Shop::StoreUtils::ShowShop(Shop::StorePanelToShow::Diamonds);
    player.WaitFor("UIStoreWindow");
    player.Wait(0.5);
    player.Back();
    player.Wait(1);
    // The shop was opened and closed above the ticket, and closing it must not show him to the
    // others while the ticket is still there.
    EXPECT_TRUE(IsHiddenFromOthers()) << "after a look into the shop";
    Choose("Pass");
    EXPECT_FALSE(IsHiddenFromOthers());
    // The pass clears the ticket without touching the gold.
    EXPECT_TRUE(Gameplay::VIPPass::Instance().IsActive() && Gold() == 70);
    // The pass does not cover a pedestrian, so a ticket still comes, with a note about it.
    RagdollNavMeshAgent::OnPlayerHit.Raise();
    player.WaitFor("UITicketWindow");
    EXPECT_TRUE(player.Sees("ticket.passNote"));
}

} // namespace Lotmark
