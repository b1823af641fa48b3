/*
 * Checks the player's profile: how medals add up and are shown, how the window is worked by keys
 * or gamepad, and what it makes of properties sent by another player. The fixture starts the core
 * and registers the window before each test, and the tests then change the profile through its
 * static managers and read the result from the window's parts. The last two tests need no window
 * and cover stored upgrades and the speed unit.
 */
#include "engine/input/DeviceEvents.h"
#include "engine/ui/Image.h"
#include "framework/core/services/IDataService.h"
#include "framework/core/services/IUIService.h"
#include "framework/ui/controls/Button.h"
#include "framework/ui/localization/Label.h"
#include "game/common/properties/PropertyManager.h"
#include "game/common/properties/SharedProperties.h"
#include "game/garage/crafting/UpgradePartType.h"
#include "game/player/profile/ExperienceModule.h"
#include "game/player/profile/MultiColorMedalUI.h"
#include "game/player/profile/PlayerProfileManager.h"
#include "game/player/profile/UIPlayerProfileWindow.h"
#include "game/spare/CarStateProperty.h"
#include "tests/game/RoomGuest.h"
#include "tests/support/CoreTest.h"

namespace Lotmark {
namespace {

using namespace engine;

constexpr const char* milestoneMedal = "MilestoneMedalReward";

class ProfileTest : public Nembrio::CoreTest {
protected:
    ProfileTest() {
        StartCore();
        window = As<UIPlayerProfileWindow>(Core::UI()->LoadAndRegisterWindow("Player/UIPlayerProfileWindow"));
    }
    void Open() {
        window->Show();
        // The second lets the window finish its transition, so that input and checks meet it fully
        // open.
        RunSeconds(1);
    }

    Handle<UIPlayerProfileWindow> window;
};

TEST_F(ProfileTest, MedalsTurnIntoTheNextColour) {
    struct Row {
        int rewards;
        std::string colour;
        int shown;
    };
    // The count runs on through the rows, because medals can only be added here; `rewards` is a
    // total.
    int rewarded = 0;
    // Ten medals fill a colour and the next starts again at 1, so 21 is gold with 1. Gold is the
    // last colour, and its number stays at 10 even for 31.
    for (const Row& row :
         {Row{10, "bronze", 10}, {11, "silver", 1}, {20, "silver", 10}, {21, "gold", 1}, {31, "gold", 10}}) {
        for (; rewarded < row.rewards; ++rewarded) PlayerProfileManager::RewardMedal(milestoneMedal);
        window->Refresh();
        EXPECT_EQ(window->chosenMedal->mainImage->GetSprite(),
                  resources.Load<Sprite>("Pictures/Profile/" + row.colour))
            << row.rewards;
        EXPECT_EQ(window->chosenMedal->amount->NonLocalizedText(), std::to_string(row.shown)) << row.rewards;
    }
}

TEST_F(ProfileTest, KeysAloneAndAGamepadAloneChooseAMedalAndLeave) {
    PlayerProfileManager::RewardMedal(milestoneMedal);
    for (bool usesGamepad : {false, true}) {
        auto press = [&](Key key, const char* button) {
            // Down and up are held apart by 0.2 seconds, so that each is seen in frames of its
            // own.
            for (bool isDown : {true, false}) {
                if (usesGamepad) DeviceEvents::GamepadButton(button, isDown);
                if (!usesGamepad) isDown ? DeviceEvents::KeyDown(key) : DeviceEvents::KeyUp(key);
                RunSeconds(0.2);
            }
        };
        // Without this the gamepad's round would find the choice already made by the keys.
        PlayerProfileManager::SetPlayerChosenMedalId("");
        Open();
        // Right reaches the medal and the confirm chooses it; down then reaches the button that
        // closes the window.
        press(Key::Right, "dpright");
        press(Key::Return, "a");
        EXPECT_EQ(PlayerProfileManager::GetPlayerChosenMedalId(), milestoneMedal) << usesGamepad;
        press(Key::Down, "dpdown");
        press(Key::Return, "a");
        RunSeconds(1);
        EXPECT_TRUE(window->IsHidden()) << usesGamepad;
    }
}

TEST_F(ProfileTest, AnotherPlayerCanSendAnything) {
    PlayerProfileManager::RewardMedal(milestoneMedal);
    std::string ownName = ExperienceModule::GetPlayername();
    Ref<RoomGuest> guest =
        Make<RoomGuest>(OrderedMap<std::string, RoomGuest::Value>{{"Name", "<b>{0}" + std::string(500, 'x')},
                                                                  {milestoneMedal, "nine"},
                                                                  {"MilestonesCurrentMilestone", 3}});
    window->SetPlayer(guest);
    Open();
    // The name is cut to 24 characters: the 6 of the markup and placeholder and 18 of the x. It is
    // shown as plain text, so the tag has no effect.
    EXPECT_EQ(window->playerNameLabel->Text(), "<b>{0}" + std::string(18, 'x'));
    EXPECT_FALSE(window->playerNameLabel->IsRich());
    EXPECT_EQ(window->milestoneLevelLabel->IntContent(), 3);
    // A count that isn't a number is taken as no medals.
    EXPECT_FALSE(window->chosenMedal->IsActive());
    EXPECT_FALSE(window->medalsParent->IsActive());
    EXPECT_FALSE(window->regenerateNameButton->IsActive());

    // With a proper count the medal appears, but pressing it in another player's profile must not
    // change one's own choice.
    guest->SetPlayerProperty(milestoneMedal, 2);
    window->Refresh();
    window->medalsParent->FindBelow("MilestoneMedalRewardMedal")->Get<Nembrio::UI::Button>()->Press();
    EXPECT_EQ(PlayerProfileManager::GetPlayerChosenMedalId(), "");

    // The guest lasts for one showing: opened again without SetPlayer, the window is back to one's
    // own name and single medal.
    window->Hide();
    RunSeconds(1);
    Open();
    EXPECT_EQ(window->playerNameLabel->Text(), ownName);
    EXPECT_EQ(window->milestoneLevelLabel->IntContent(), 0);
    EXPECT_EQ(window->chosenMedal->amount->IntContent(), 1);
}

TEST_F(ProfileTest, AnUpgradeIsKeptForEachPartOfEachCar) {
    Garage::UpgradePartType tyres;
    tyres.id = "tyres";
    tyres.propertyPrefix = "_tyres";
    CarStateProperty ofVan(tyres, "van");
    EXPECT_EQ(ofVan.GetPropertyValue("van"), "noUpgrade");
    ofVan.SetProperty("wide");
    // A new object reads the value, so it is kept in the store and not in the property itself.
    EXPECT_EQ(CarStateProperty(tyres, "van").GetPropertyValue("van"), "wide");
    // For a car that isn't its own the property answers an empty text, not "noUpgrade".
    EXPECT_EQ(ofVan.GetPropertyValue("bus"), "");
}

TEST_F(ProfileTest, TheSpeedUnitIsOneForAllWhoReadIt) {
    // The setter, the stored text and the shared property must agree, or parts of the game would
    // show different units.
    PlayerProfileManager::SetMPH();
    EXPECT_EQ(PropertyManager::Load<std::string>("speedUnit"), "mph");
    EXPECT_TRUE(SharedProperties::UsesMph()->Value());
}

} // namespace
} // namespace Lotmark
