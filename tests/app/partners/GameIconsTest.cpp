#include "engine/device/OutsideScreen.h"
#include "engine/scene/Scene.h"
#include "pluginmanager/bridges/CoreUIInteractiveIcon.h"
#include "pluginmanager/common/Surroundings.h"
#include "pluginmanager/toolkit/PMNewResourceManager.h"

#include "tests/support/player/PlayerTest.h"

namespace Lotmark {

using namespace engine;

namespace {

using Icon = PM::CoreModule::CoreUIInteractiveIcon;

// The icons of other games on the start screen, pressed with each device.
class GameIcons : public DeviceTest {};

INSTANTIATE_TEST_SUITE_P(, GameIcons, EveryDevice(), DeviceName);

Handle<Icon> IconOf(std::string_view place) {
    return scenes.FindObject(place)->Get<Icon>();
}

void ShowIcon(Player& player, std::string_view place, const std::string& game) {
    PM::PMNewResourceManager::AddResourceFromInternet(PM::PMNResourceType::Texture, "PMII_" + game,
                                                      "content:Partners/Games/" + game + "/icon.png", false);
    IconOf(place)->Show(game);
    player.WaitUntil("the icon", [&] { return IconOf(place)->image->IsActive(); });
}

} // namespace

TEST_P(GameIcons, APressLeadsToTheStoreAndBack) {
    PM::Surroundings::Permit();
    Begin();
    player.WaitFor("UIStartScreen");
    EXPECT_THROW(player.GoTo("GameIcon1/Picture"), PlayerFailure) << "it has no game";
    ShowIcon(player, "GameIcon1", "town.fiddlefox");
    ShowIcon(player, "GameIcon2", "town.lanterntide");
    player.Wait(0.5);
    if (GetParam() == InputDevice::Keyboard) player.Picture("gameIcons");
    player.GoTo("Play");
    player.Press("GameIcon2/Picture");
    player.WaitUntil("the store", [] { return OutsideScreen::IsAnyOpen(); });
    EXPECT_TRUE(player.Sees("Lantern Tide"));
    player.Press("Buttons/Back");
    player.WaitUntil("the game", [] { return !OutsideScreen::IsAnyOpen(); });
    player.Press("Settings");
    player.WaitFor("UIGameplaySettings");
}

TEST_F(PlayerTest, ANewGameTakesThePlaceOfOneThatHides) {
    PM::Surroundings::Permit();
    Begin();
    player.WaitFor("UIStartScreen");
    ShowIcon(player, "GameIcon1", "town.fiddlefox");
    int hidden = 0;
    Subscription counting =
        IconOf("GameIcon1")->IconHideEvent.Add([&](Handle<SceneObject>, int) { ++hidden; });
    IconOf("GameIcon1")->Hide(0.3f);
    ShowIcon(player, "GameIcon1", "town.lanterntide");
    player.Wait(1);
    EXPECT_TRUE(IconOf("GameIcon1")->image->IsActive());
    EXPECT_FALSE(PM::PMNewResourceManager::IsResourceLoaded("PMII_town.fiddlefox"));
    IconOf("GameIcon1")->Hide(0);
    player.Wait(0.1);
    EXPECT_EQ(hidden, 1);
    EXPECT_FALSE(IconOf("GameIcon1")->image->IsActive());
    EXPECT_FALSE(PM::PMNewResourceManager::IsResourceLoaded("PMII_town.lanterntide"));
}

} // namespace Lotmark
