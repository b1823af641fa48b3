/*
 * Plays the game through garage, customizing panel and part panels, and checks that balances,
 * saved settings, the look published to the network and the rendered car agree. A test prepares
 * ownership, currency or saved indices in the callback of a drive-off helper, enters with
 * Customise, changes parts through OpenParts and Browse, and goes back before it reads the result.
 * CustomizingDeviceTest runs its purchase story once per input device, because turning, browsing
 * and pressing take different routes there. The pictures test at the end saves screenshots and
 * compares nothing.
 */
#include "tests/app/customizing/CustomizingTest.h"

#include "engine/input/DeviceEvents.h"
#include "engine/render/Camera.h"
#include "engine/render/ParticleSystem.h"
#include "framework/core/services/ILocalizationService.h"
#include "framework/networking/Networking.h"
#include "game/garage/cars/CarStateManager.h"
#include "game/garage/customizing/CustomizableParts.h"
#include "game/garage/customizing/CustomizeConfigNode.h"
#include "game/garage/customizing/windows/CarCustomizePanel.h"
#include "game/garage/customizing/windows/CompatibilePart.h"
#include "game/garage/scene/GarageManager.h"
#include "game/spare/CustomizeWindow.h"
#include "game/spare/UIPartElement.h"
#include "game/vehicles/setup/VehicleParts.h"

namespace Lotmark::Customization {

using namespace engine;

namespace {

// World position at the moment of the call. A test keeps one result and subtracts it from a later
// one to measure how far the camera has travelled.
Vector3 CameraPlace() {
    return Garage::GarageManager::Instance()->garageCamera->Transform().Position();
}

std::int64_t Owned(const std::string& currency) {
    return Core::Store()->GetCurrencyCount(currency);
}

// Keeps the panel's order and puts a space after each name, so the expected strings end in a space
// as well. Inactive buttons are kinds the present vehicle does not offer.
std::string KindsOnOffer() {
    std::string names;
    for (const auto& button : Core::UI()->GetWindow<CarCustomizePanel>()->parts) {
        if (button->IsActive()) names += button->Name() + " ";
    }
    return names;
}

// Reads what the network player carries, not the car in the scene, so it proves that a choice was
// published. A property that is not set gives an empty text.
std::string PublishedLook() {
    return Nembrio::Networking::myPlayer()->GetPlayerProperty("Customization").Or<std::string>("");
}

} // namespace

class CustomizingDeviceTest : public CustomizingTest, public testing::WithParamInterface<InputDevice> {
protected:
    // Turns one intention into the input of the device under test. Keyboard and gamepad go on
    // turning while their state stays set; mouse and finger do their moving inside this call and
    // then stay pressed until it is called with false.
    void HoldAndTurn(bool isHeld) {
        InputDevice device = GetParam();
        if (device == InputDevice::Keyboard) return player.Set("TurnCar", isHeld);
        if (device == InputDevice::Gamepad) return DeviceEvents::GamepadAxis("rightx", isHeld ? 1 : 0);
        Vector2 at = {200, 360};
        bool isMouse = device == InputDevice::Mouse;
        if (!isHeld)
            return isMouse ? DeviceEvents::MouseUp(MouseButton::Left, at) : DeviceEvents::FingerUp(1, at);
        isMouse ? DeviceEvents::MouseDown(MouseButton::Left, at) : DeviceEvents::FingerDown(1, at);
        // The drag goes from x 200 to 320 in 40 moves of 3. A game step before each move spreads
        // it over time, so the game meets a drag and not one jump.
        for (int i = 0; i < 40; ++i) {
            player.Step();
            at.x += 3;
            isMouse ? DeviceEvents::MouseMove(at) : DeviceEvents::FingerMove(1, at);
        }
    }
    // The first wait lets the camera finish its approach, which would otherwise count as turning.
    // The last one follows the release, so that the next camera check does not begin in mid-turn.
    void ExpectTurningMovesTheCamera() {
        player.Wait(1.5);
        Vector3 wholeCarView = CameraPlace();
        HoldAndTurn(true);
        player.Wait(1.2);
        EXPECT_GT((CameraPlace() - wholeCarView).Length(), 3);
        HoldAndTurn(false);
        player.Wait(1);
    }
    // He tries one on, lacks a coin, and goes back to the car as it was.
    void ExpectAWingIsTooDear() {
        // The vertex count stands for the shape of the body: a spoiler adds vertices to the shared
        // mesh, and taking it off has to bring back exactly this number.
        const int plain = InBay("hatch").Body->SharedMesh()->VertexCount();
        OpenParts("Spoilers");
        player.Wait(1.5);
        // Measured in the car's own space, where a z below -3 means that the camera now stands
        // behind the tail.
        EXPECT_LT(Cars()->CurrentCar()->Transform().ToLocal(CameraPlace()).z, -3);
        // Three entries that wrap around. Each name is checked before the step away from it, so
        // after the fifth step the panel stands on "Wing" again.
        for (const char* name : {"None", "Lip", "Wing", "None", "Lip"}) {
            EXPECT_TRUE(player.Sees(name)) << name;
            Browse();
        }
        EXPECT_GT(InBay("hatch").Body->SharedMesh()->VertexCount(), plain);
        // Trying a part on changes the mesh on show but leaves the chosen index at 0.
        EXPECT_EQ(Hatch().Spoiler.MeshIndex(), 0);
        player.Press("Buy");
        player.WaitFor("UIPopupWindow");
        EXPECT_TRUE(player.Sees("popup.noGold.text"));
        // The wing costs 3500 Gold and one Rare_Suspension. With 3499 the purchase has to fail as
        // a whole, without taking the Rare_Suspension.
        EXPECT_EQ(std::pair(Owned("Gold"), Owned("Rare_Suspension")), std::pair(3499L, 1L));
        // The first step back closes the popup and uncovers the part panel. Leaving that panel is
        // what takes the unpaid wing off again.
        player.Back();
        player.WaitFor("UIPartPanel");
        BackTo("CarCustomizePanel");
        EXPECT_EQ(InBay("hatch").Body->SharedMesh()->VertexCount(), plain);
    }
};
INSTANTIATE_TEST_SUITE_P(, CustomizingDeviceTest, EveryDevice(), DeviceName);

TEST_P(CustomizingDeviceTest, AColourAndABoughtWingStayOnTheCar) {
    player.Use(GetParam());
    DriveOffWithTwoCars([] {
        // Adds the difference, so the balance is 3499 whatever a new player starts with.
        Core::Store()->AddCurrency("Gold", 3499 - int(Owned("Gold")));
        Core::Store()->AddCurrency("Rare_Suspension", 1);
    });
    EXPECT_EQ(PublishedLook(), "0;0;0;0;0;0;0;0;0;-1");
    Customise();
    ExpectTurningMovesTheCamera();
    ASSERT_EQ(Hatch().BodyColors.size(), 13u);
    // Buttons count from 1 and the list from 0, so "Color4" is BodyColors[3]. The saloon's paint
    // is kept to show that colouring one car leaves its neighbour alone.
    Color fourth = Hatch().BodyColors[3], saloonPaint = PaintOf(InBay("saloon"));
    Ref<Mesh> plain = InBay("hatch").Body->SharedMesh();
    player.Press("Color4");
    EXPECT_EQ(PaintOf(InBay("hatch")), fourth);
    EXPECT_EQ(PaintOf(InBay("saloon")), saloonPaint);
    // Paint is an override on the body's renderer: the mesh must stay the same object, and the
    // glass must get no overrides.
    EXPECT_EQ(InBay("hatch").Body->SharedMesh(), plain);
    EXPECT_TRUE(InBay("hatch").Glass->Get<Renderer>()->Overrides().IsEmpty());

    ExpectAWingIsTooDear();

    // 3499 + 1 pays the price exactly, which is why both balances end at zero below.
    Core::Store()->AddCurrency("Gold", 1);
    OpenParts("Spoilers");
    Browse();
    Browse();
    player.Press("Buy");
    EXPECT_TRUE(Cars()->customizeEffect->IsPlaying());
    // Buying does not yet fit the part. Three steps through three entries lead back to the wing,
    // which now offers "Select" in place of "Buy".
    for (int i = 0; i < 3; ++i) Browse();
    player.Press("Select");
    player.WaitFor("CarCustomizePanel");
    EXPECT_EQ(std::pair(Owned("Gold"), Owned("Rare_Suspension")), std::pair(0L, 0L));
    EXPECT_EQ(Garage::CarStateManager::CraftedCustomizationsTotalCount(), 1); // "None" was free
    int withWing = InBay("hatch").Body->SharedMesh()->VertexCount();
    BackTo("UICarFocusWindow");
    player.Press("Drive");
    WaitForLevel();
    // Against the look at the start, the seventh field is now 2, the wing after "None" and "Lip",
    // and the eighth is 3, the index behind "Color4".
    EXPECT_EQ(PublishedLook(), "0;0;0;0;0;0;2;3;0;-1");

    // Starting the core anew means that paint and wing have to come from saved data, not from
    // objects left over from the garage.
    StopCore();
    DriveOff();
    player.Hold("Throttle", 1);
    player.Set("Brake", true);
    player.Wait(0.2);
    CarCustomizer& driven = *Car()->Get<CarCustomizer>();
    EXPECT_EQ(PaintOf(driven), fourth);
    // The brake is still set at this point, so the body has to show a positive _Intensity next to
    // its paint.
    EXPECT_GT(Shown(driven.Body, "_Intensity").r, 0);
    EXPECT_EQ(driven.Body->SharedMesh()->VertexCount(), withWing);
}

TEST_F(CustomizingTest, RimsAreBoughtForOneCarAndTheirColourIsFree) {
    DriveOffWithTwoCars([] { Core::Store()->AddCurrency("Gold", 1500); });
    Customise();
    Color paint = PaintOf(InBay("hatch"));
    OpenParts("Rims");
    Browse();
    // Moves the focus to the button first, since the two submits act on whatever is focused.
    player.GoTo("Buy");
    player.Wait(0.6); // it has just appeared
    SubmitTwice(0.1); // a double click buys, and leaves the panel open
    player.Wait(1);
    player.Press("Color4");
    BackTo("CarCustomizePanel");
    // Only the ninth field differs from a plain car: rim colour 3. The bought rims are not fitted
    // without "Select", while the colour holds at once.
    EXPECT_EQ(Hatch().ToString(), "0;0;0;0;0;0;0;0;3;-1");
    EXPECT_EQ(Shown(InBay("hatch").RR_Wheel, "_RimColor"), Hatch().RimColors[3]);
    EXPECT_EQ(PaintOf(InBay("hatch")), paint);
    // Part ids begin with the car, so the same rims stay unbought for the saloon.
    EXPECT_TRUE(Garage::CustomizeConfigNode::GetPart("hatch_rims2")->IsBought());
    EXPECT_FALSE(Garage::CustomizeConfigNode::GetPart("saloon_rims2")->IsBought());

    // The shop comes between.
    OpenParts("Rims");
    player.Press("Shop");
    player.WaitFor("UIStoreWindow");
    player.Back();
    player.WaitFor("UIPartPanel");
    BackTo("CarCustomizePanel");
    // The visit to the shop must not send the car back to its bay; it still stands at the
    // customizing place.
    EXPECT_LT(
        (Cars()->CurrentCar()->Transform().Position() - Cars()->customizationTransform->Position()).Length(),
        0.1);
}

TEST_F(CustomizingTest, EachVehicleOffersWhatItHasAndGoesBackIntoItsBay) {
    // The saved bay puts the bike into the first bay of MainGarage, which the last case opens.
    DriveOffOwning({"hatch", "taxi", "bus", "bike"}, [] { SaveBays({"bike"}, {false}); });
    const std::array<const char*, 3> cases[] = {
        {"PassengerTransportGarage", "Bay1", "hood frontBumper rims skirts rearBumper exhaust spoiler "},
        {"PassengerTransportGarage", "Bay2", "frontBumper rims skirts rearBumper exhaust "},
        {"MainGarage", "Bay1", "rims "}};
    for (auto [garage, bay, kinds] : cases) {
        Customise(garage, bay);
        SCOPED_TRACE(OnShow());
        EXPECT_EQ(KindsOnOffer(), kinds);
        EXPECT_FALSE(Bottom()->driveButton->IsActive());
        player.Press("Color5");
        EXPECT_EQ(PaintOf(InBay(OnShow())), InBay(OnShow()).customCarSettings->BodyColors[4]);
        player.Back();
        player.WaitFor("UICarFocusWindow");
        player.Wait(1.5);
        // Both positions are local to the car's parent. The wait above gives the car time to
        // travel back before it is measured.
        EXPECT_LT(
            (Cars()->CurrentCar()->Transform().LocalPosition() - Cars()->CurrentCar()->garageObjectShown)
                .Length(),
            0.1);
        // Leaves the garage, so that the next case enters its own from a level.
        player.Press("Drive");
        WaitForLevel();
    }
}

TEST_F(CustomizingTest, IndicesBeyondTheirListsHarmNothing) {
    DriveOffWithTwoCars([] {
        SaveIndex("hatchBodyColorIndex", 99);
        SaveIndex("hatchRimIndex", 50);
        SaveIndex("hatchTireIndex", 9);
        SaveIndex("hatchHoodIndex", 7);
        Core::Store()->AddCurrency("Gold", 5000);
    });
    // Taken before the garage opens, so a purchase made by accident in any step below would show.
    std::int64_t gold = Owned("Gold");
    Customise();
    // Colour 99, rim 50 and tire 9 come back as 0, but hood 7 is kept, so the hood panel has to
    // cope with an index that has no entry.
    EXPECT_EQ(Hatch().ToString(), "0;0;0;0;0;7;0;0;0;-1");
    EXPECT_EQ(PaintOf(InBay("hatch")), Hatch().BodyColors[0]);
    OpenParts("Hoods");
    // With no entry at 7 there is nothing to buy or select; one step leads to the standard hood,
    // which can be selected.
    EXPECT_FALSE(player.Sees("Buy") || player.Sees("Select"));
    Browse();
    EXPECT_TRUE(player.Sees("Standard") && player.Sees("Select"));
    BackTo("CarCustomizePanel");
    EXPECT_FALSE(Hatch().Hood.Mesh);
    EXPECT_EQ(Owned("Gold"), gold);
}

TEST_F(CustomizingTest, TheWindowForChassisPartsFollowsTheAvailableSlots) {
    DriveOffWithTwoCars();
    Customise();
    using Axel = Kordyn::VehicleItem::Axel;
    std::string tires(ClassOf<Kordyn::Settings::Parts::Tires>().Name());
    Garage::CustomizableParts& slots = *Cars()->CurrentCar()->customizableParts;
    // One slot with tires, one that is unavailable, and one that is available but has no part
    // types.
    slots.allParts = {{"front", true, Axel::FrontAxel, {tires}, {}},
                      {"off", false, {}, {}, {}},
                      {"bare", true, {}, {}, {}}};
    AddContent("Test/Chassis.template.xml",
               R"(<template><use template="Garage/Layer"><CustomizeWindow key="Chassis"/>
        <use template="UI/Texts/Text"><UIPartElement partName="." noneParam="customise.none"/></use></use></template>)");
    Core::UI()->LoadAndRegisterWindow("Test/Chassis");
    auto window = Core::UI()->GetWindow<Garage::CustomizeWindow>();
    window->Show();
    player.WaitFor("Chassis");
    auto element = window->GetBelow<Garage::UIPartElement>();

    // A step back from the opening slot lands on "bare", where the element hides for want of
    // parts. The step forward returns to "front", and a part can be chosen again.
    window->ShowPreviousCarPart();
    EXPECT_EQ(slots.CurrentPart().name, "bare");
    EXPECT_FALSE(element->IsActive());
    window->ShowNextCarPart();
    element->NextPart();
    // The key joins car id, axel and the class name of the part.
    EXPECT_NE(Core::Data()->GetProperty<std::string>("hatchFrontAxel" + tires)->Value(), "");
}

// Below build/play/pictures/customizing.
using LongCustomizingPictures = CustomizingTest;

TEST_F(LongCustomizingPictures, WindowsAndPartViews) {
    DriveOffOwning({"hatch", "bus"}, [] { SaveBays({"hatch"}, {false}); });
    for (std::string car : {"bus", "hatch"}) {
        car == "bus" ? Customise("PassengerTransportGarage", "Bay2") : Customise();
        player.Wait(1.5);
        player.Picture("customizing/" + car);
        for (const auto& button : Core::UI()->GetWindow<CarCustomizePanel>()->parts) {
            if (!button->IsActive()) continue;
            OpenParts(button->Object().Name());
            player.Tap("Previous");
            player.Wait(1.5);
            player.Picture("customizing/" + car + "-" + button->Name());
            BackTo("CarCustomizePanel");
        }
        // Stops with the hatch's panel still open, because the Arabic pictures below are taken
        // from it.
        if (car == "hatch") break;
        BackTo("UICarFocusWindow");
        player.Press("Drive");
        WaitForLevel();
    }
    Screen::SetResolution(1024, 768, false);
    Core::Localization()->SetActiveLanguage("Arabic");
    player.Wait(1.5);
    player.Picture("customizing/arabic");
    OpenParts("Rims");
    player.Tap("Previous");
    player.Wait(1.5);
    player.Picture("customizing/arabic-rims");
}

} // namespace Lotmark::Customization
