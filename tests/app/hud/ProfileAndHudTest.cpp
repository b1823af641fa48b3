/*
 * Checks what the player sees of himself and his possessions: the profile with its record and
 * name, the seats of a room, and the counters, hints and effects shown while driving. The tests
 * start in the open world, steer the windows through simulated presses, and compare their labels
 * with the experience module and the store, which hold the real values. Speed and distance are
 * tested by pinning the car to a plateau and giving it a velocity anew in each frame. Locale and
 * starting currency have to be set before or during DriveOff, while plugin replies are laid over
 * before the window that uses them is opened.
 */
#include "engine/base/Text.h"
#include "engine/render/ParticleSystem.h"
#include "engine/render/Screen.h"
#include "framework/core/services/IDataService.h"
#include "framework/core/services/IStoreService.h"
#include "framework/core/services/IUIService.h"
#include "framework/networking/Networking.h"
#include "game/common/properties/PropertyManager.h"
#include "game/multiplayer/windows/UISimplePlayerPanel.h"
#include "game/player/panels/PlayerPropertiesPanel.h"
#include "game/player/profile/ExperienceModule.h"
#include "game/player/profile/MultiColorMedalUI.h"
#include "game/player/profile/PlayerProfileConfigNode.h"
#include "game/player/profile/UINameGeneratorWindow.h"
#include "game/player/profile/UIPlayerProfileWindow.h"
#include "game/screens/hud/FpsWindow.h"
#include "game/screens/hud/HighSpeedEffects.h"
#include "game/screens/hud/UITriggeredMessage.h"
#include "game/spare/CrashInvulnerabilityIndicator.h"
#include "game/spare/MissionCountForSpecifiedVehicle.h"
#include "game/spare/PlayerNameSpatula.h"
#include "game/spare/PlayerProfilePropertyLabel.h"
#include "game/store/DisplayCurrencyCount.h"
#include "game/ui/labels/AnimatedLabel.h"
#include "game/ui/labels/KeyValueLabel.h"
#include "game/world/props/PhysicalObstacle.h"
#include "tests/app/cars/OpenWorldTest.h"
#include "tests/game/RoomGuest.h"
#include "tests/support/player/ProfileWindow.h"
#include "tools/debug/panels/UIObstaclesPanel.h"

namespace Lotmark {

namespace {

// The helpers expect the profile window to be open already.
class ProfileScreensTest : public OpenWorldTest {
protected:
    // Opens the name window over the profile, and draws until the name is a new one.
    std::string DrawName() {
        // The name is only drawn here, not taken: the caller decides between saving it and going
        // back.
        player.Press("Rename");
        player.WaitFor("UINameGeneratorWindow");
        auto label = Core::UI()->GetWindow<UINameGeneratorWindow>()->nameLabel;
        while (label->NonLocalizedText() == ExperienceModule::GetPlayername()) player.Press("Dice");
        return label->NonLocalizedText();
    }
    // The values come in the order of the panel's labels, distance first. They are trimmed so that
    // padding in a label does not matter.
    static std::vector<std::string> Rows() {
        std::vector<std::string> values;
        for (const auto& row : scenes.Find<PlayerPropertiesPanel>()->labels)
            values.emplace_back(Trim(row->valueLabel->NonLocalizedText()));
        return values;
    }
    static std::int64_t Diamonds() { return Core::Store()->GetCurrencyCount("Diamonds"); }
};

TEST_F(ProfileScreensTest, ANewPlayerHasANameAndAnEmptyRecord) {
    DriveOff();
    // The second pass needs the window closed completely, hence the wait after Back.
    for (InputDevice device : {InputDevice::Keyboard, InputDevice::Gamepad}) {
        player.Use(device);
        OpenProfile(player);
        player.Inspect("UIPlayerProfileWindow");
        EXPECT_TRUE(player.Sees(ExperienceModule::GetPlayername()));
        EXPECT_EQ(Rows(), (std::vector<std::string>{"0.00 km", "0", "0", "0", "0"}));
        player.Back();
        player.Wait(1);
    }
}

TEST_F(ProfileScreensTest, TheDistanceIsWholeAndWrittenAsTheMachineWritesNumbers) {
    // Set before the game starts, so that the whole run uses it. German writes a decimal comma,
    // which is what the last check looks for.
    setenv("LC_ALL", "de_DE.UTF-8", 1);
    DriveOff();
    Vector3 top = MoveToPlateau();
    float before = ExperienceModule::TotalDistance();
    // At 50 frames a second, 1550 steps make 31 s, and 31 s at 50 m/s make 1550 m. The car is put
    // back to the same spot each time, so it never runs off the plateau while its speed still
    // counts as distance.
    for (int step = 0; step < 1550; ++step) { // 31 s at 50 m/s
        Vehicle().Body()->SetPosition(top);
        Vehicle().Body()->SetVelocity({0, 0, 50});
        player.Step();
    }
    Vehicle().PlaceAt(top, {});
    OpenProfile(player);
    // The 20 m allow for what the car covers while it is placed and the window opens.
    EXPECT_NEAR(ExperienceModule::TotalDistance() - before, 1550, 20);
    EXPECT_TRUE(Rows()[0].starts_with("1,5")) << Rows()[0];
}

TEST_F(ProfileScreensTest, ANewNameCostsDiamonds) {
    // Enough for one name but not for two: the first takes 10 of the 15, and the 5 left do not pay
    // for another.
    DriveOff([] { Core::Store()->SetCurrencyCount("Diamonds", 15); });
    OpenProfile(player);
    std::string first = ExperienceModule::GetPlayername();
    // Drawn and then left with Back: looking at names must neither change the player's own nor
    // cost him anything.
    DrawName();
    player.Back();
    player.WaitFor("UIPlayerProfileWindow");
    EXPECT_EQ(ExperienceModule::GetPlayername(), first);

    std::string bought = DrawName();
    player.Press("Save");
    player.WaitFor("UIPlayerProfileWindow");
    EXPECT_TRUE(player.Sees(bought));
    EXPECT_EQ(Diamonds(), 5);

    DrawName();
    // Too few diamonds lead to the shop's popup, with the 5 left untouched.
    player.Press("Save");
    player.WaitFor("UIPopupWindow");
    EXPECT_TRUE(player.Sees("popup.toShop"));
    EXPECT_EQ(Diamonds(), 5);
    // After a restart the bought name must be there, not the one that was drawn later and never
    // paid for.
    StopCore();
    StartCore();
    EXPECT_EQ(ExperienceModule::GetPlayername(), bought);
}

TEST_F(ProfileScreensTest, APriceBelowNoughtPaysNothing) {
    DriveOff();
    // Laid over before the name window opens, so that the price is read as -50. Taking that away
    // as it stands would add 50 diamonds: the name must be saved and the count stay the same.
    LayOverPlugins(R"({"config": {"parameters": {"VESTREL_NAME_SAVE_COST": "-50"}}})");
    std::int64_t before = Diamonds();
    OpenProfile(player);
    std::string drawn = DrawName();
    player.Press("Save");
    EXPECT_EQ(Diamonds(), before);
    EXPECT_EQ(ExperienceModule::GetPlayername(), drawn);
}

TEST_F(ProfileScreensTest, TheNameFromTheSocialNetworkIsFree) {
    DriveOff();
    // The plugin answers the sign-in by itself with this user, so no network is needed.
    LayOverPlugins(
        R"({"social": {"facebook": {"isAvailable": true, "loginResult": "Success", "userId": "42", "userName": "Ann"}}})");
    std::string generated = ExperienceModule::GetPlayername();
    // The component brings up the window named by its key, without the profile beneath it.
    Create("Asking")->Add<PlayerNameSpatula>()->ChooseNameWindowKey = "UINameGeneratorWindow";
    player.WaitFor("UINameGeneratorWindow");
    player.Press("SignIn");
    player.WaitUntil("her name", [&] { return player.Sees("Ann"); });
    EXPECT_FALSE(player.Sees("name.another"));
    player.Picture("profile/free-name");
    player.Press("Apply");
    // The network's name is the one in use, while the generated one is kept beside it so that it
    // can come back on signing out.
    EXPECT_EQ(ExperienceModule::GetPlayername(), "Ann");
    EXPECT_EQ(ExperienceModule::Current().GeneratedName->Value(), generated);
}

TEST_F(ProfileScreensTest, TheProfileFollowsTheSocialNetwork) {
    DriveOff();
    LayOverPlugins(
        R"({"social": {"facebook": {"isAvailable": true, "loginResult": "Success", "userId": "42", "userName": "Ann"}}})");
    OpenProfile(player);
    std::string generated = ExperienceModule::GetPlayername();
    player.Inspect("UIPlayerProfileWindow");
    player.Picture("profile/signed-out");
    player.Press("SignIn");
    player.WaitUntil("her name", [&] { return player.Sees("Ann"); });
    // A name that comes from the network cannot be changed here, so the button must be gone until
    // the player signs out.
    EXPECT_FALSE(player.Sees("profile.rename"));
    player.Picture("profile/signed-in");
    player.Press("SignOut");
    player.WaitUntil("the old name", [&] { return player.Sees(generated); });
    EXPECT_TRUE(player.Sees("profile.rename"));

    // A guest without a single property stands for somebody else's profile, where the player must
    // not be offered to sign in.
    Core::UI()->GetWindow<UIPlayerProfileWindow>()->SetPlayer(
        Make<RoomGuest>(OrderedMap<std::string, RoomGuest::Value>()));
    EXPECT_FALSE(player.Sees("name.signIn"));
}

TEST_F(ProfileScreensTest, ASeatShowsItsPlayerAndLeadsToHisRecord) {
    // A window made for this test, with three slots for the three cases: the player himself, a
    // guest and nobody.
    AddContent("Seats.template.xml",
               R"(<template><use template="UI/Frames/Dialog" name="Seats" title="profile">
        <ModalWindow key="Seats"/><use template="Player/PlayerSlot" name="Own"/><use template="Player/PlayerSlot" name="Guest"/>
        <use template="Player/PlayerSlot" name="Free"/></use></template>)");
    DriveOff();
    Core::UI()->LoadAndRegisterWindow("Seats")->Show();
    player.WaitFor("Seats");
    auto seats = scenes.FindObject("Seats")->GetAllBelow<UISimplePlayerPanel>();
    seats[0]->SetPlayer(Nembrio::Networking::myPlayer());
    // The chosen medal is the name of another property, which holds its count, here 6. Both are
    // needed for the seat to show a medal.
    seats[1]->SetPlayer(Make<RoomGuest>(
        OrderedMap<std::string, RoomGuest::Value>{{"Name", "Ann"},
                                                  {"DistanceDriven", 12345.f},
                                                  {"PlayerChosenMedal", "MilestoneMedalReward"},
                                                  {"MilestoneMedalReward", 6}}));
    // Null marks a free seat, which shows that it is waiting for a player.
    seats[2]->SetPlayer(nullptr);
    player.Wait(0.3);
    player.Inspect("Seats");
    player.Picture("profile/seats");
    EXPECT_TRUE(player.Sees(ExperienceModule::GetPlayername()) && player.Sees("Ann") &&
                player.Sees("slot.waiting"));
    EXPECT_TRUE(seats[1]->medal->IsActive() && !seats[0]->medal->IsActive());
    // Pressing a seat must open the record of the one who sits there: 12345 m are written as 12.35
    // km, not the player's own distance.
    player.Press("Guest");
    player.WaitFor("UIPlayerProfileWindow");
    EXPECT_EQ(Rows()[0], "12.35 km");
}

using SmallHudTest = OpenWorldTest;

TEST_F(SmallHudTest, ACounterFollowsItsOwnCurrencyOnly) {
    DriveOff([] { Core::Store()->SetCurrencyCount("Gold", 100); });
    // The label is looked up anew at each call, by the name of the counter's object.
    auto labelOf = [](std::string_view counter) {
        return scenes.FindObject(counter)->GetBelow<AnimatedLabel>();
    };
    EXPECT_EQ(labelOf("GoldCounter")->Text(), "100");
    std::string diamonds = labelOf("DiamondsCounter")->Text();
    Core::Store()->AddCurrency("Gold", 900);
    player.Wait(0.2);
    // After 0.2 s the number is still on its way from 100 to 1000, so it must lie strictly
    // between. A second later it has arrived.
    EXPECT_GT(labelOf("GoldCounter")->IntContent(), 100);
    EXPECT_LT(labelOf("GoldCounter")->IntContent(), 1000);
    player.Wait(1);
    EXPECT_EQ(labelOf("GoldCounter")->Text(), "1,000");
    // The other counter must not have moved along with the gold.
    EXPECT_EQ(labelOf("DiamondsCounter")->Text(), diamonds);
    // The store counts in 64 bits and the label in 32, so 3,000,000,000 must stop at the largest
    // 32-bit number instead of turning negative.
    Core::Store()->SetCurrencyCount("Gold", 3'000'000'000);
    player.Wait(1);
    EXPECT_EQ(labelOf("GoldCounter")->Text(), "2,147,483,647");
}

TEST_F(SmallHudTest, AHintZoneOutlivesAChangeOfCar) {
    DriveOff();
    Vector3 top = MoveToPlateau();
    // Far enough from the top for the car to be wholly outside the box, which is 12 m long, when
    // it stands there.
    Vector3 inside = top + Vector3{0, 0, 30};
    Handle<SceneObject> box = AddBox(inside, {12, 6, 12});
    box->Get<Collider>()->SetTrigger(true);
    auto zone = box->Add<UITriggeredMessage>();
    zone->messageID = "default";
    zone->messageText = "name.explanation";
    zone->onEnter = TriggerBahaviour::showMessage;
    zone->onExit = TriggerBahaviour::hideMessage;
    // The hint may appear twice. The first car uses one showing and the van the other, so the
    // third entry must stay silent.
    zone->timeToBePlayed = 2;
    // Puts the car down and gives the trigger and the message a second to act before looking.
    auto showsAt = [&](const Vector3& place) {
        Vehicle().PlaceAt(place, {});
        player.Wait(1);
        return player.Sees("name.explanation");
    };
    EXPECT_TRUE(showsAt(inside));
    EXPECT_FALSE(showsAt(top));
    // The zone has to recognise the new car as the player's and keep its count of showings across
    // the change.
    TakeCar("van");
    EXPECT_TRUE(showsAt(inside));
    EXPECT_FALSE(showsAt(top));
    EXPECT_FALSE(showsAt(inside));
}

TEST_F(SmallHudTest, AirStreamsPastAboveAHundred) {
    DriveOff();
    Vector3 top = MoveToPlateau();
    // Goes above the limit and back below it, so that the streams are seen to stop as well as to
    // start.
    for (auto [kmh, streams] : {std::pair{95, false}, {105, true}, {95, false}}) {
        // 50 frames are one second, in which particles can appear or those of the step before can
        // die out. The car is held in place so that only its speed changes.
        for (int step = 0; step < 50; ++step) {
            Vehicle().Body()->SetPosition(top);
            Vehicle().Body()->SetVelocity({0, 0, float(kmh) / 3.6f});
            player.Step();
        }
        EXPECT_EQ(Vehicle().Get<HighSpeedEffects>()->particles->Count() > 0, streams) << kmh;
    }
}

TEST_F(SmallHudTest, TheTestersToolsWork) {
    DriveOff();
    // Without an obstacle to begin with, the check after the removal would prove nothing.
    ASSERT_TRUE(scenes.Find<PhysicalObstacle>());
    Create("Panel")->Add<UIObstaclesPanel>()->RemovePhysicalObstacles();
    player.Wait(1);
    EXPECT_FALSE(scenes.Find<PhysicalObstacle>());

    auto indicator = Core::UI()->LoadAndRegisterWindow("Screens/InvulnerabilityIndicatorHud");
    auto left = Core::Data()->GetTemporaryProperty<float>("invulnerabilityValue");
    // Protection for 2 seconds: after one of them the property stands at 1 / 2 = 0.5, and after
    // three the indicator must be hidden.
    Create("Protection")->Add<CrashInvulnerabilityIndicator>()->HandleInvulnerabilityStarted(2);
    player.Wait(1);
    EXPECT_TRUE(indicator->IsVisible());
    EXPECT_NEAR(left->Value(), 0.5, 0.03);
    player.Wait(2);
    EXPECT_TRUE(indicator->IsHidden());

    // The component is added by hand to a row that lacks it, so its objects and label have to be
    // wired up here before the first step.
    auto badge = Load("Player/Statistic")->Add<MissionCountForSpecifiedVehicle>();
    badge->stateLocked = Create("Locked");
    badge->stateUnlocked = Create("Unlocked");
    badge->label = badge->Get<KeyValueLabel>()->valueLabel;
    badge->vehicleType = "Police";
    player.Step();
    // Whichever state the car is in, exactly one of the two objects may show.
    EXPECT_NE(badge->stateLocked->IsActive(), badge->stateUnlocked->IsActive());
    // The badge says "Police" and the store item "police", and they must still match. The badge is
    // checked without a frame in between, so it has to react to the unlocking itself.
    Core::Store()->UnlockStoreItem("police");
    EXPECT_TRUE(badge->stateUnlocked->IsActive() && !badge->stateLocked->IsActive());

    auto row = Load("Player/Statistic");
    auto label = row->Add<PlayerProfilePropertyLabel>();
    label->keyLabel = row->Get<KeyValueLabel>()->keyLabel;
    label->valueLabel = row->Get<KeyValueLabel>()->valueLabel;
    // The property is described by its key and by the name of its type, and SetLabelProperty has
    // to come before SetLabel, which writes the text.
    auto motto = Make<ConfigPropertyLabel>();
    motto->propertyKey = "motto";
    motto->dataType = "System.String";
    label->SetLabelProperty(motto);
    label->SetLabel();
    EXPECT_EQ(label->valueLabel->NonLocalizedText(), "NewValue");
}

TEST_F(SmallHudTest, AForcedMeasurementMakesASlowPictureCheaper) {
    DriveOff();
    auto window = As<Nembrio::UI::FpsWindow>(Core::UI()->LoadAndRegisterWindow("Screens/FpsWindow"));
    window->Show();
    // Shorter than the 3 s waited for each row below, so that a measurement is over before its
    // result is read.
    window->testTime = 2;
    struct Row {
        int width, height;
        float threshold; // the test player runs at 50 frames a second
        int widthAfter;
    };
    // At 50 frames a second a threshold of 45 is met and the width stays, while 55 is missed and
    // the picture gets smaller: 1920 becomes 1280, and 1000 becomes 500.
    for (const Row& row : {Row{1920, 1080, 45, 1920}, {1920, 1080, 55, 1280}, {1000, 600, 55, 500}}) {
        Screen::SetResolution(row.width, row.height, false);
        window->fpsThreshold = row.threshold;
        window->StartTimer(true);
        player.Wait(3);
        EXPECT_EQ(Screen::Width(), row.widthAfter);
    }
    EXPECT_EQ(Clock::FrameRateCap(), 30);
}

using LongProfilePictures = ProfileScreensTest;

// Takes no checks of its own beyond reaching each window; the result is the pictures.
TEST_F(LongProfilePictures, OfEachWindow) {
    DriveOff();
    player.Picture("profile/town");
    OpenProfile(player);
    player.Picture("profile/profile");
    DrawName();
    player.Picture("profile/name");
    player.Back();
    player.WaitFor("UIPlayerProfileWindow");
    player.Back();
    // Opened directly by its key, since this test is after its looks and not the way to it.
    Core::UI()->ShowWindow("UISpawnCratesWindow");
    player.WaitFor("UISpawnCratesWindow");
    player.Wait(1);
    player.Picture("profile/crate-drop");
}

} // namespace

} // namespace Lotmark
