#include "engine/device/Apps.h"
#include "engine/device/Device.h"
#include "engine/device/OutsideScreen.h"
#include "engine/input/DeviceEvents.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Image.h"
#include "pluginmanager/api/PluginManager.h"
#include "pluginmanager/common/Surroundings.h"
#include "pluginmanager/crosspromo/PMCrossPromoMechanism.h"
#include "pluginmanager/partners/SimulatedApps.h"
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

} // namespace

TEST_F(UnaskedAdverts, OnlyWhoLeftByHimselfIsGreeted) {
    for (const char* way : {"AdvertStrip", "GameIcon1/Picture"}) {
        SCOPED_TRACE(way);
        player.Press(way);
        player.WaitUntil("the store", IsAnyOpen);
        player.Wait(40);
        player.Press("Buttons/Back");
        player.Wait(3);
        EXPECT_FALSE(IsAnyOpen());
    }
    Device::Get<Apps>().OpenAddress("https://a.example/");
    player.Wait(40);
    EXPECT_FALSE(IsAnyOpen()) << "after a browser";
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
        EXPECT_NEAR(shown.x / shown.y, whole.x / whole.y, 0.05) << width;
        player.Picture("partners/greeting" + std::to_string(width) + "x" + std::to_string(height));
    }
    player.Press("CrossPromo/Close");
}

TEST_F(UnaskedAdverts, WhoPlaysAtOnceIsLeftAlone) {
    Minimise(40);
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
    for (Vector2 place : {Vector2(640, 360), {1240, 690}, {640, 60}}) { // its picture, its cross, its foot
        DeviceEvents::FingerDown(1, place);
        player.Step(2);
        DeviceEvents::FingerUp(1, place);
        player.Step(2);
    }
    for (Key key : {Key::Return, Key::Escape}) {
        DeviceEvents::KeyDown(key);
        player.Step(2);
        DeviceEvents::KeyUp(key);
        player.Step(2);
    }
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

} // namespace Lotmark
