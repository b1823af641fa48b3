/*
 * Plays the start of the career with simulated partners at work, and checks that adverts, videos,
 * the store page and the sign-in each give the game back. Adverts are looked for whenever a result
 * screen is left, through the hook that the whole career offers, and are counted across the days.
 * One test goes through the first missions and into a second day on each input device. The other
 * drives for a minute and adds up what the partners cost per frame.
 */
#include "engine/device/Device.h"
#include "engine/device/OutsideScreen.h"
#include "engine/scene/Times.h"
#include "framework/core/services/IActivityService.h"
#include "game/progression/crates/UILootOpenWindow.h"
#include "pluginmanager/api/PluginManager.h"
#include "pluginmanager/common/Surroundings.h"
#include "pluginmanager/partners/SimulatedLeadbolt.h"
#include "pluginmanager/partners/SimulatedMediation.h"
#include "pluginmanager/platform/MainParameters.h"
#include "pluginmanager/platform/PlatformPluginManager.h"
#include "tests/app/endurance/WholeCareer.h"

namespace Lotmark {

namespace {

using namespace engine;

// The beginning of the career as a new player meets it among partners.
class PartnersCareerTest : public WholeCareerTest {
protected:
    static constexpr std::size_t missions = 6;

    void BeginAmongPartners() {
        PM::Surroundings::Permit();
        // LeaveTheResult calls this after missions and jobs alike, so an advert that opens there
        // is closed and counted before the next step.
        leftResult = [this] { SeeAdverts(); };
        milestonesOpenByThemselves = true;
        Begin();
        KeepTheStreetsEmpty();
        player.WaitFor("UIStartScreen");
        // The parameters below are reached through the platform's manager, so they wait until the
        // partners are ready.
        player.WaitUntil("the partners", [] { return PM::PluginManager::IsPluginManagerReady(); });
        PM::ValueMap soon; // he need not play for ten minutes before the first
        soon.Set("DELAY_BEFORE_FIRST_AD_IN_FIRST_SESSION", Value::Of(std::string("0")));
        PM::PlatformPluginManager::Instance()->mainParameters->UpdateConfiguration(soon);
    }
    void PlayMissions() {
        TakeTheLessons();
        // With 3 lessons and 6 missions these are Career()[3] to Career()[5]. Career()[6] is left
        // for the second day.
        for (const CareerMission& next : std::span(Career()).subspan(lessons, missions - lessons)) {
            SCOPED_TRACE(next.id);
            Settle();
            EarnTheCar(next.car);
            PlayMission(next);
        }
    }

    // He looks at each, and has the game back within a second.
    void SeeAdverts() {
        // Looks again after each closing, so adverts in a row are all counted. With none open it
        // costs 1.5 seconds and counts nothing.
        for (player.Wait(1.5); OutsideScreen::IsAnyOpen(); player.Wait(1)) {
            const std::int64_t gold = Gold();
            player.Press("Close");
            ExpectTheGame();
            // Closing an advert must neither pay nor cost him gold.
            EXPECT_EQ(Gold(), gold);
            Write("  sees an advert " + std::to_string(++adverts));
        }
    }
    void ExpectTheGame() {
        player.WaitUntil("the game", [] { return !OutsideScreen::IsAnyOpen(); });
        player.Wait(1);
        EXPECT_FALSE(Core::Activity()->IsEntered());
        EXPECT_FALSE(application.IsPaused());
    }

    void ComeBackTheNextDay() {
        End();
        // Moved while the game is down, so that it begins on the new day.
        Clock::SetUtcNow(Clock::UtcNow() + TimeSpan::FromDays(1));
        const int seen = adverts;
        Begin();
        KeepTheStreetsEmpty();
        player.WaitFor("UIStartScreen");
        player.WaitUntil("the partners", [] { return PM::PluginManager::IsPluginManagerReady(); });
        player.Wait(5);
        SeeAdverts();
        player.Picture("partners/second-day");
        PressDrive();
        WaitForLevel();
        player.Wait(10);
        SeeAdverts();
        player.Picture("partners/second-day-town");
        // Start screen and town are taken together: with 4 adverts seen before, the count may
        // reach 5 but not 6.
        EXPECT_LE(adverts, seen + 1) << "more than one greets him";
    }

    void OpenACrateForAVideo(std::string_view crate) {
        player.Press(crate);
        player.WaitUntil("the video", [] { return OutsideScreen::IsAnyOpen(); });
        // Close is pressed a second after the video's full length. These videos do not go through
        // SeeAdverts, so they leave the count of adverts alone.
        player.Wait(partners::SimulatedMediation::Get().videoSeconds + 1);
        player.Press("Close");
        player.WaitFor("UILootOpenWindow");
        Answer("UILootOpenWindow");
    }

    int adverts = 0;
};

class LongPartnersCareer : public PartnersCareerTest, public testing::WithParamInterface<InputDevice> {
protected:
    // Chosen before the test's body runs, so that the first press already comes from this device.
    LongPartnersCareer() { player.Use(GetParam()); }
};
INSTANTIATE_TEST_SUITE_P(, LongPartnersCareer, EveryDevice(), DeviceName);

using LongPartnersCost = PartnersCareerTest;

} // namespace

TEST_F(LongPartnersCost, IsNextToNothingWhileHeDrives) {
    hasLessons = false;
    PM::Surroundings::Permit();
    DriveOffAt("kerbside");
    player.WaitUntil("the partners", [] { return PM::PluginManager::IsPluginManagerReady(); });
    // The first seconds after the partners are ready stay out of the measurement.
    player.Wait(5);
    Times::Measure();
    player.Wait(60);
    double cost = 0; // milliseconds a frame
    for (const std::string& line : Split(Times::Report(), "\n")) {
        bool isTheirs = Contains(line, " pluginmanager/") && !line.ends_with(".cpp");
        if (!isTheirs && !Contains(line, "GuiPass.cpp")) continue; // which only testers' screens need
        std::cout << line << "\n";
        // Reads the number at the start of the line and ignores the rest, so a chosen line has to
        // begin with its milliseconds. Two lines of 0.03 and 0.05 pass together, and a third of
        // 0.04 would break the limit.
        cost += std::stod(line);
    }
    EXPECT_LT(cost, 0.1);
}

TEST_P(LongPartnersCareer, BeginsAsWithoutThem) {
    // Set before the game begins, so that the adverts expected below do not hang on luck.
    partners::SimulatedMediation::Get().chance = partners::SimulatedLeadbolt::Get().chance = 1;
    BeginAmongPartners();

    player.Press("MoreGames");
    player.WaitUntil("more games", [&] { return player.Sees("Lantern Tide"); });
    player.Press("Lantern Tide");
    player.WaitUntil("its store page", [&] { return player.Sees("partners.install"); });
    player.Press("Buttons/Back");
    player.Wait(1);
    // Pressed only if something is still open, as Back may have led all the way out.
    if (OutsideScreen::IsAnyOpen()) player.Press("Close");
    ExpectTheGame();

    PressDrive();
    Write("", "seconds", "medal", "pay");
    PlayMissions();
    EXPECT_GE(adverts, 1);

    Settle();
    OpenFromSidePanel("Crates", "LootWindow");
    player.Wait(1);
    for (const char* crate : {"FreeCargo", "FreeSocial"}) OpenACrateForAVideo(crate);
    player.Press("LootWindow/Head/Back");
    Settle();
    OpenFromSidePanel("Profile", "UIPlayerProfileWindow");
    player.Press("SignIn");
    player.Press("Yes");
    player.WaitUntil("his name", [&] { return player.Sees("Robin Hale"); });
    player.Back();
    ExpectTheGame();
    // The car has to answer the throttle again once the sign-in is over.
    Vector3 start = Car()->Transform().Position();
    player.Hold("Throttle", 2);
    EXPECT_GT(Distance(Car()->Transform().Position(), start), 0.5);

    ComeBackTheNextDay();
    const CareerMission& next = Career()[missions];
    Settle();
    EarnTheCar(next.car);
    PlayMission(next);
    Settle();
    OpenFromSidePanel("Crates", "LootWindow");
    player.Wait(1);
    // The crate he opened the day before must offer its video again.
    OpenACrateForAVideo("FreeCargo");
    player.Press("LootWindow/Head/Back");
    Settle();
    OpenFromSidePanel("Profile", "UIPlayerProfileWindow");
    EXPECT_TRUE(player.Sees("Robin Hale")) << "he is still signed in";
}

} // namespace Lotmark
