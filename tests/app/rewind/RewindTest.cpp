/*
 * Checks that a rewind brings the world back to the chosen moment: the car, its surroundings,
 * traffic, objectives and medals, along with what the player sees and pays. A test lets the clock
 * run, notes how things are, changes them and goes back, through the window with Open, the scrub
 * keys and DriveOn, or directly with GoBackTo. The recorder's clock ties it together: what can be
 * chosen ends about a second before the rewind was asked for and reaches back some 30 s. Tests
 * therefore let enough time pass after a moment before they return to it.
 */
#include "engine/base/Random.h"
#include "engine/physics/RigidBody.h"
#include "engine/render/Camera.h"
#include "engine/render/Renderer.h"
#include "engine/scene/Frame.h"
#include "engine/scene/Template.h"
#include "framework/core/config/Config.h"
#include "framework/core/services/ILocalizationService.h"
#include "framework/core/services/IStoreService.h"
#include "framework/core/services/IUIService.h"
#include "framework/ui/controls/Slider.h"
#include "framework/ui/effects/Effect.h"
#include "game/common/Moment.h"
#include "game/common/properties/SharedProperties.h"
#include "game/flow/states/GameplayCommands.h"
#include "game/flow/states/GameplayState.h"
#include "game/missions/finish/PrecisionParkingElement.h"
#include "game/missions/objectives/TreasureHuntObjective.h"
#include "game/missions/scoring/ComfortPointsConfig.h"
#include "game/missions/scoring/LoadedObjective.h"
#include "game/missions/ui/MissionFacts.h"
#include "game/missions/ui/TimeLimitIndicators.h"
#include "game/rewind/recorders/KordynStateRecorder.h"
#include "game/rewind/recorders/RigidbodyStateRecorder.h"
#include "game/rewind/ui/PedestrianRewindOnHit.h"
#include "game/rewind/ui/UITimeRewindHud.h"
#include "game/ui/windows/UIPopup.h"
#include "game/vehicles/entities/Trailer.h"
#include "game/vehicles/physics/drivetrain/Drivetrain.h"
#include "game/world/map/NavigationWindow.h"
#include "game/world/pedestrians/LocalNavMeshManager.h"
#include "game/world/pedestrians/agents/BaseNavMeshAgent.h"
#include "game/world/town/Places.h"
#include "game/world/traffic/TrafficCarBehaviour.h"
#include "game/world/weather/DayNightCycle.h"
#include "tests/app/rewind/RaceTest.h"

namespace Lotmark {
namespace {

class RewindTest : public RaceTest {
protected:
    static UITimeRewindHud& Hud() { return *Core::UI()->GetWindow<UITimeRewindHud>(); }
    static float Now() { return Recorder().ElapsedTime(); }
    // The speed along the car's nose, so it is negative in reverse. The factor turns metres per
    // second into km/h: 10 m/s is 36.
    static float Kmh() { return Dot(Vehicle().Body()->Velocity(), Vehicle().Transform().Forward()) * 3.6f; }
    static int Gear() { return Vehicle().Get<Kordyn::Drivetrain>()->gear; }
    // Takes away the whole balance before adding the amount, so the result does not depend on what
    // was there. Whether anything could be taken does not matter.
    static void SetMoney(const char* currency, int amount) {
        (void)Core::Store()->TryReduceCurrency(currency, Money(currency));
        Core::Store()->AddCurrency(currency, amount);
    }
    static std::int64_t Money(const char* currency) { return Core::Store()->GetCurrencyCount(currency); }

    // The small allowance keeps a clock that is a rounding error short from costing one more
    // frame.
    void WaitTill(float time) {
        player.WaitUntil("the clock", [&] { return Now() >= time - 0.001f; });
    }
    // With the mouse the named button is pressed, with keyboard and gamepad the action is tapped.
    // Tests that use Open, DriveOn and Exit thus work with each of the three devices.
    void Open() {
        player.Step(2);
        player.Device() == InputDevice::Mouse ? player.Press("Rewind") : player.Tap("Rewind");
        player.WaitFor("UITimeRewindHud");
    }
    void DriveOn() { player.Device() == InputDevice::Mouse ? player.Press("DriveOn") : player.Tap("Submit"); }
    void Exit() { player.Device() == InputDevice::Mouse ? player.Press("Exit") : player.Back(); }
    // Goes to the oldest moment first and then forward to the wanted one, so things have to be
    // restored in both directions. The frames after each jump let the scene take on that moment
    // before driving resumes.
    void GoBackTo(float time) {
        GameplayCommands::StartTimeRewind();
        player.WaitFor("UITimeRewindHud");
        Recorder().SetTime(Recorder().RecordingStartTime());
        player.Step(5);
        Recorder().SetTime(time);
        player.Step(5);
        GameplayCommands::StopTimeRewindRegular();
    }
    // A trigger box right where the car is, which counts as a hit at once. It is removed after 0.3
    // s, so it does not hit the car again once the test goes on.
    void AddPersonInCar() {
        Handle<BoxCollider> person = AddBox(Position() + Vector3::Up(), {1, 2, 1})->Get<BoxCollider>();
        person->SetTrigger(true);
        person->Object().Add<PedestrianRewindOnHit>();
        person->Object().Destroy(0.3f);
    }
};

class RewindDeviceTest : public RewindTest, public testing::WithParamInterface<InputDevice> {};

TEST_P(RewindDeviceTest, ThePlayerScrubsPaysAndLeaves) {
    Enter("ring-race");
    player.Use(GetParam());
    // Chosen to use up both currencies in the loop below: 25, 50 and 100 gold leave 10, which is
    // too little for the next rewind, so the last two take one and two diamonds.
    SetMoney("Gold", 185), SetMoney("Diamonds", 3);
    WaitTill(12);
    Open();
    // The history ends a second before the press, so adding 1 gives the time of the press: about
    // 11.2 + 1 = 12.2.
    const float pressed = Recorder().RecordingEndTime() + 1;
    EXPECT_NEAR(pressed, 12.2f, 0.25f);
    EXPECT_EQ(Recorder().RecordingStartTime(), 0.5f);
    EXPECT_TRUE(Hud().slider->Value() == 1 && Now() == Recorder().RecordingEndTime());
    // A mouse press lands in the middle of the slider, about half of the time so far. The held key
    // moves 3 s back in one second from an end that is already 1 s before the press, hence 4.
    if (GetParam() == InputDevice::Mouse) {
        player.Press("Moment");
        EXPECT_NEAR(Now(), pressed / 2, 1);
    } else {
        player.Hold("MoveLeft", 1);
        EXPECT_NEAR(Now(), pressed - 4, 0.3f);
    }
    // Leaving without driving on drops the chosen moment: the clock resumes where the rewind was
    // pressed, and no gold is taken, as the first price below shows.
    Exit();
    EXPECT_NEAR(Now(), pressed + 0.1f, 0.11f);
    EXPECT_EQ(Recorder().recorderState, RecorderState::Recording);

    for (auto [gold, diamonds] : {std::pair(160, 3), {110, 3}, {10, 3}, {10, 2}, {10, 0}}) {
        Open();
        DriveOn();
        EXPECT_TRUE(Money("Gold") == gold && Money("Diamonds") == diamonds && Hud().IsHidden())
            << gold << " " << diamonds;
    }

    Restart();
    // Long enough for the history to be cut at its old end: a press at about 45.2 s reaches back
    // 30 s, to 15.2.
    WaitTill(45);
    Open();
    EXPECT_NEAR(Recorder().RecordingStartTime(), 15.2f, 0.25f);
    // With 10 gold and no diamonds left the rewind is refused. Closing the popup must lead back to
    // the open rewind, not into the drive.
    DriveOn();
    player.WaitFor("UIPopupWindow");
    EXPECT_EQ(UIPopup::Displayed(), "NotEnoughCash");
    player.Back();
    player.Wait(1);
    EXPECT_TRUE(UIPopup::Displayed().empty() && Hud().IsVisible());
}

INSTANTIATE_TEST_SUITE_P(, RewindDeviceTest,
                         testing::Values(InputDevice::Keyboard, InputDevice::Gamepad, InputDevice::Mouse),
                         DeviceName);

// Notes speed, gear and place under a held pedal, brings the car to a halt and returns to that
// moment. The car must then drive on as if it had not stopped.
TEST_F(RewindTest, TheCarGoesOnAsItWentAtTheChosenMoment) {
    for (std::string car : {"hatch", "truck", "bike"}) {
        for (bool isBackwards : {false, true}) {
            if (isBackwards && car == "bike") continue;
            SCOPED_TRACE(car + (isBackwards ? " backwards" : ""));
            Enter("ring-race", car);
            const char* pedal = isBackwards ? "Brake" : "Throttle";
            player.Set(pedal, true);
            // The clock must be past 2 s, so that the moment is inside the history, which starts
            // at 0.5 s. A moment in the middle of a gear change is avoided, as the gear would not
            // be settled.
            player.WaitUntil("the speed", [&] {
                return Now() > 2 && std::abs(Kmh()) > (isBackwards ? 8 : 40) &&
                       !Vehicle().Get<Kordyn::Drivetrain>()->changingGear;
            });
            const float time = Now(), speed = Kmh();
            const int gear = Gear();
            const Vector3 place = Vehicle().Transform().Position();
            // The distance between car and trailer, or 0 without one, so the same check serves the
            // three cars.
            auto reach = [] {
                return Vehicle().Trailer() ? Distance(Position(), Vehicle().Trailer()->Body()->Position())
                                           : 0;
            };
            const float hitch = reach();
            // These 3.5 s put the moment well before the end of the history, which stops a second
            // before the rewind, and leave the car in a clearly different state.
            player.Wait(0.5);
            player.Set(pedal, false);
            player.Hold("Handbrake", 3);

            GoBackTo(time);
            EXPECT_LT(Distance(Vehicle().Transform().Position(), place), 0.2f);
            // Pressed again before the first frame is stepped, since the car would lose speed
            // without the pedal.
            player.Set(pedal, true);
            player.Step(2);
            EXPECT_NEAR(Kmh(), speed, 2);
            EXPECT_EQ(Gear(), gear);
            player.Wait(0.5);
            // In reverse both speeds are negative, so the quotient is positive either way and at
            // least 95 percent of the speed must remain.
            EXPECT_GT(Kmh() / speed, 0.95f);
            EXPECT_NEAR(reach(), hitch, 0.1f);
            player.Set(pedal, false);
        }
    }
}

TEST_F(RewindTest, WhoWaitsInAMissionIsHitAboveWalkingPace) {
    for (auto [mission, car, person] : {std::tuple("first-fare", "taxi", "Passenger"),
                                        {"two-fares", "taxi", "Worker"},
                                        {"line-one", "bus", "Bystander"}}) {
        SCOPED_TRACE(mission);
        Enter(mission, car);
        const Transform& waiting = scenes.FindObject(person)->Transform(); // faces the road
        // A quarter turn from the way the person faces gives the direction along the road. The car
        // starts 9 m before the person on that line, slightly above the ground.
        const Quaternion along = waiting.Rotation() * Quaternion::Euler(0, 90, 0);
        const Vector3 start = waiting.Position() + along * Vector3{0, 0.1f, -9};
        // One speed on either side of the 11 km/h checked below. The slow pass comes first,
        // because the fast one ends in a rewind.
        for (float kmh : {9.f, 13.f}) {
            Vehicle().PlaceAt(start, along);
            player.Wait(1);
            // Adds up the way frame by frame: 9 km/h is 2.5 m/s, so the 9 m take 3.6 s. The speed
            // is set anew in each frame, so that neither friction nor contact slows the car, and
            // the loop ends early once a rewind starts.
            for (float way = 0; way < 9 && !Moment::isRewinding;
                 way += kmh / 3.6f * float(Player::frameTime)) {
                Vehicle().Body()->SetVelocity(along * Vector3::Forward() * (kmh / 3.6f));
                player.Step();
            }
            EXPECT_EQ(Moment::isRewinding, kmh > 11) << kmh;
        }
        player.WaitFor("UITimeRewindHud");
        EXPECT_TRUE(player.Sees("UIFailScreenPedestrian"));
        // One and not two: the slow touch does not count as a hit.
        EXPECT_EQ(Mission().pedestriansHit, 1);
        // Leaves the rewind, so the next mission does not start inside it.
        DriveOn();
    }
}

TEST_F(RewindTest, TheCameraStaysBehindACarThatGoesBack) {
    DriveOff();
    player.Hold("Throttle", 6);
    Open();
    player.Set("MoveLeft", true);
    float nearest = 100;
    // Scrubs back with the key held, nearly to the start of the history, and keeps the smallest
    // depth at which the camera sees the car. A car that came too close or fell behind the camera
    // would pull it below 3.
    while (Now() > Recorder().RecordingStartTime() + 0.1f) {
        player.Step();
        nearest = std::min(nearest, Camera::Main()->WorldToViewport(Position()).z);
    }
    EXPECT_GT(nearest, 3);
}

TEST_F(RewindTest, AConeStandsAgainAndAGateIsOpenAgain) {
    Enter("ring-race");
    const Vector3 place = Position() + Vehicle().Transform().Forward() * 25;
    Handle<SceneObject> cone = resources.Load<Template>("Town/Props/Cone")->Create(place, {});
    // The cone gets its recorder here, so its place and rotation have a history from the start of
    // the test.
    cone->Add<RigidbodyStateRecorder>();
    const Gate gate = Gates().front();
    driver.speed = 80;
    DriveThrough({GroundPose::Of(gate->Object())});
    // The drive has to end before 29 s: the history reaches back some 30 s, and the moment at 1 s
    // must still be in it.
    ASSERT_TRUE(gate->IsVisited && Distance(cone->Transform().Position(), place) > 1 && Now() < 29);
    EXPECT_TRUE(player.Sees("1 / 12"));

    GoBackTo(1);
    player.Wait(1);
    EXPECT_LT(Distance(cone->Transform().Position(), place), 0.01f);
    EXPECT_TRUE(!gate->IsVisited && player.Sees("0 / 12"));
    // Driving the same way again shows that the gate and the cone react as they did the first
    // time, and do not just look restored.
    DriveThrough({GroundPose::Of(gate->Object())});
    EXPECT_TRUE(player.Sees("1 / 12") && Distance(cone->Transform().Position(), place) > 1);
}

TEST_F(RewindTest, ABayThatIsNotDueYetLooksAsAtFirst) {
    Enter("eggs", "van");
    // The paths of the renderers found below the bay stand for its look, so two looks can be
    // compared as lists.
    auto look = [] {
        std::vector<std::string> seen;
        for (const auto& part : scenes.Find<PrecisionParkingElement>()->Object().GetAllBelow<Renderer>())
            seen.push_back(part->Object().Path());
        return seen;
    };
    // Jumps through the gates in order with half a second at each, which makes the bay due.
    auto passGates = [&] {
        for (const Gate& gate : Gates()) {
            Vehicle().PlaceAt(gate->Transform().ToWorld({0, 0.1f, 0}), gate->Transform().Rotation());
            player.Wait(0.5);
        }
    };
    player.Wait(1);
    const float before = Now();
    const auto first = look();
    passGates();
    const auto due = look();
    // Makes sure that the bay does change when it is due. Without this, the comparisons after the
    // rewind could pass with nothing to restore.
    EXPECT_GT(due.size(), first.size());
    GoBackTo(before);
    EXPECT_EQ(look(), first);
    // The second pass must give the same look as the first, so the rewind may not leave the bay
    // stuck in its early state.
    passGates();
    EXPECT_EQ(look(), due);
}

TEST_F(RewindTest, WhatTheTownLostStandsAgainAfterAPaidRewindAndARestart) {
    Enter("ring-race");
    SetMoney("Gold", 1000);
    const Vector3 place = Position() + Vehicle().Transform().Forward() * 20;
    // Unlike the cone above, the bin is given no recorder by the test. It still has to come back,
    // after a paid rewind as well as after a restart.
    Handle<SceneObject> bin = resources.Load<Template>("Town/Props/Bin")->Create(place, {});
    auto isHome = [&] { return Distance(bin->Transform().Position(), place) < 0.05f; };
    auto knock = [&] {
        player.Hold("Throttle", 4);
        EXPECT_FALSE(isHome());
    };
    knock();
    Open();
    // Scrubbing goes 3 s back for each second held, so this covers 9 s. That is more than the 4 s
    // driven and leads to a moment before the bin was hit.
    player.Hold("MoveLeft", 3);
    DriveOn();
    player.Wait(0.5);
    EXPECT_TRUE(isHome() && Money("Gold") < 1000);
    knock();
    Restart();
    EXPECT_TRUE(isHome());
}

TEST_F(RewindTest, AFoundKeyLiesThereAgain) {
    Enter("lost-keys");
    Handle<TreasureTrigger> key;
    player.WaitUntil("a key on the ground",
                     [&] { return (key = scenes.Find<TreasureTrigger>()) != nullptr; });
    // Half a second ahead of the clock. The loop waits a full second before it goes to the key, so
    // this moment lies after the key appeared and before it is found.
    const float before = Now() + 0.5f;
    // A reference to the objective's own count, so the reads below see it change with the find and
    // with the rewind.
    const int& found = FindLoadedObjective<TreasureHuntObjective>()->GetData().treasuresFound;
    // True when one of the views that track points in the navigation window has an item for this
    // key.
    auto isMarked = [&] {
        auto mark = key->treasure->GetBelow<NavigationPoint>(true);
        return std::ranges::any_of(NavigationWindow::Tracking(),
                                   [&](const auto& view) { return bool(view->ItemOf(*mark)); });
    };
    // The second run shows that a key brought back can be found again, and that the count goes to
    // 1 again and not to 2.
    for (int run = 1; run <= 2; ++run) {
        player.Wait(1);
        Vehicle().PlaceAt(key->Transform().Position(), {});
        player.WaitUntil("the find", [&] { return !key->treasure->IsActiveSelf(); });
        EXPECT_FALSE(isMarked());
        EXPECT_EQ(found, 1);
        GoBackTo(before);
        EXPECT_EQ(found, 0);
        player.Step(2);
        EXPECT_TRUE(key->treasure->IsActiveSelf() && isMarked());
        EXPECT_NEAR(key->effect->Transform().LocalScale().x, 1, 0.01f);
    }
}

TEST_F(RewindTest, TheClockShowsTheBestMedalThatIsStillOpen) {
    // The index of the first active medal, with 0 as the best. With none active it is the number
    // of medals, which fails the comparisons below.
    auto medal = [] {
        const auto& medals = scenes.Find<MedalTimeLimitIndicator>(true)->medals;
        return std::ranges::find_if(medals, &SceneObject::IsActive) - medals.begin();
    };
    for (auto [id, countsFaults] : {std::pair("kerbside", false), {"bakery-run", true}, {"cones", true}}) {
        SCOPED_TRACE(id);
        Enter(id);
        const auto medals = MissionFacts::Challenges(Mission());
        const float limit =
            medals.back()->objectivesComponent->GetFirstObjective<LotmarkTargetTimeObjective>()->timeLimit;
        // Puts the clock 3 s before the limit to save the wait. After one more second it stands 2
        // s before it, with the best medal still open.
        SharedProperties::ElapsedTime()->SetValue(limit - 3);
        player.Wait(1);
        EXPECT_EQ(medal(), 0);
        // Faults cost the best medal only in the missions that count them, so kerbside must stay
        // at 0.
        ComfortPointsConfig::Get()->NegativePoints()->SetValue(10);
        player.Step();
        EXPECT_EQ(medal(), countsFaults ? 1 : 0);
        // The faults came about 2 s before the limit, and this moment is half a second earlier.
        // The medal can only return if the faults are taken back with the clock.
        GoBackTo(limit - 2.5f);
        player.Step(2);
        EXPECT_EQ(medal(), 0);
        WaitTill(limit + 0.5f);
        EXPECT_EQ(medal(), 1);
        // This time the medal was lost by the clock alone, and going back below the limit must
        // open it again.
        GoBackTo(limit - 1);
        player.Step(2);
        EXPECT_EQ(medal(), 0);
    }
}

TEST_F(RewindTest, TrafficAndPeopleGoBackAndOnAgain) {
    DriveOff();
    // Who walks where nobody looks may go home meanwhile, so they may come anywhere.
    GameplayState::Instance()->LocalNavMeshManager->config->spawnInViewDistance = 0;
    const Transform& spot = Places::Find("TownSquare.mark")->Transform();
    Vehicle().PlaceAt(spot.Position(), spot.Rotation());
    TrafficSystem::TrafficManager& traffic = TrafficSystem::TrafficManager::Instance();
    traffic.Activate();
    player.Wait(20);
    auto places = [&] {
        std::vector<std::pair<Handle<Component>, Vector3>> all;
        for (const auto& car : traffic.ActiveTrafficBehaviours())
            all.emplace_back(car, car->Transform().Position());
        return all;
    };
    // The fixed seed gives the same waits in every run, so a failing round can be repeated.
    Random chance(7);
    for (int round = 0; round < 20; ++round) {
        // Who has come since the clock's last tick is not there yet at its time.
        const auto known = places();
        player.Step();
        auto cars = places();
        std::erase_if(cars, [&](const auto& car) {
            return std::ranges::count(known, car.first, &std::pair<Handle<Component>, Vector3>::first) == 0;
        });
        const float time = Now();
        auto people = decltype(places())();
        for (const auto& person : scenes.FindAll<BaseNavMeshAgent>())
            people.emplace_back(person, person->Position());
        ASSERT_TRUE(cars.size() > 2 && people.size() > 2);
        // Gone just after the moment, its last sample is older than that.
        const auto gone = traffic.ActiveTrafficBehaviours()[std::size_t(round) % cars.size()];
        traffic.DisableEntity(*gone);
        // At least 1.5 s, since the history ends a second before the rewind and would not reach
        // the noted moment otherwise.
        player.Wait(chance.Range(1.5f, 8.0f));
        GoBackTo(time);
        // The car taken out must be active again as well. It may be up to 1.5 m off, as its last
        // sample is older than the moment, while the others have 0.3 m.
        for (const auto& [car, place] : cars) {
            const float off = Distance(car->Transform().Position(), place);
            EXPECT_TRUE(car->IsActive() && off < (car == gone ? 1.5f : 0.3f))
                << round << ", metres off: " << off;
        }
        auto isBack = [](const auto& each) {
            return Distance(each.first->Transform().Position(), each.second) < 0.3f;
        };
        // More than half is enough, as people out of sight may be put elsewhere. With 9 people at
        // least 5 have to be back within 0.3 m.
        EXPECT_GT(std::ranges::count_if(people, isBack), std::ssize(people) / 2) << round;
        player.Wait(chance.Range(0.5f, 4.0f));
    }
    const auto before = places();
    // After twenty rewinds the traffic must still flow. Cars that were left standing would show up
    // here as active and within 10 m of their old place.
    player.Wait(90);
    // One may have waited so long to turn left.
    EXPECT_LE(std::ranges::count_if(before,
                                    [](const auto& each) {
                                        return each.first->IsActive() &&
                                               Distance(each.first->Transform().Position(), each.second) < 10;
                                    }),
              1);

    Open();
    // In free driving there is nothing to pay and nothing to fail, so the panel and the exit are
    // left out, and the back key drives on instead.
    EXPECT_TRUE(!Hud().infoPanel->IsActive() && !player.Sees("rewind.exit"));
    player.Back();
    EXPECT_FALSE(Moment::isRewinding) << "the back key drives on";
    player.Wait(0.5);
    EXPECT_FALSE(Core::UI()->GetCurrentFocusedWindow());
}

TEST_F(RewindTest, ARestartEndsARewindAndOnlyExitFailsAfterAHit) {
    Enter("ring-race");
    // The restart comes once shortly after the hit and once well into the rewind, and has to end
    // it cleanly in both cases.
    for (double into : {0.2, 1.0}) {
        player.Hold("Throttle", 4);
        // Two hits at the same moment must lead to one rewind that a single restart can end.
        AddPersonInCar(), AddPersonInCar();
        player.Wait(into);
        ASSERT_TRUE(Moment::isRewinding);
        // The hit comes just after 4 s of driving and the history ends a second before it, at
        // about 3.1.
        EXPECT_NEAR(Recorder().RecordingEndTime(), 3.1f, 0.2f);
        Restart();
        EXPECT_LT(Vehicle().Body()->Velocity().Length(), 0.5f);
        // A body left kinematic would not respond to the engine, so the new run has to start with
        // that switched off.
        EXPECT_TRUE(Now() < 0.1f && Hud().IsHidden() && Mission().IsStarted() &&
                    !Vehicle().Body()->IsKinematic());
    }
    player.Hold("Throttle", 3);
    AddPersonInCar();
    player.WaitFor("UITimeRewindHud");
    player.Wait(1.5);
    EXPECT_TRUE(player.Sees("UIFailScreenPedestrian"));
    // After a hit, leaving means failing, so a popup asks first and its second button confirms.
    Exit();
    player.WaitFor("UIPopupWindow");
    player.Press("Button2");
    player.Wait(1);
    EXPECT_TRUE(Mission().failCase == "hit_pedestrian" && player.Sees("UIFailScreenPedestrian"));
    // Once the mission has failed, the command must not start a rewind: the recorder stays idle.
    GameplayCommands::StartTimeRewind();
    EXPECT_EQ(Recorder().recorderState, RecorderState::Idle);
}

TEST_F(RewindTest, AVideoPaysAndTakesTimeOffTheClock) {
    Enter("ring-race");
    auto prices = Core::Config()->GetDeserializedPropertyTree<RewindPricesConfig>("RewindPrices_Standard");
    // The prices are changed on the object that the config hands out, so this has to happen before
    // the rewind opens.
    prices->videoAsPrice = true;
    prices->videoKey = "videoForCrate";
    prices->timeGainAfterVideoRewind = 5;
    WaitTill(12);
    const auto gold = Money("Gold");
    Open();
    DriveOn();
    player.WaitUntil("the video's end", [] { return !Moment::isRewinding; });
    // The history ends at about 11.2 s, and the video takes 5 s off that: 6.2. What lies before
    // the new time can no longer be chosen, so the start of the history moves up with it.
    EXPECT_NEAR(Now(), 6.2f, 0.3f);
    EXPECT_TRUE(Money("Gold") == gold && Recorder().RecordingStartTime() > 5.9f);
}

TEST_F(RewindTest, RecordingAndShowingAreCheap) {
    DriveOff();
    TrafficSystem::TrafficManager::Instance().Activate();
    // Fifty more recorded objects on top of the traffic, a metre apart and high up, so that the
    // cost is measured under load.
    for (float i = 0; i < 50; ++i)
        resources.Load<Template>("Town/Props/Cone")->Create({i, 200, 0}, {})->Add<RigidbodyStateRecorder>();
    player.Wait(40);
    auto recorders = scenes.FindAll<ObjectStateRecorder>(true);
    // The mean over 500 rounds. std::clock counts processor time, so waiting for other programs
    // adds little to the result.
    auto microseconds = [&](auto work) {
        constexpr int rounds = 500;
        std::clock_t start = std::clock();
        for (int i = 1; i <= rounds; ++i) work(float(i));
        return double(std::clock() - start) / CLOCKS_PER_SEC * 1e6 / rounds;
    };
    const float now = Now();
    GameplayCommands::StartTimeRewind();
    player.WaitFor("UITimeRewindHud");
    // The rounds go back in steps of 0.05 s, 25 s in total, and so show a different moment each
    // time within the 30 s kept.
    double showing = microseconds([&](float i) { Recorder().SetTime(now - i * 0.05f); });
    // The rewind is ended before recording is measured. The sample times then rise from the noted
    // time by a sixtieth of a second a round, in the order in which a game would add them.
    Recorder().UndoRewind();
    double recording = microseconds([&](float i) {
        for (const auto& recorder : recorders) recorder->RecordFrame(now + i / 60);
    });
    std::cout << recorders.size() << " recorders: " << recording << " µs a frame, " << showing
              << " µs a moment\n";
    EXPECT_LT(recording, 100);
    EXPECT_LT(showing, 2000);
}

TEST_F(RewindTest, ScrubbingIsAsFastAtAnyFrameRate) {
    Enter("bakery-run");
    WaitTill(12);
    for (int rate : {30, 144}) {
        Open();
        const float end = Now();
        player.Set("MoveLeft", true);
        // The number of frames times their length is one second at either rate, so the way
        // scrubbed must be the same 3 s. A step per frame would go almost five times as far at 144
        // as at 30.
        for (int frame = 0; frame < rate; ++frame) Frame::Run(1.0 / rate);
        player.Set("MoveLeft", false);
        EXPECT_NEAR(end - Now(), 3, 0.3f) << rate;
        Exit();
    }
}

// A suite of its own, so that the pictures can be chosen or left out by name. They are meant to be
// looked at, and the test compares none of them itself.
class LongRewindPictures : public RewindTest {};

TEST_F(LongRewindPictures, HudAndGhosts) {
    DriveOff();
    player.Hold("Throttle", 3);
    Open();
    player.Inspect("UITimeRewindHud");
    player.Picture("rewind-free");
    DriveOn();
    Enter("ring-race");
    player.Wait(2);
    player.Picture("ghosts");
    scenes.Find<Weather::DayNightCycle>()->SetCurrentTime(0.6f);
    player.Wait(1);
    player.Picture("ghosts-night");
    Open();
    player.Picture("rewind-priced");
    // A 4:3 screen leaves less width for the window, and Arabic runs from right to left, so the
    // two together try the layout hardest.
    Screen::SetResolution(1024, 768, false);
    Core::Localization()->SetActiveLanguage("Arabic");
    player.Wait(0.5);
    player.Picture("rewind-arabic");
}

TEST(RewindHistory, OldSamplesAndChangesMakeRoom) {
    // Feeds an hour of seconds into both stores. The ring keeps its last ten samples, 3590 to
    // 3599, while the tracker notes a value that changes every two seconds and is told to keep 30
    // s.
    SampleRing<KordynStateRecord> ring;
    ring.SetCapacity(10);
    ValueChangeTracker<int> tracker;
    for (int second = 0; second < 3600; ++second) {
        ring.Add(float(second));
        tracker.Track(float(second), second / 2, 30);
    }
    EXPECT_LT(tracker.Count(), 30u);
    // At 3569.5 s the value is 3569 / 2 = 1784, set at 3568. That change is older than 30 s but
    // has to be kept, because it still holds at the start of the window.
    EXPECT_EQ(tracker.GetValue(3569.5f), 1784);
    // A time before the oldest sample gives the oldest, and one after the newest gives the newest,
    // both with progress 0. In between, 3594.25 gives sample 3594 and a quarter of the way to the
    // next.
    for (auto [time, sample, progress] :
         {std::tuple(0.f, 3590.f, 0.f), {3594.25f, 3594, 0.25f}, {4000, 3599, 0}}) {
        EXPECT_EQ(SampledAt(ring, time).record.frameTime, sample);
        EXPECT_EQ(SampledAt(ring, time).progress, progress);
    }
    // Cutting at 3594.5 removes 3595 and later, so 3594 is the newest. The tracker's last value is
    // then 3594 / 2 = 1797, which holds for later times too.
    ring.DropAfter(3594.5f);
    tracker.RemoveToTime(3594);
    EXPECT_TRUE(ring.Newest().frameTime == 3594 && tracker.GetValue(4000) == 1797);
}

} // namespace
} // namespace Lotmark
