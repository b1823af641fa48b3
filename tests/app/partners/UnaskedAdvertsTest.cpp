/*
 * Lets adverts come up over the start screen and checks who gets to see them and what closes them.
 * One fixture has the game minimised and resumed, and expects a greeting only if the player left
 * by himself for long enough; the other asks the networks for their adverts one after another.
 * Both add the partners' configuration before the game begins and wait until the partners are
 * there. Presses sent just as an advert appears must neither close it nor open what it advertises,
 * while a later Back must close it.
 */
#include "engine/device/Apps.h"
#include "engine/device/Billing.h"
#include "engine/device/Device.h"
#include "engine/device/OutsideScreen.h"
#include "engine/device/ScreenDialogs.h"
#include "engine/device/Sharing.h"
#include "engine/device/SocialPlatform.h"
#include "engine/input/DeviceEvents.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Image.h"
#include "framework/core/services/IPluginsService.h"
#include "framework/plugins/interfaces/IAds.h"
#include "pluginmanager/ads/PMProvidersManager.h"
#include "pluginmanager/api/PluginManager.h"
#include "pluginmanager/common/Contracts.h"
#include "pluginmanager/common/Surroundings.h"
#include "pluginmanager/crosspromo/PMCrossPromoMechanism.h"
#include "pluginmanager/partners/SimulatedAdBuddiz.h"
#include "pluginmanager/partners/SimulatedApps.h"
#include "pluginmanager/partners/SimulatedLeadbolt.h"
#include "pluginmanager/partners/SimulatedMdotM.h"
#include "pluginmanager/partners/SimulatedMediation.h"
#include "pluginmanager/platform/MainParameters.h"
#include "pluginmanager/platform/PlatformPluginManager.h"
#include "tests/support/player/PlayerTest.h"

namespace Lotmark {

using namespace engine;

namespace {

// The start screen of a game whose every return may be greeted by an advert.
class UnaskedAdverts : public PlayerTest {
protected:
    UnaskedAdverts() {
        PM::Surroundings::Permit();
        // The tests rely on the 30 given here as PM_BACKGROUND_AD_DELAY: their absences of 40 s
        // are longer, so a greeting that fails to come cannot be put down to a short absence.
        AddContent(
            "Partners/Server/adverts.xml",
            "<config><AD_SEQUENCE>CP</AD_SEQUENCE><BANNER_SEQUENCE>CP</BANNER_SEQUENCE>"
            "<DELAY_BETWEEN_ADS>0</DELAY_BETWEEN_ADS><PM_BACKGROUND_AD_DELAY>30</PM_BACKGROUND_AD_DELAY>"
            "<PM_CP_START_ON>FALSE</PM_CP_START_ON></config>");
        Begin();
        player.WaitFor("UIStartScreen");
        player.WaitUntil("the partners", [] {
            return PM::PluginManager::IsPluginManagerReady() &&
                   PM::PMCrossPromoMechanism::IsAfterInitialization();
        });
        player.Wait(2);
    }
    void Minimise(double seconds) {
        application.Pause();
        player.Wait(seconds);
        application.Resume();
    }
    static bool IsAnyOpen() { return OutsideScreen::IsAnyOpen(); }
};

// What was aimed at the game in the moment in which an advert came: taps, a double click, and keys.
void PressInHaste(Player& player) {
    // Each place gets a finger tap and at once a mouse click, 6 steps in all; with three places
    // and the 12 steps of the keys below, the haste lasts 30 steps.
    for (Vector2 place : {Vector2(640, 360), {1240, 690}, {640, 60}}) { // its picture, its cross, its foot
        DeviceEvents::FingerDown(1, place);
        player.Step(2);
        DeviceEvents::FingerUp(1, place);
        player.Step(2);
        DeviceEvents::MouseDown(MouseButton::Left, place);
        player.Step(1);
        DeviceEvents::MouseUp(MouseButton::Left, place);
        player.Step(1);
    }
    for (Key key : {Key::Return, Key::Return, Key::Escape}) {
        DeviceEvents::KeyDown(key);
        player.Step(2);
        DeviceEvents::KeyUp(key);
        player.Step(2);
    }
}

// The start screen, once these networks are there.
class EachNetwork : public PlayerTest {
protected:
    EachNetwork() {
        PM::Surroundings::Permit();
        partners::SimulatedMediation::Get().chance = partners::SimulatedLeadbolt::Get().chance = 1;
        partners::SimulatedMdotM::Get().chance = partners::SimulatedAdBuddiz::Get().chance = 1;
        AddContent("Partners/Server/adverts.xml",
                   "<config><PM_CP_START_ON>FALSE</PM_CP_START_ON>"
                   "<VIDEO_VARIANT_SS>SS</VIDEO_VARIANT_SS><VIDEO_VARIANT_LB>LB</"
                   "VIDEO_VARIANT_LB><LINK_POPUP_TITLE>Lantern Tide</LINK_POPUP_TITLE>"
                   "<LINK_POPUP_TEXT>The harbour is dark.</LINK_POPUP_TEXT>"
                   "<LINK_POPUP_URL>market://details?id=town.lanterntide</LINK_POPUP_URL></config>");
        Begin();
        Device::Use<Dialogs>(dialogs);
        player.WaitFor("UIStartScreen");
        // Ask() uses the providers without checking them, so no test may start before each tag in
        // the list has one.
        player.WaitUntil("the networks", [&] {
            return std::ranges::all_of(adverts, [](const Shown& each) { return bool(Provider(each.tag)); });
        });
    }
    static Handle<PM::IProvider> Provider(const char* tag) {
        return (*PM::PMProvidersManager::Instance())[tag];
    }

    struct Shown {
        const char* tag;
        bool isVideo = false;
    };
    // A picture is requested from its provider directly. A video goes through the plugins' service
    // if it is loaded already; otherwise this call only starts the loading and shows nothing,
    // which is why Open() repeats it.
    static void Ask(const Shown& advert) {
        if (!advert.isVideo) return void(As<PM::IAdsProvider>(Provider(advert.tag))->ShowAd("STANDARD"));
        auto videos = As<PM::IVideoAds>(Provider(advert.tag));
        videos->IsVideoAvailable() ? Core::Plugins()->Ads().Video().Show(advert.tag)
                                   : videos->CacheVideo(advert.tag);
    }
    // Some load it first, and must be asked again.
    void Open(const Shown& advert) {
        constexpr int patience = 150; // frames
        int frames = 0;
        player.WaitUntil(advert.tag, [&] {
            // The counter rises with each poll, so the advert is asked for on polls 0, 150, 300
            // and so on. Asking on every poll would send new requests while the first one is still
            // loading.
            if (frames++ % patience == 0) Ask(advert);
            return OutsideScreen::IsAnyOpen();
        });
    }

    // As a member this is filled before the constructor's body runs, which already goes through it
    // to wait for the providers. SS and LB stand here twice, once for pictures and once for
    // videos.
    const std::vector<Shown> adverts = {{"SS"}, {"LB"}, {"MM"}, {"AB"}, {"LP"}, {"SS", true}, {"LB", true}};
    ScreenDialogs dialogs;
};

} // namespace

TEST_F(UnaskedAdverts, OnlyWhoLeftByHimselfIsGreeted) {
    for (const char* way : {"AdvertStrip", "GameIcon1/Picture"}) {
        SCOPED_TRACE(way);
        player.Press(way);
        player.WaitUntil("the store", IsAnyOpen);
        // Longer than the configured delay of 30, but spent in a store that the game itself
        // opened: coming back from there must not be greeted.
        player.Wait(40);
        player.Press("Buttons/Back");
        player.Wait(3);
        EXPECT_FALSE(IsAnyOpen());
    }
    for (const char* address : {"https://a.example/", "mailto:?subject=a"}) {
        Device::Get<Apps>().OpenAddress(address);
        player.Wait(40);
        EXPECT_FALSE(IsAnyOpen()) << address;
    }
    ScreenDialogs dialogs;
    Device::Use<Dialogs>(dialogs);
    SocialPlatform& platform = Device::Get<SocialPlatform>();
    struct Visit {
        const char* to;
        std::function<void()> open;
        const char* wayOut;
    };
    const Visit visits[] = {
        {"sign-in", [&] { platform.SignIn(); }, "Yes"},
        {"leaderboards", [&] { platform.ShowLeaderboards(); }, "Buttons/Back"},
        {"achievements", [&] { platform.ShowAchievements(); }, "Buttons/Back"},
        {"sharing", [] { Device::Get<Sharing>().Share("My car", "Look", "Share"); }, "Close"},
        {"purchase", [] { Device::Get<Billing>().Purchase("diamonds_500"); }, "Cancel"},
    };
    for (const Visit& visit : visits) {
        SCOPED_TRACE(visit.to);
        visit.open();
        player.WaitUntil(visit.to, IsAnyOpen);
        player.Wait(40);
        player.Press(visit.wayOut);
        player.Wait(3);
        EXPECT_FALSE(IsAnyOpen());
    }
    // The counter-check: the same 40 s, but now the player left by himself, and the greeting has
    // to come. Without it the expectations above would also hold if adverts never came at all.
    Minimise(40);
    player.WaitUntil("the greeting", IsAnyOpen, 3);
    player.Press("CrossPromo/Close");
}

TEST_F(UnaskedAdverts, ThePictureFollowsTheShapeOfTheWindow) {
    Minimise(40);
    player.WaitUntil("the greeting", IsAnyOpen, 3);
    for (auto [width, height] : {std::pair(1280, 720), {720, 1280}, {1024, 768}, {2560, 1080}}) {
        Screen::SetResolution(width, height, false);
        player.Wait(1);
        Handle<Image> picture = scenes.FindObject("CrossPromo")->FindBelow("Picture")->Get<Image>();
        Vector2 shown = picture->Rect().Size(), whole = picture->GetSprite()->rect.Size();
        // Compares proportions, not sizes: a sprite of 800 by 600 shown at 400 by 300 gives 1.33
        // on both sides, while one stretched to 400 by 200 gives 2 and fails.
        EXPECT_NEAR(shown.x / shown.y, whole.x / whole.y, 0.05) << width;
        player.Picture("partners/greeting" + std::to_string(width) + "x" + std::to_string(height));
    }
    player.Press("CrossPromo/Close");
}

TEST_F(UnaskedAdverts, WhoPlaysAtOnceIsLeftAlone) {
    Minimise(40);
    // The tests above give the greeting up to 3 s to appear. Pressing Play after 0.4 s has to
    // forestall it, also for the 5 s spent in the level.
    player.Wait(0.4);
    player.Press("Play");
    player.WaitFor("UIGameplayButtonsHUD");
    player.Wait(5);
    EXPECT_FALSE(IsAnyOpen());
}

TEST_F(UnaskedAdverts, APressThatWasMeantForTheGameNeitherEndsNorFollowsOne) {
    std::size_t opened = partners::SimulatedApps::Get().opened.size();
    Minimise(40);
    player.WaitUntil("the greeting", IsAnyOpen, 3);
    PressInHaste(player);
    DeviceEvents::KeyDown(Key::Return); // a key that stays down sends more strokes
    for (int i = 0; i < 75; ++i) {
        player.Step();
        DeviceEvents::KeyDown(Key::Return);
    }
    DeviceEvents::KeyUp(Key::Return);
    player.Wait(0.1);
    EXPECT_TRUE(IsAnyOpen());
    EXPECT_EQ(partners::SimulatedApps::Get().opened.size(), opened);
    player.Back();
    player.Wait(1);
    EXPECT_FALSE(IsAnyOpen());
}

TEST_F(EachNetwork, IsNeitherClosedNorFollowedByAPressInHaste) {
    // Each round has to end with no outside screen open, because Open() takes any such screen for
    // the advert it asked for; one left over would let the next round test the wrong advert.
    for (const Shown& advert : adverts) {
        SCOPED_TRACE(std::string(advert.isVideo ? "video of " : "picture of ") + advert.tag);
        Open(advert);
        std::size_t opened = partners::SimulatedApps::Get().opened.size();
        PressInHaste(player);
        player.Wait(0.1);
        EXPECT_TRUE(OutsideScreen::IsAnyOpen());
        EXPECT_EQ(partners::SimulatedApps::Get().opened.size(), opened);
        player.Wait(1);
        player.Back();
        player.WaitUntil("the game", [] { return !OutsideScreen::IsAnyOpen(); });
    }
}

} // namespace Lotmark
