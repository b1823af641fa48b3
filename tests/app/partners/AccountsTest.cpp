/*
 * Signs the player in and out of a simulated platform from the profile window and checks the name,
 * picture, leaderboards and achievements that follow. The fixture permits the partners before the
 * game begins, and the tests then reach the profile through DriveOffAndOpenProfile. What the game
 * asked of the platform is read from the list of calls in SimulatedPlatform, which Count searches
 * by the beginning of each entry.
 */
#include "engine/base/Text.h"
#include "engine/device/OutsideScreen.h"
#include "framework/core/services/ILocalizationService.h"
#include "framework/core/services/IUIService.h"
#include "game/player/profile/ExperienceModule.h"
#include "game/player/profile/PlayerProfileManager.h"
#include "game/player/profile/UIPlayerProfileWindow.h"
#include "game/vehicles/PlayersCar.h"
#include "game/vehicles/entities/CompoundVehicle.h"
#include "pluginmanager/api/PluginManager.h"
#include "pluginmanager/common/Surroundings.h"
#include "pluginmanager/partners/SimulatedPlatform.h"

#include "tests/support/player/PlayerTest.h"
#include "tests/support/player/ProfileWindow.h"

namespace Lotmark {

using namespace engine;
using partners::SimulatedPlatform;

namespace {

class Accounts : public PlayerTest {
protected:
    // Runs before any Begin. The last test uses PlayerTest without this call and finds none of the
    // partners' buttons.
    Accounts() { PM::Surroundings::Permit(); }

    void DriveOffAndOpenProfile() {
        player.WaitFor("UIStartScreen");
        player.Press("Play");
        player.WaitFor("UIGameplayButtonsHUD");
        OpenProfile(player);
    }
    static std::ptrdiff_t Count(std::string_view call) {
        // Matches beginnings, so a shorter text counts more: "ReportProgress" covers reports for
        // all milestones, whatever value follows.
        return std::ranges::count_if(SimulatedPlatform::Get().calls,
                                     [&](const std::string& each) { return each.starts_with(call); });
    }
    void WaitForProfile() {
        player.WaitUntil("the game", [] { return !OutsideScreen::IsAnyOpen(); });
        player.Step(3);
    }
};

} // namespace

TEST_F(Accounts, WhoSignsInBearsHisNameAndPictureUntilHeSignsOut) {
    // Listens from before the first start until the end, so that the search for the token covers
    // both sessions.
    LogCollector log;
    Begin();
    DriveOffAndOpenProfile();
    const std::string before = ExperienceModule::GetPlayername();
    // Looks up the window at each call, because StopCore and Begin come in between and a window
    // kept from the first session would no longer be the one shown.
    auto picture = [] {
        return Core::UI()->GetWindow<UIPlayerProfileWindow>()->playerImage->OverrideSprite();
    };
    player.Press("SignIn");
    player.Press("NotNow");
    WaitForProfile();
    EXPECT_TRUE(player.Sees(before));
    player.Press("SignIn");
    player.Press("Yes");
    player.WaitUntil("his name", [&] { return player.Sees("Robin Hale"); });
    player.WaitUntil(
        "his picture", [&] { return picture() != nullptr; }, 5);
    player.GoTo("SignOut");
    // Takes the window through a 4:3, a very wide and a 16:9 screen, with a right-to-left language
    // in the wide one. English comes last, so the rest of the test goes on with it.
    for (auto [language, width, height] :
         {std::tuple{"German", 1024, 768}, {"Arabic", 1260, 540}, {"English", 1280, 720}}) {
        Screen::SetResolution(width, height, false);
        Core::Localization()->SetActiveLanguage(language);
        player.Step(3);
        player.Picture(std::string("partners/profile-") + language);
        player.Inspect("UIPlayerProfileWindow");
    }

    // The second session must know the player without another sign-in.
    StopCore();
    Begin();
    DriveOffAndOpenProfile();
    player.WaitUntil("his picture again", [&] { return player.Sees("Robin Hale") && picture(); });
    // Read while he is still signed in; after the sign-out there may be none left to search for.
    std::string token = PM::PluginManager::FacebookAccessToken();
    player.Press("SignOut");
    player.WaitUntil("the old name", [&] { return player.Sees(before); });
    EXPECT_FALSE(picture());
    // An empty token would make the search through the log below meaningless.
    EXPECT_FALSE(token.empty());
    for (const LogLine& line : log.Take()) EXPECT_FALSE(Contains(line.text, token)) << line.text;
}

TEST_F(Accounts, LeaderboardsOpenOnceTheGamepadHasSignedIn) {
    player.Use(InputDevice::Gamepad);
    Begin([] { ExperienceModule::SaveDistance(64'900); });
    DriveOffAndOpenProfile();
    player.Press("Leaderboards");
    player.Press("Yes");
    // The distance of 64,900 is in metres and is cut, not rounded: 64.9 km appears as 64.
    player.WaitUntil("the boards", [&] { return player.Sees("64 km"); });
    // The boards were asked for before the sign-in, and the answer to that question may open them
    // just once.
    EXPECT_EQ(Count("ShowLeaderboard"), 1);
    player.Press("Buttons/Back");
    WaitForProfile();
    player.Back();
    player.Wait(2);
    EXPECT_FALSE(OutsideScreen::IsAnyOpen()) << "no advert greets him";
    // After the platform's screen and the profile are closed, the gamepad must steer the car
    // again.
    Vector3 start = PlayersCar::Vehicle()->Transform().Position();
    player.Hold("Throttle", 3);
    EXPECT_GT((PlayersCar::Vehicle()->Transform().Position() - start).Length(), 3);
}

TEST_F(Accounts, MilestonesClaimedSignedOutCountWithTheNextSignIn) {
    Begin([] { PlayerProfileManager::SetPlayerMilestoneLevel(3); });
    DriveOffAndOpenProfile();
    player.Press("Achievements");
    // Nothing is reported while the question of signing in is still open.
    EXPECT_EQ(Count("ReportProgress"), 0);
    player.Press("Yes");
    player.WaitUntil("the achievements", [&] { return player.Sees("partners.done"); });
    // Level 3 stands for milestones 1 to 3, each reported as complete. A report may be repeated,
    // hence at least one.
    for (int i = 1; i <= 3; ++i)
        EXPECT_GE(Count("ReportProgress milestone." + std::to_string(i) + " 100"), 1);
    // The value is left out of the search, so even partial progress on the fourth would be found.
    EXPECT_EQ(Count("ReportProgress milestone.4"), 0);
    EXPECT_EQ(Count("AddSteps"), 0);
}

TEST_F(PlayerTest, AGameWithoutPartnersHasNoneOfTheirButtons) {
    Begin();
    player.WaitFor("UIStartScreen");
    player.Press("Play");
    player.WaitFor("UIGameplayButtonsHUD");
    OpenProfile(player);
    for (const char* button : {"partners.boards", "partners.achievements", "name.signIn"})
        EXPECT_FALSE(player.Sees(button)) << button;
}

} // namespace Lotmark
