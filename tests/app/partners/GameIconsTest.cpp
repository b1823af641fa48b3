/*
 * Tests the two places on the start screen where icons of other games take turns. The first test
 * presses an icon with each device and follows it to the store and back, the second watches the
 * icons change while one of them stays selected, and the third checks that their pictures are
 * released. The helpers look an icon up by its place; since icons change and can be hidden for a
 * while, the tests wait until one is seen before they read its name.
 */
#include "engine/device/OutsideScreen.h"
#include "engine/scene/Scene.h"
#include "pluginmanager/bridges/CoreUIInteractiveIcon.h"
#include "pluginmanager/common/Surroundings.h"
#include "pluginmanager/crosspromo/PMInteractiveIconsManager.h"
#include "pluginmanager/partners/PromotedGame.h"
#include "pluginmanager/toolkit/PMNewResourceManager.h"

#include "tests/support/player/PlayerTest.h"

#include <set>

namespace Lotmark {

using namespace engine;

namespace {

using Icon = PM::CoreModule::CoreUIInteractiveIcon;

// The icons of other games on the start screen, pressed with each device.
class GameIcons : public DeviceTest {};

INSTANTIATE_TEST_SUITE_P(, GameIcons, EveryDevice(), DeviceName);

// The object found is used without a check, so the place must exist: call this only once the start
// screen is up.
Handle<Icon> IconOf(std::string_view place) {
    return scenes.FindObject(place)->Get<Icon>();
}

bool IsSeen(std::string_view place) {
    return IconOf(place)->image->IsActive();
}

// Needs an icon that already carries the id of a promoted game, so ask IsSeen first.
std::string NameOn(std::string_view place) {
    return partners::PromotedGame::Find(IconOf(place)->AppId())->Name();
}

} // namespace

TEST_P(GameIcons, APressLeadsToTheStoreAndBack) {
    PM::Surroundings::Permit();
    Begin();
    player.WaitFor("UIStartScreen");
    player.WaitUntil("two games", [] { return IsSeen("GameIcon1") && IsSeen("GameIcon2"); });
    if (GetParam() == InputDevice::Keyboard) player.Picture("gameIcons");
    // The name is kept before the press, because the icon may have moved on to another game by the
    // time the store is open.
    std::string game = NameOn("GameIcon2");
    EXPECT_NE(game, NameOn("GameIcon1"));
    player.GoTo("Play");
    player.Press("GameIcon2/Picture");
    player.WaitUntil("the store", [] { return OutsideScreen::IsAnyOpen(); });
    EXPECT_TRUE(player.Sees(game));
    player.Press("Buttons/Back");
    player.WaitUntil("the game", [] { return !OutsideScreen::IsAnyOpen(); });
    player.Press("Settings");
    player.WaitFor("UIGameplaySettings");
}

TEST_F(PlayerTest, EachGameHasItsTurnInTheIcons) {
    PM::Surroundings::Permit();
    Begin();
    player.WaitFor("UIStartScreen");
    PM::PMInteractiveIconsManager::Instance()->SetRefreshTime(2);
    player.WaitUntil("two games", [] { return IsSeen("GameIcon1") && IsSeen("GameIcon2"); });
    player.KeepToWallClock();
    // The selection is set before the icons start to change and compared after the loop, which
    // shows that a new picture does not take it away.
    Handle<Selectable> chosen = player.GoTo("GameIcon1/Picture");
    std::set<std::string> seen;
    // 120 waits of 0.1 seconds make 12 seconds, room for about six turns at a refresh time of 2.
    for (int i = 0; i < 120; ++i) {
        bool areBothSeen = IsSeen("GameIcon1") && IsSeen("GameIcon2");
        // The two places may not show the same game at once. Names are compared only while both
        // are seen, as a hidden icon may be between two games.
        EXPECT_FALSE(areBothSeen && NameOn("GameIcon1") == NameOn("GameIcon2"));
        for (const char* place : {"GameIcon1", "GameIcon2"})
            if (IsSeen(place)) seen.insert(NameOn(place));
        player.Wait(0.1);
    }
    // The set holds each name once, so its size reaches the number of games only if every one of
    // them had its turn.
    EXPECT_EQ(seen.size(), partners::PromotedGame::All().size());
    player.WaitUntil("the next one", [] { return IsSeen("GameIcon1"); });
    EXPECT_EQ(EventDispatcher::Current()->Selected(), Handle<SceneObject>(&chosen->Object()));
    // Read right before the key, with no wait between, so the store page must be that of the game
    // which was pressed.
    std::string game = NameOn("GameIcon1");
    player.Tap("Submit");
    player.WaitUntil("the store", [] { return OutsideScreen::IsAnyOpen(); });
    EXPECT_TRUE(player.Sees(game));
}

TEST_F(PlayerTest, IconsGiveTheirPicturesBackHoweverFastTheirWindowComesAndGoes) {
    PM::Surroundings::Permit();
    Begin();
    player.WaitFor("UIStartScreen");
    // No round waits for the icons, so the window can go while their pictures are still on the
    // way.
    for (int i = 0; i < 10; ++i) {
        player.Press("Settings");
        player.WaitFor("UIGameplaySettings");
        player.Back();
        player.WaitFor("UIStartScreen");
    }
    player.WaitUntil("two games", [] { return IsSeen("GameIcon1") && IsSeen("GameIcon2"); });
    // With both icons seen, pictures are certainly loaded. Once the places are gone none may stay,
    // and one still held from a hurried round would show up here.
    PM::PMInteractiveIconsManager::Instance()->UnregisterAllIconPlaces(0);
    player.Wait(0.2);
    for (const partners::PromotedGame& game : partners::PromotedGame::All())
        EXPECT_FALSE(PM::PMNewResourceManager::IsResourceLoaded("PMII_" + game.id)) << game.id;
}

} // namespace Lotmark
