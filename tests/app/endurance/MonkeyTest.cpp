/*
 * Sets a player who acts at random loose on the running game, and fails if a currency falls below
 * zero, if the game starts to quit, or if he cannot get back to driving. The game is first brought
 * to a level, with a career and means worked out from the seed. Then rounds of random deeds
 * alternate with a return to the wheel and the raising of the day's end. Meanwhile subscriptions
 * watch the log, the store and the windows, and his last deeds are printed with what they report.
 * The same loop also drives two players in one room at once.
 */
#include "tests/app/endurance/Monkey.h"

#include "engine/device/OutsideScreen.h"
#include "game/common/Moment.h"
#include "game/common/util/AppTime.h"
#include "game/flow/states/CarLock.h"
#include "game/flow/states/LoadingCover.h"
#include "game/garage/cars/GarageCarList.h"
#include "game/missions/finish/VehicleVisualPlacement.h"
#include "game/world/triggers/GarageTrigger.h"
#include "pluginmanager/common/Surroundings.h"
#include "tests/app/career/CareerTest.h"
#include "tests/app/endurance/Fate.h"
#include "tests/app/session/RoomTest.h"
#include "tests/support/player/MilestonePrompts.h"
#include "tests/support/player/Sight.h"

#include <set>

namespace Lotmark {

namespace {

using namespace engine;

// What is static serves in a second player's orders too.
class MonkeyTest : public CareerTest, public testing::WithParamInterface<int> {
public:
    // He must break nothing, and find back to the wheel every two minutes. Then a day ends.
    static void LetLoose(Player& player, int seed, double seconds, bool meetsFate = false) {
        Monkey monkey(player, seed);
        // What is already open goes into met by hand, since WindowShown tells only of windows
        // shown after the subscription.
        std::set<std::string> complaints, windows, met;
        for (const auto& window : Core::UI()->GetWindows()) {
            if (!window->IsHidden()) met.insert(window->Key());
        }
        // A text is printed once: insertion fails for one that is already in the set. The handlers
        // hold references to the locals above, so they are declared after them and are destroyed
        // before them.
        Subscription watchingLog = LineLogged.Add([&](const LogLine& line) {
            if (line.kind == LogKind::Info || !complaints.insert(line.text).second) return;
            std::cout << line.text << "\nafter\n" << monkey.LastDeeds() << std::flush;
        });
        Subscription watchingMoney =
            Core::Store()->CurrencyCountChanged.Add([&](const std::string& currency, std::int64_t count) {
                EXPECT_GE(count, 0) << currency << " after\n" << monkey.LastDeeds();
            });
        Subscription watchingWindows =
            Core::UI()->WindowShown.Add([&](const Handle<Nembrio::UI::IWindow>& window) {
                met.insert(window->Key());
                // Listed anew whenever a window is shown, so that those created since the start
                // are counted too.
                for (const auto& each : Core::UI()->GetWindows<Nembrio::UI::Window>()) {
                    if (!each->IsPoolOrigin()) windows.insert(each->Key());
                }
            });
        constexpr double betweenChecks = 120; // seconds
        // The end is looked at only between rounds, so a round once begun runs out its two
        // minutes, and the way back comes on top. With 360 seconds at most three rounds begin.
        for (double end = Clock::UnscaledTime() + seconds; Clock::UnscaledTime() < end;) {
            for (double check = Clock::UnscaledTime() + betweenChecks; Clock::UnscaledTime() < check;) {
                // About one turn in 25 puts him somewhere. Fate draws from the same chance, but
                // only when it is wanted, so a run without it uses up no number for it.
                monkey.chance.Value() < 0.04f ? PutSomewhere(monkey) : monkey.Act();
                if (meetsFate && monkey.chance.Value() < 0.02f)
                    monkey.Note(Fate::Strike(player, monkey.chance));
                ASSERT_FALSE(application.IsQuitting()) << monkey.LastDeeds();
            }
            // A fatal failure leaves only the function it occurs in. Without this the next round
            // would start from wherever he is stuck.
            ASSERT_NO_FATAL_FAILURE(GoBackToTheWheel(monkey));
            Misc::AppTime::OnDayEnded.Raise();
        }
        std::vector<std::string> missed;
        // Both ranges have to be sorted, which std::set sees to. The outcome is printed and fails
        // nothing.
        std::ranges::set_difference(windows, met, std::back_inserter(missed));
        std::cout << "Windows that he never met: " << Join(missed, " ") << "\n";
    }

protected:
    // The seed also says how far the player has come, and what he owns. With 0 he is new, and has lessons.
    void Arrive() {
        milestonesOpenByThemselves = true;
        noTickets.End();
        hasLessons = GetParam() == 0;
        hasLessons ? Begin() : Begin([this] { GiveCareer(); });
        PressDrive();
        WaitForLevel();
    }

private:
    void GiveCareer() const {
        // Lies between 3 and the last index, for any seed. Were there 40 missions, seed 11 would
        // give 3 + 77 % 37 = 6.
        const std::size_t won = 3 + std::size_t(GetParam()) * 7 % (Career().size() - 3);
        OpenCareerUpTo(Career()[won].id);
        // One more than won, so that he also owns the car for the mission at that index.
        for (const CareerMission& mission : std::span(Career()).first(won + 1)) {
            if (mission.car != "trainer" && mission.car != "truck")
                Core::Store()->UnlockStoreItem(mission.car);
        }
        // Even seeds stop here with no money added. Odd ones get 20,000 gold and 30 of each other
        // currency.
        if (GetParam() % 2 == 0) return;
        for (const std::string& currency : Core::Store()->GetAllCurrencyIDs())
            Core::Store()->AddCurrency(currency, currency == "Gold" ? 20'000 : 30);
    }

    static bool IsLoading() {
        return Core::States()->IsSwitchingState() || LoadingCover::IsUp() ||
               (GameplayState::Instance() && Loader().IsLoading());
    }
    static bool CanDrive() {
        // Both the leave to move the car and the goal of GoBackToTheWheel, so a condition added
        // here changes both. The instance is tested first because the car lock is reached through
        // it.
        return GameplayState::Instance() && !IsLoading() && !OutsideScreen::IsAnyOpen() && Car() &&
               Monkey::FocusedWindow().empty() && !GameplayState::Instance()->carLock->IsHeld() &&
               !Moment::isCountingDown;
    }

    // By himself he would hardly ever halt on a mark, or come to a mission's end.
    static void PutSomewhere(Monkey& monkey) {
        if (!CanDrive()) return LeadOn(monkey);
        if (!Moment::isOpenWorld) return PutThroughMission(monkey);
        std::vector<Handle<StayInsideTrigger>> marks = scenes.FindAll<StayInsideTrigger>();
        std::erase_if(marks, [](const auto& mark) { return !mark->Enabled(); });
        const auto mark = marks[std::size_t(monkey.chance.Range(0, int(marks.size())))];
        // Noted before the car is moved, so that a complaint raised by the move is printed with
        // its place.
        monkey.Note("is put on " + mark->Object().Path());
        monkey.LetGo();
        Car()->PlaceAt(mark->Transform().Position(), mark->Transform().Rotation());
        monkey.player.Wait(monkey.chance.Range(0.5f, 3.f));
        if (monkey.chance.Value() < 0.5f) LeadOn(monkey);
    }

    static void PutThroughMission(Monkey& monkey) {
        if (monkey.chance.Value() < 0.5f || !LevelsConfigHelper::LoadedMission()->IsStarted()) return;
        monkey.Note("is put through the gates");
        auto gates = scenes.FindAll<Waypoint>(true);
        std::ranges::sort(gates, {}, [](const Handle<Waypoint>& gate) { return gate->index; });
        // The game runs on during the waits, so a gate may vanish or the mission end between two
        // steps. Each gate is therefore looked at just before its turn, and passed over if it no
        // longer serves.
        for (const Handle<Waypoint>& gate : gates) {
            if (!gate || !gate->IsActive() || !CanDrive()) continue;
            Car()->PlaceAt(gate->Transform().Position(), gate->Transform().Rotation());
            monkey.player.Wait(monkey.chance.Value() < 0.7f ? 0.1 : 6); // at some he has to stay
        }
        for (const auto& bay : scenes.FindAll<VehicleVisualPlacement>()) {
            // First askew and then straight, so the car is left in line with the outline.
            for (float askew : {20.f, 0.f}) { // degrees
                if (!bay || !bay->CabOutline() || !CanDrive()) continue;
                const Transform& outline = bay->CabOutline()->Transform();
                Car()->PlaceAt(outline.Position(), outline.Rotation() * Quaternion::Euler(0, askew, 0));
                monkey.player.Wait(2);
            }
        }
    }

    // From a mission's panel into the mission, and from a garage's hall to the parts of a car.
    static void LeadOn(Monkey& monkey) {
        // The order matters: the focused window is read anew at each step, so a click that opens
        // the next window in the list is followed up in the same call.
        constexpr std::pair<std::string_view, std::string_view> steps[] = {{"UIMissionPanel", "Start"},
                                                                           {"GarageWindow", "Bay1"},
                                                                           {"UICarFocusWindow", "Customise"},
                                                                           {"CarCustomizePanel", "Rims"}};
        for (auto [window, control] : steps) {
            if (Monkey::FocusedWindow() == window && monkey.ClickOn(control)) monkey.player.Wait(2);
        }
    }

    // Some places want an answer instead: a ticket must be paid and a bay be chosen, and a garage's overview
    // is left by its button, as the key offers to quit there.
    static void GoBackToTheWheel(Monkey& monkey) {
        monkey.LetGo();
        monkey.player.Use(InputDevice::Mouse);
        // Gives up after 25 looks at least 1.7 seconds apart. A turn may press nothing: while the
        // countdown runs with no window and no map open, waiting is enough.
        for (int presses = 0; presses < 25; ++presses) {
            monkey.player.Wait(1.7);
            monkey.player.WaitUntil("the load", [] { return !IsLoading(); });
            if (CanDrive()) return;
            const std::string window = Monkey::FocusedWindow();
            if (window == "UITicketWindow")
                monkey.player.Press("Pay");
            else if (window == "UIPopupWindow" && GameplayState::Instance() && Shows("UITimeRewindHud"))
                monkey.player.Press("Button2"); // the key takes back the question whether to lose
            else if (window == "GarageWindow" && !Shows("UINavigationMap"))
                monkey.player.Press(
                    Garage::GarageCarList::State() == Garage::GarageState::SlotSelect ? "Bay1" : "DriveOut");
            else if (!GameplayState::Instance() || !window.empty() || !Moment::isCountingDown ||
                     Shows("UINavigationMap")) // which holds up the countdown
                monkey.player.Back();
        }
        FAIL() << "the back key does not lead to driving, after\n" << monkey.LastDeeds() << Sight::Tree();
    }
};

using LongMonkey = MonkeyTest;
using LongWaitMonkey = MonkeyTest;

TEST_P(LongMonkey, BreaksNothingInSixMinutes) {
    Arrive();
    LetLoose(player, GetParam(), 360);
}
// Seed 11 is past the lessons and, being odd, has money.
INSTANTIATE_TEST_SUITE_P(, LongMonkey, testing::Values(11));

TEST_P(LongWaitMonkey, BreaksNothingInAnHour) {
    Arrive();
    LetLoose(player, GetParam(), 3600, true);
}
// Seeds 0 to 9, of which only 0 is a new player with lessons.
INSTANTIATE_TEST_SUITE_P(, LongWaitMonkey, testing::Range(0, 10));

using LongWaitMonkeyAmongPartners = MonkeyTest;

TEST_P(LongWaitMonkeyAmongPartners, BreaksNothingInAnHour) {
    PM::Surroundings::Permit();
    Arrive();
    LetLoose(player, GetParam(), 3600, true);
}
INSTANTIATE_TEST_SUITE_P(, LongWaitMonkeyAmongPartners, testing::Range(0, 4));

using LongWaitMonkeys = RoomTest;

TEST_F(LongWaitMonkeys, BreakNothingInOneRoom) {
    constexpr double seconds = 360;
    JoinAndDriveOff();
    SecondPlayer other(player, Address());
    other.DriveOff();
    // The guest gets his orders first, and the host's own run starts on the next line. Their seeds
    // differ, so that they do not act alike.
    other.Begin([](Guest& he) { MonkeyTest::LetLoose(he.player, 1, seconds); });
    MonkeyTest::LetLoose(player, 2, seconds);
    other.Finish();
}

} // namespace

} // namespace Lotmark
