/*
 * Builds garage widgets from template text written in the tests and checks them against a hall
 * that is really open. Each test drives off first, and those that need cars then enter
 * PassengerTransportGarage, where the taxi comes first and the bus second. Add turns markup into
 * live objects, whose components then follow the car on show or change it. Some tests also alter
 * the garage settings in place, before the step that reads them.
 */
#include "engine/scene/Resources.h"
#include "engine/scene/Template.h"
#include "engine/ui/Image.h"
#include "framework/ui/localization/Label.h"
#include "game/garage/scene/LastUnlockedGarageObject.h"
#include "game/garage/ui/GarageCarUI.h"
#include "game/garage/widgets/CarButtons.h"
#include "game/garage/widgets/CarLabels.h"
#include "game/spare/CarCarousel.h"
#include "game/spare/CarsList.h"
#include "tests/app/garage/GarageTest.h"

namespace Lotmark::Garage {

using namespace engine;

// What no delivered hall or window uses.
class GarageWidgetsTest : public GarageTest {
protected:
    // The counter gives each piece of markup a path of its own, so a test can add several without
    // one replacing another. The two frames let the new components start before the test touches
    // them.
    Handle<SceneObject> Add(const std::string& objects) {
        std::string path = Format("Widgets/Number{0}", ++added);
        AddContent(path + ".template.xml", "<template>" + objects + "</template>");
        Handle<SceneObject> made = resources.Load<Template>(path)->Create();
        player.Step(2);
        return made;
    }

private:
    int added = 0;
};

TEST_F(GarageWidgetsTest, CarsAreReplacedOrAnimatedWhereAHallSaysSo) {
    DriveOffOwning({});
    Enter("PassengerTransportGarage");
    // The handles are taken before anything moves, because the checks need the car that has left
    // as well as the one that came.
    Handle<GarageObject> taxi = Cars()->garageObjects[0], bus = Cars()->garageObjects[1];
    Cars()->animationType = GarageAnimationType::replace;
    Cars()->FocusCarOfType("taxi");
    Cars()->ShowNext();
    // No frame passes after ShowNext: with replace, the taxi must be gone and the bus there at
    // once.
    EXPECT_TRUE(!taxi->Object().IsActive() && bus->Object().IsActive());

    // The hatchback's model for a bus, because that one can be given an animator.
    AddContent(
        "Cars/Templates/hatch/Common/Model.template.xml",
        R"(<template><use template="Cars/hatch/model"><Animator machine="Animation/GarageCar"/></use></template>)");
    // The settings and the list already in the hall each hold an animation type, so both are set.
    GarageModule::Config()->garageAnimationType = Cars()->animationType = GarageAnimationType::animator;
    // The type is changed before Show, and the template was added before both, so the car that
    // appears has the animator.
    bus->SetGarageObjectType("hatch");
    bus->Show();
    player.Step(5);
    const Transform& model = As<GarageCar>(bus)->Model()->Transform();
    // Five frames in, the model is still more than 5 behind its place along z; a second later it
    // is within 0.01 of it. A car that simply appeared would fail the first check.
    EXPECT_LT(model.LocalPosition().z, -5);
    player.Wait(1);
    EXPECT_NEAR(model.LocalPosition().z, 0, 0.01);
}

TEST_F(GarageWidgetsTest, NeighboursWithoutCarsAreSkippedAndLockedGaragesSayWhy) {
    DriveOffOwning({});
    // A garage without cars is passed over in both directions. Each call also moves the current
    // garage: forward to EmergencyGarage, back to MainGarage, and back once more to CarRental. The
    // order of these three checks therefore matters.
    GarageModule::GetGarageInfo("PassengerTransportGarage")->carOrder.clear();
    EXPECT_EQ(GarageModule::NextGarageSceneName(), "EmergencyGarage");
    EXPECT_EQ(GarageModule::PreviousGarageSceneName(), "MainGarage");
    EXPECT_EQ(GarageModule::PreviousGarageSceneName(), "CarRental");
    GarageModule::SetCurrentGarageScene("Nowhere");
    // An unknown scene name leaves the profile at CarRental, the garage reached just before.
    EXPECT_EQ(GarageModule::CurrentGarageProfile(), "CarRental");

    Ref<GarageInfo> depot = GarageModule::GetGarageInfo("PassengerTransportGarage");
    depot->carOrder = {"boat", "bus"};
    // The configured order is only a wish: "boat", which is no car of this garage, drops out, and
    // the taxi it leaves out is added at the end.
    EXPECT_EQ(depot->CarOrder(), (std::vector<std::string>{"bus", "taxi"}));
    // The key still finds the garage of the bus with a suffix behind its name.
    EXPECT_EQ(GarageConfigNode::GetGarageInfoByVehicleStoreKey("bus_Tutorial"), depot);

    // The garage is closed before the car is put on its spot, since arriving there brings up the
    // popup.
    GarageModule::GetGarageInfo("EmergencyGarage")->isAvailable = false;
    StopAt("PoliceStation.garage");
    player.WaitFor("UIPopupWindow");
    EXPECT_TRUE(player.Sees("popup.locked.emergency.text"));
}

TEST_F(GarageWidgetsTest, WidgetsFollowTheCarOnShowAndItsPurchase) {
    // The gold added equals the 5,500 that the price label shows for the bus further down, so the
    // purchase can go through.
    DriveOffOwning({}, [] { Core::Store()->AddCurrency("Gold", 5500); });
    Enter("PassengerTransportGarage");
    // The attributes name other objects in the same markup: buyButton="Buy" means the child Buy,
    // and "../Title" is looked up from Row. Unlocked starts inactive, so finding it active later
    // proves that the counter switched it.
    Handle<SceneObject> all = Add(R"(<object>
        <GarageObjectSelectionButton buyButton="Buy" selectButton="Select"/>
        <GarageObjectID garageObjectType="bus"/>
        <CounterForSpecifiedGarageObject stateLocked="Locked" stateUnlocked="Unlocked"/>
        <FocusAssignedCar assignedCar="bus"/><TestCarsList/><RotateCarObject/>
        <object name="Buy"/><object name="Select"/><object name="Locked"/><object name="Unlocked" active="false"/>
        <object name="Name"><RectTransform/><Label/><GarageObjectNameLabel/></object>
        <object name="Title"><RectTransform/><Label/><DisplayCarName/></object>
        <object name="Price"><RectTransform/><Label/><DisplayCarUpgradePrice itemID="bus"/></object>
        <object name="Row"><RectTransform/><Image/><UIGarageCarListElement carIcon="." carName="../Title"/></object></object>)");
    auto isOn = [&](std::string_view name) { return all->Child(name)->IsActive(); };

    // Focus brings the bus on show, and the name label and the buttons have to follow without
    // being told.
    all->Get<FocusAssignedCar>()->Focus();
    EXPECT_EQ(GarageCarList::State(), GarageState::FocusCar);
    EXPECT_EQ(all->GetBelow<Nembrio::UI::Label>()->Text(), "bus");
    EXPECT_TRUE(isOn("Buy") && !isOn("Select"));
    all->Get<GarageObjectSelectionButton>()->BuyCurrentGarageObject();
    EXPECT_TRUE(!isOn("Buy") && isOn("Select") && !isOn("Locked") && isOn("Unlocked"));
    // The list must take in the bought car, and only once.
    EXPECT_EQ(std::ranges::count(all->Get<TestCarsList>()->GarageTypes, "bus"), 1);

    auto textOf = [&](std::string_view name) { return all->Child(name)->Get<Nembrio::UI::Label>()->Text(); };
    // The component is fetched by its base type, DisplayCarPrice, though the markup creates a
    // DisplayCarUpgradePrice.
    all->Child("Price")->Get<DisplayCarPrice>()->Refresh();
    EXPECT_EQ(textOf("Title") + " " + textOf("Price"), "Hatchback 5,500");
    auto row = all->Child("Row")->Get<UIGarageCarListElement>();
    // The braces must come out as they are: the row shows the text it is given and does not treat
    // it as a format. It writes to Title, which carName points to.
    row->SetText("{0}");
    row->SetCarIcon(resources.Load<Sprite>("Pictures/Cars/bus"));
    EXPECT_EQ(textOf("Title"), "{0}");
    EXPECT_EQ(row->Get<Image>()->GetSprite()->Path(), "Pictures/Cars/bus");

    Handle<GarageCarUI> panel = Cars()->CurrentCar()->CarUI;
    // Two plain objects serve as the panels. Both are off after the purchase, so each check below
    // sees a real change, and showing one panel must hide the other.
    panel->carUpgradePanel = all->Child("Buy");
    panel->carCreatorPanel = all->Child("Locked");
    panel->ShowUpgradePanel();
    EXPECT_TRUE(isOn("Buy") && !isOn("Locked"));
    panel->ShowCarCreatorPanel();
    EXPECT_TRUE(!isOn("Buy") && isOn("Locked"));

    // The number at the end of the name counts from one and the index from zero, so 3 gives 2. A
    // name that does not end in a number gives 0.
    EXPECT_EQ(LastUnlockedGarageObject::GetLastGarageObjectIndex("GarageObject3"), 2);
    EXPECT_EQ(LastUnlockedGarageObject::GetLastGarageObjectIndex("GarageObject3b"), 0);
}

TEST_F(GarageWidgetsTest, ACarouselAndTheGarageShowTheSameCar) {
    DriveOffOwning({});
    Enter("PassengerTransportGarage");
    // The cards are laid out 600 wide in a view of 300, so the list has to scroll to bring the
    // second card to Middle. The index of each card matches the place of its car in the garage.
    Handle<SceneObject> carousel = Add(R"(<object><RectTransform sizeDelta="300 100"/><Canvas/>
        <ScrollView content="Cards"/><ScrollRectSnap snapCenter="Middle"/><RefreshCurrentGarageObjectOnList/>
        <object name="Middle"><RectTransform/></object>
        <object name="Cards"><RectTransform sizeDelta="600 100"/><HorizontalLayout/>
          <object name="Taxi"><RectTransform/><GarageCarID garageObjectType="taxi" index="0"/></object>
          <object name="Bus"><RectTransform/><GarageCarID garageObjectType="bus" index="1"/></object>
        </object></object>)");
    EXPECT_EQ(OnShow(), "taxi");
    // Only the card is told to move; the garage has to follow by itself once the list has had a
    // second to settle.
    carousel->Child("Cards/Bus")->Get<GarageCarID>()->SetElement();
    player.Wait(1);
    EXPECT_EQ(OnShow(), "bus");
}

} // namespace Lotmark::Garage
