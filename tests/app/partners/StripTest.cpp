#include "engine/device/OutsideScreen.h"
#include "engine/render/Screen.h"
#include "engine/scene/Scene.h"
#include "engine/ui/RectTransform.h"
#include "framework/core/services/ILocalizationService.h"
#include "pluginmanager/common/Surroundings.h"

#include "tests/support/player/PlayerTest.h"

namespace Lotmark {

using namespace engine;

namespace {

// The advert strip on the start screen, pressed with each device.
class StartScreenStrip : public DeviceTest {};

INSTANTIATE_TEST_SUITE_P(, StartScreenStrip, EveryDevice(), DeviceName);

} // namespace

TEST_P(StartScreenStrip, APressLeadsToTheStoreAndBack) {
    PM::Surroundings::Permit();
    Begin();
    player.WaitFor("UIStartScreen");
    player.WaitUntil("the strip", [] { return bool(scenes.FindObject("AdvertStrip")); });
    if (GetParam() == InputDevice::Keyboard) player.Picture("strip");
    player.GoTo("Play");
    player.Press("AdvertStrip");
    player.WaitUntil("the store", [] { return OutsideScreen::IsAnyOpen(); });
    player.Press("Buttons/Back");
    player.WaitUntil("the game", [] { return !OutsideScreen::IsAnyOpen(); });
    player.Press("Settings");
    player.WaitFor("UIGameplaySettings");
    player.Wait(1);
    EXPECT_FALSE(scenes.FindObject("AdvertStrip")) << "it belongs to the start screen";
    player.Back();
    player.WaitFor("UIStartScreen");
    player.WaitUntil("the strip again", [] { return bool(scenes.FindObject("AdvertStrip")); });
}

TEST_F(PlayerTest, NothingOfTheStartScreenLiesUnderTheStrip) {
    PM::Surroundings::Permit();
    Begin();
    player.WaitFor("UIStartScreen");
    player.WaitUntil("the strip", [] { return bool(scenes.FindObject("AdvertStrip")); });
    for (auto [language, width, height] :
         {std::tuple("German", 1024, 768), {"Arabic", 1920, 1080}, {"English", 1260, 540}}) {
        SCOPED_TRACE(language);
        Core::Localization()->SetActiveLanguage(language);
        Screen::SetResolution(width, height, false);
        player.Wait(0.5);
        player.Picture(std::string("strip") + language);
        Handle<RectTransform> strip = scenes.FindObject("AdvertStrip")->Get<RectTransform>();
        for (const char* name : {"Quit", "Driven", "Version"}) {
            Handle<RectTransform> other = scenes.FindObject(name)->Get<RectTransform>();
            EXPECT_FALSE(strip->Area().Overlaps(other->AreaIn(*strip))) << name;
        }
    }
}

} // namespace Lotmark
