/*
 * Walks through the screens of the simulated partners, mostly in a sampler scene with a button for
 * each of them. The fixture counts how often the game is paused, which tells a trip out of the
 * game from a screen that lies inside it. One test only takes pictures in three languages and
 * sizes. The last two follow an advert strip: one taken away by the press on it, and one covered
 * by a window of the game.
 */
#include "engine/base/Files.h"
#include "engine/device/Apps.h"
#include "engine/device/Device.h"
#include "engine/device/OutsideScreen.h"
#include "engine/device/SocialPlatform.h"
#include "framework/core/services/ILocalizationService.h"
#include "framework/ui/localization/ILanguage.h"
#include "pluginmanager/partners/PromotedGame.h"
#include "pluginmanager/partners/SimulatedGameServices.h"
#include "pluginmanager/partners/SimulatedMdotM.h"
#include "pluginmanager/partners/SimulatedMediation.h"

#include "tests/support/player/PlayerTest.h"

namespace Lotmark {

using namespace engine;

namespace {

// The sampler of all screens in which simulated partners show something.
class PartnerScreens : public DeviceTest {
protected:
    // Starts the services and loads the sampler directly, so these tests never pass the start
    // screen.
    PartnerScreens() {
        StartCore();
        Load("Partners/Sampler");
        // The event comes with true for a pause and false for its end. Adding the flag counts 1 or
        // 0, so only the beginnings are counted.
        pausing = application.paused.Add([this](bool isPaused) { pauses += isPaused; });
        player.Step(3);
    }

    void WaitForGame() {
        player.WaitUntil("the game", [] { return !OutsideScreen::IsAnyOpen(); });
        player.Step(2);
        EXPECT_FALSE(application.IsPaused());
    }
    // Counts the promoted games the simulated device holds as installed. Tests compare it with 1
    // after an installation and with 0 after a removal.
    std::size_t Installed() {
        return std::ranges::count_if(partners::PromotedGame::All(), [](const partners::PromotedGame& game) {
            return Device::Get<Apps>().IsInstalled(game.id);
        });
    }

    int pauses = 0;
    Subscription pausing;
};

// One with a cover, one without.
void SaveGames() {
    auto& services = partners::SimulatedGameServices::Get();
    // Both results are used without a check, so the picture must be among the content.
    Bytes cover = *ReadBytes(*folders.FindContent("Partners/Games/town.fiddlefox/16x9.png"));
    services.Commit({"first", "", {}}, {"Saved game at 12/24/2026 18:30:00", cover}, {1});
    services.Commit({"second", "", {}}, {"Saved game at 12/27/2026 09:05:00", {}}, {2});
}

INSTANTIATE_TEST_SUITE_P(, PartnerScreens, EveryDevice(), DeviceName);

} // namespace

TEST_P(PartnerScreens, AnAdvertLeadsToTheStoreAndBack) {
    player.Press("Module");
    player.Press("Look");
    player.Press("Install");
    EXPECT_EQ(Installed(), 1u);
    // This starts the installed game, so there are two ways back: Row/Back leaves the game, and
    // Buttons/Back leaves the store page below it.
    player.Press("Open");
    player.Press("Row/Back");
    player.Press("Buttons/Back");
    WaitForGame();
    EXPECT_EQ(pauses, 1) << "all of it is one trip out of the game";

    // The count stays at the 1 of the trip before, so this advert has not paused the game.
    player.Press("Interstitial");
    player.Press("Close");
    WaitForGame();
    EXPECT_EQ(pauses, 1) << "it lies inside the game";
}

TEST_P(PartnerScreens, AVideoIsSeenToItsEndOrLeft) {
    player.Press("Video");
    // The first video is left early and the second closed after 9 seconds. Each pauses the game
    // once, which gives the 2 below.
    player.Press("Leave");
    WaitForGame();
    player.Press("Video");
    player.Wait(9);
    player.Press("Close");
    WaitForGame();
    EXPECT_EQ(pauses, 2);
}

TEST_P(PartnerScreens, TheStripIsPressedInTheGame) {
    player.Press("ShowStrip");
    player.Press("AdvertStrip");
    // Showing the strip has not paused the game; only the press on it did, by opening the store.
    EXPECT_EQ(pauses, 1);
    player.Press("Install");
    player.Press("Remove");
    EXPECT_EQ(Installed(), 0u);
    player.Press("Buttons/Back");
    WaitForGame();
    player.Press("HideStrip");
}

TEST_P(PartnerScreens, ThePersonalPagesArePressedAndLeft) {
    player.Press("SignIn");
    // Two partners ask one after the other, so the same button is pressed twice.
    player.Press("Yes");
    player.Press("Yes");
    WaitForGame();
    EXPECT_EQ(pauses, 2) << "one for each of the two partners";
    player.Press("Boards");
    player.Press("board.cars");
    EXPECT_TRUE(player.Sees("Kenji Mori") && player.Sees("Cars crafted"));
    player.Press("Buttons/Back");
    for (const char* question : {"Post", "Invitation"}) {
        player.Press(question);
        player.Press("NotNow");
    }
    player.Press("SavedGames");
    EXPECT_TRUE(player.Sees("partners.noSavedGames"));
    player.Press("Buttons/Back");
    player.Press("Achievements");
    // Signing out is done from the open page and closes it too, as WaitForGame needs no further
    // press.
    player.Press("SignOut");
    WaitForGame();
    EXPECT_FALSE(Device::Get<SocialPlatform>().IsSignedIn());
    // Two pauses for signing in, then one each for Boards, Post, Invitation, SavedGames and
    // Achievements: 2 + 5 = 7.
    EXPECT_EQ(pauses, 7);
}

// Only pictures, to be looked at.
using LongPersonalPages = PlayerTest;

TEST_F(LongPersonalPages, LookRightInEachLanguage) {
    StartCore();
    Load("Partners/Sampler");
    player.Step(3);
    auto& platform = Device::Get<SocialPlatform>();
    // Opens a page, takes its picture and leaves by the button given. The language is part of the
    // name, as in partners/Boards-English, so the rounds do not overwrite each other.
    auto look = [&](const std::string& page, const char* wayOut) {
        player.Press(page);
        player.Step(5);
        player.Picture("partners/" + page + "-" + Core::Localization()->ActiveLanguage()->Name());
        player.Press(wayOut);
        player.Step(5);
    };
    // Each language has its own shape of screen: 1280 by 720 is 16:9, 1024 by 768 is 4:3, and 1260
    // by 540 is 21:9.
    for (auto [language, width, height] :
         {std::tuple{"English", 1280, 720}, {"German", 1024, 768}, {"Arabic", 1260, 540}}) {
        Screen::SetResolution(width, height, false);
        Core::Localization()->SetActiveLanguage(language);
        player.Step(4);
        // The round before left the player signed in, and the sign-in page has to appear again for
        // its picture.
        platform.SignOut();
        player.Press("SignIn");
        player.Step(5);
        player.Picture(std::string("partners/SignIn-") + language);
        player.Press("Yes");
        player.Press("Yes");
        // Reported after signing in and before the pages are opened, so that boards, achievements
        // and saved games have something to show.
        platform.ReportScore(64, "board.distance");
        platform.ReportProgress("milestone.1", 100);
        platform.ReportProgress("milestone.3", 100);
        SaveGames();
        for (const char* page : {"Boards", "Achievements", "SavedGames"}) look(page, "Buttons/Back");
        for (const char* page : {"Post", "Invitation"}) look(page, "NotNow");
    }
}

// This network takes its strip away with the press that leads to the store.
TEST_F(PlayerTest, APressedStripGoesAndItsStorePageOpensOnce) {
    StartCore();
    Load("Partners/Sampler");
    partners::SimulatedMdotM& mdotM = partners::SimulatedMdotM::Get();
    mdotM.chance = 1;
    int clicks = 0;
    Subscription clicked = mdotM.stripClicked.Add([&] { ++clicks; });
    mdotM.CreateStrip(partners::StripSize::Wide, partners::StripPlace::BottomCenter);
    mdotM.DestroyStrip();
    // Gives the strip the time to come after all, so its absence means that taking it back worked
    // and not that it is still on its way.
    player.Wait(1);
    EXPECT_FALSE(scenes.FindObject("AdvertStrip")) << "it was taken back before it came";
    mdotM.CreateStrip(partners::StripSize::Wide, partners::StripPlace::BottomCenter);
    player.Press("AdvertStrip");
    player.Press("Buttons/Back");
    // A second store page or a late click would show within this second: one Back has to be
    // enough, and one press may count once.
    player.Wait(1);
    EXPECT_EQ(clicks, 1);
    EXPECT_FALSE(OutsideScreen::IsAnyOpen() || scenes.FindObject("AdvertStrip"));
}

// Whatever opens over the start screen covers the strip too.
TEST_F(PlayerTest, AStripLiesUnderEveryDialog) {
    Begin();
    player.WaitFor("UIStartScreen");
    partners::SimulatedMediation& mediation = partners::SimulatedMediation::Get();
    mediation.chance = 1;
    mediation.Start("");
    mediation.LoadStrip(partners::StripSize::Standard, partners::StripPlace::BottomCenter);
    player.Wait(2);
    player.Picture("strip");
    // Proves that the strip can be reached while nothing covers it. Without this, the failure
    // expected below could have another cause.
    player.GoTo("AdvertStrip");
    player.Press("Settings");
    player.Wait(1);
    player.Picture("stripCovered");
    // The strip may still be in the scene, but under the settings the player cannot get to it, and
    // GoTo reports that by throwing.
    EXPECT_THROW(player.GoTo("AdvertStrip"), PlayerFailure);
}

} // namespace Lotmark
