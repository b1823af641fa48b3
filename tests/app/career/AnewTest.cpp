/*
 * Drives the game through a simulated player and checks that a mission run begins the same way
 * whatever came before it. The first test writes the state beside the level into a map of texts
 * once, after a restart, and compares later starts with that map after the garage, Restart and
 * Retry. The other tests hold single cases of old state meeting new: a countdown that begins while
 * he is away, giving up as time runs out, messages from before a pause, and a finished ghost that
 * is rewound.
 */
#include "engine/base/Text.h"
#include "engine/input/DeviceEvents.h"
#include "engine/reflect/Value.h"
#include "engine/scene/Application.h"
#include "engine/ui/EventDispatcher.h"
#include "game/garage/scene/GarageUtils.h"
#include "game/missions/scoring/ComfortPointsConfig.h"
#include "game/missions/ui/MissionFacts.h"
#include "game/multiplayer/missions/Contestant.h"
#include "game/rewind/ui/PedestrianRewindOnHit.h"
#include "game/rewind/ui/UITimeRewindHud.h"
#include "game/ui/messages/MessagesWindow.h"
#include "tests/app/career/CareerTest.h"
#include "tests/support/player/Sight.h"

namespace Lotmark {
namespace {

using namespace engine;

// What a run begins with: each temporary value, and the described fields of all that stands beside its level.
using Beginning = std::map<std::string, std::string>;

// The town lives on, the hour passes, and what is at rest keeps its last value.
bool DiffersAnyway(const std::string& name) {
    // A part counts wherever it stands in a key, and component keys read "path Class.field". The
    // blank after "Sun" thus asks for a path that ends in Sun, while "Scenery/" drops all that
    // hangs below such an object. A short new part can silence far more than was meant.
    constexpr const char* parts[] = {"Pool",    "Scenery/",      "LocalPedestrians", "Sun ",
                                     "Look ",   "Skidmarks ",    "/Smoke ",          "AudioSource.group",
                                     "Minimap", "LoadingWindow", "GoldCounter",      "timeRewindValue"};
    return std::ranges::any_of(parts, [&](const char* part) { return Contains(name, part); });
}

std::string NameOf(const SceneObject& object) {
    const std::string path = object.Path();
    // Without a slash, find gives npos, and substr would throw on it; the size gives an empty rest
    // instead. "Car 12/Body" becomes "Car/Body", and "Car 12" becomes "Car".
    const std::size_t end = std::min(path.find('/'), path.size());
    return path.starts_with("Car ") ? "Car" + path.substr(end) : path; // each has a number of its own
}

Beginning TakeBeginning() {
    Beginning found = {{"drag threshold", Format("{0}", EventDispatcher::Current()->DragThreshold())}};
    for (const auto& [key, property] : Core::Data()->GetProperties("")) found[key] = property->ToString();
    for (const Handle<Component>& each : scenes.FindAll<Component>()) {
        const SceneObject& object = each->Object();
        const std::string& scene = object.Scene().Path();
        if (scene.starts_with("Missions/") || Contains(scene, "Chunks/")) continue;
        // Objects with equal paths and classes share one key, and the last one found keeps it. So
        // of two cars only one is compared.
        const std::string name = Format("{0} {1}", NameOf(object), each->GetClass().ShortName());
        // This entry lets a component without described fields show up too when it comes or goes.
        found[name] = "active";
        for (const Field& field : each->GetClass().Fields())
            found[name + "." + field.name] = TextOfValue(*field.type, field.At(each->Data()));
    }
    std::erase_if(found, [](const auto& entry) { return DiffersAnyway(entry.first); });
    return found;
}

// Both directions are needed: a changed value gives a "was" and an "is" line, one that has
// vanished only "was", a new one only "is". Equal maps give an empty text, and a failed check
// prints the whole list.
std::string Differences(const Beginning& fresh, const Beginning& now) {
    std::string differences;
    auto compare = [&](const Beginning& these, const Beginning& others, const char* what) {
        for (const auto& [name, value] : these) {
            auto other = others.find(name);
            if (other == others.end() || other->second != value)
                differences += Format("{0} {1}: {2}\n", what, name, value);
        }
    };
    compare(fresh, now, "was");
    compare(now, fresh, "is");
    return differences;
}

class AnewTest : public CareerTest {
protected:
    // He holds his speed, pays for a rewind, and backs up with a flashing indicator.
    void DriveUnusually() {
        player.Hold("Throttle", 3);
        player.Tap("Cruise");
        player.Tap("Horn");
        player.Tap("Rewind");
        player.WaitFor("UITimeRewindHud");
        player.Tap("Submit");
        // Keys tapped before he has the wheel again would not reach the car, so the indicator
        // waits for the end of the rewind.
        player.WaitUntil("the wheel", Moment::PlayerDrives);
        player.Tap("BlinkLeft");
        player.Hold("Brake", 5);
    }
    // Doesn't wait for the result, so a test can still move the clock between the giving up and
    // its end.
    void GiveUp() {
        player.Tap("Pause");
        player.Press("GiveUp");
    }
};

TEST_F(AnewTest, NothingOfTheTownOrOfTheLastRunCountsInTheNext) {
    Begin([] {
        OpenCareerUpTo("eggs");
        Core::Store()->AddCurrency("Gold", 1000);
    });
    PressDrive();
    WaitForLevel();
    StartMission("bakery-run");
    Restart(); // so that the pause menu has been open
    // Taken from a restarted run, so the pause menu's traces are in it and don't count as
    // differences later.
    const Beginning fresh = TakeBeginning();

    GiveUp();
    WaitForResult();
    player.Wait(3);
    Continue();
    // These faults belong to the town: they must outlast the visit to the garage, yet leave no
    // trace in the mission that starts next.
    ComfortPointsConfig::Get()->NegativePoints()->SetValue(60);
    Garage::GarageUtils::OpenGarageOfDrivenCar();
    player.WaitFor("GarageWindow");
    player.Wait(1);
    Garage::GarageUtils::ReturnToGameFromGarage();
    WaitForLevel();
    EXPECT_EQ(ComfortPointsConfig::Get()->NegativePoints()->Value(), 60);

    StartMission("bakery-run");
    EXPECT_EQ(Differences(fresh, TakeBeginning()), "") << "after the garage";
    DriveUnusually();
    Restart();
    EXPECT_EQ(Differences(fresh, TakeBeginning()), "") << "after Restart";
    DriveUnusually();
    SetClock(10'000);
    WaitForResult();
    player.Press("Retry");
    WaitForGreen();
    EXPECT_EQ(Differences(fresh, TakeBeginning()), "") << "after Retry";
}

TEST_F(AnewTest, WhoIsAwayWhenTheCountdownBeginsFindsThePause) {
    ArriveAt({"bakery-run", "hatch"});
    player.Use(InputDevice::Gamepad);
    for (bool losesGamepad : {false, true}) {
        OpenPanel("bakery-run");
        // Start is pressed on the panel and Retry on the result that the first pass ends with, so
        // the way back to the town comes only after both.
        for (const char* button : {"Start", "Retry"}) {
            SCOPED_TRACE(button);
            player.Press(button);
            player.WaitUntil("the load", [] { return Loader().IsLoading(); });
            // Focus or gamepad goes while the level still loads, before there is a countdown to
            // pause.
            losesGamepad ? DeviceEvents::GamepadGone() : application.SetFocus(false);
            player.WaitFor("UIGameplayMenu");
            player.Wait(10);
            EXPECT_TRUE(Moment::isCountingDown);
            application.SetFocus(true);
            player.Back();
            WaitForGreen();
            // The ten seconds in the menu must not have run on the mission's clock.
            EXPECT_LT(SharedProperties::ElapsedTime()->Value(), 0.1f);
            GiveUp();
            WaitForResult();
            player.Wait(3);
        }
        Continue();
    }
}

TEST_F(AnewTest, WhoGivesUpTooLateSeesTheResult) {
    ArriveAt({"first-fare", "taxi"});
    const std::string own = Car()->VehicleID();
    StartMission("first-fare");
    GiveUp();
    // Time runs out after he has pressed GiveUp but before the result, and the run must then count
    // as lost by time.
    SetClock(10'000);
    WaitForResult();
    EXPECT_FALSE(Mission("first-fare").HasGivenUp());
    player.Wait(3);
    Continue();
    EXPECT_EQ(Car()->VehicleID(), own);

    StartMission("first-fare");
    const auto gold = MissionFacts::Challenges(Mission("first-fare")).back()->objectivesComponent;
    // One second past the time for gold, so a limit of 60 would give 61.
    SetClock(gold->GetFirstObjective<LotmarkTargetTimeObjective>()->timeLimit + 1);
    player.Wait(1);
    GiveUp();
    WaitForResult();
    player.Wait(3);
    EXPECT_EQ(Sight::Selected()->Object().Name(), "Leave");
}

TEST_F(AnewTest, NoTextComesWhenItIsNoLongerTrue) {
    ArriveAt({"bakery-run", "hatch"});
    OpenPanel("bakery-run");
    player.Press("Start");
    WaitForLevel();
    PedestrianRewindOnHit::RewindForHit("UIFailScreenPedestrian",
                                        *UITimeRewindHud::EndGameAnimationLocaleKey());
    WaitForGreen();
    player.Hold("Throttle", 2);
    player.Tap("Rewind");
    player.WaitFor("UITimeRewindHud");
    EXPECT_FALSE(player.Sees("UIFailScreenPedestrian"));
    player.Back();
    player.WaitUntil("the wheel", Moment::PlayerDrives);

    auto tell = [](const char* kind, const char* text) {
        auto message = Make<MessagePoints>();
        message->SetHeader(text);
        MessagesWindow::Init()->DisplayMessage(kind, message);
    };
    tell("PositivePoints", "camera.back");
    tell("NegativePoints", "camera.hood");
    // The second message was told right after the first. The pause must drop both, so that
    // "camera.top" shows at once and "camera.hood" doesn't follow when it ends.
    player.Tap("Pause");
    player.WaitFor("UIGameplayMenu");
    player.Back();
    player.WaitUntil("the wheel", Moment::PlayerDrives);
    tell("PositivePoints", "camera.top");
    EXPECT_TRUE(player.Sees("camera.top"));
    player.WaitUntil("its end", [&] { return !player.Sees("camera.top"); });
    player.Wait(0.5);
    EXPECT_FALSE(player.Sees("camera.hood"));
}

TEST(Contestants, AGhostThatHasFinishedDrivesAgainAfterARewind) {
    Contestant ghost, own;
    ghost.Pass(0, {}, 5);
    own.Pass(0, {}, 4);
    own.Pass(1, {}, 8);
    ghost.Finish(20);
    EXPECT_TRUE(ghost.IsAheadOf(own));
    // 15 lies before the finish at 20, so the finish is undone and only the pass at 5 remains. Own
    // has two passes, at 4 and 8, and leads again.
    ghost.GoBackTo(15);
    EXPECT_EQ(ghost.state, Contestant::State::RACING);
    EXPECT_TRUE(own.IsAheadOf(ghost));
}

} // namespace
} // namespace Lotmark
