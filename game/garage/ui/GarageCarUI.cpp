/*
 * Runs the panel that floats over one car or bay: which of its pages are seen, where it hangs, and
 * what its price, stars and upgrades say. Events of the car list drive it. A change of state or
 * leaving the store refreshes the pages and the position, a change of car refreshes the buttons,
 * stars and sliders. Hide, Show and the two page methods start from a blank panel, whereas a
 * refresh switches only the pages that depend on the state.
 */
#include "game/garage/ui/GarageCarUI.h"

#include "engine/render/Camera.h"
#include "engine/render/Sprite.h"
#include "engine/ui/Image.h"
#include "game/common/FinishedTutorials.h"
#include "game/common/Moment.h"
#include "game/flow/states/GameplayCommands.h"
#include "game/garage/cars/CarStateManager.h"
#include "game/garage/cars/GarageCarList.h"
#include "game/garage/crafting/widgets/CraftButton.h"
#include "game/garage/crafting/widgets/UpgradeButton.h"
#include "game/garage/crafting/widgets/UpgradesPanel.h"
#include "game/garage/scene/GarageModule.h"
#include "game/garage/ui/StarsBar.h"
#include "game/garage/widgets/CarLabels.h"
#include "game/store/PricePanel.h"

namespace Lotmark::Garage {

using namespace engine;

DESCRIBE(GarageCarUI) {
    c.Base<Component>().FIELD(carStoreKey).FIELD(garageProfileID).FIELD(upgradeTutorialToStart);
    c.FIELD(carTopPanel).FIELD(carInfoPanel).FIELD(carBuyPanel).FIELD(carSelectPanel);
    c.FIELD(carUpgradePanel).FIELD(carPricePanel).FIELD(carStarsPanel).FIELD(carCreatorPanel);
    c.FIELD(carSlotReplacePanel).FIELD(carEmptySlotPanel).FIELD(carTutorialPanel).FIELD(mainGaragePrice);
    c.FIELD(starsBar).FIELD(starsPanel).FIELD(pricePanel).FIELD(craftButton).FIELD(upgradeButton);
    c.FIELD(upgradesPanel).FIELD(infoIcon).METHOD(ShowUpgradePanel).METHOD(ShowCarCreatorPanel);
    c.METHOD(SelectCarSlot);
}

namespace {

constexpr int starsOverCar = 5;
constexpr float heightOverEmptyBay = 2.2f; // metres

void SwitchPage(const GarageCarUI::Page& page, bool on) {
    // Pages are optional, and one that is not set is passed over.
    if (page) page->SetActive(on);
}

} // namespace

void GarageCarUI::OnEnabled() {
    following.push_back(GarageCarList::OnStateChanged.Add({this, &GarageCarUI::RefreshPopups}));
    following.push_back(GarageCarList::OnCarChanged.Add({this, &GarageCarUI::RefreshCarPanel}));
    following.push_back(GarageCarList::OnStoreExit.Add({this, &GarageCarUI::RefreshPopups}));
    if (craftButton) craftButton->Init();
}

void GarageCarUI::OnLateFrame() {
    // Takes the camera's own rotation rather than aiming at it, so the panels of all bays stay
    // parallel to the screen.
    if (Handle<Camera> camera = Camera::Main()) Transform().SetRotation(camera->Transform().Rotation());
}

bool GarageCarUI::SlotIsEmpty() const {
    Handle<GarageCarList> list = GarageCarList::Instance();
    return list && list->GetSlotEmpty(GetAbove<GarageCar>());
}

// Above its car; in a row over the empty bays, whatever cars would stand there.
void GarageCarUI::Float() {
    // Put back on every call, since a bay that was empty before has left the panel at another
    // height.
    Transform().SetLocalPosition({});
    if (!SlotIsEmpty()) return;
    Vector3 place = Transform().Position();
    // Only the height is replaced. Over a car object at 0.5 the panel hangs at 2.7, however tall
    // the car is.
    place.y = GetAbove<GarageCar>()->Transform().Position().y + heightOverEmptyBay;
    Transform().SetPosition(place);
}

void GarageCarUI::Hide() {
    for (const Page& page :
         {carTopPanel, carInfoPanel, carBuyPanel, carSelectPanel, carUpgradePanel, carPricePanel,
          carStarsPanel, carCreatorPanel, carSlotReplacePanel, carEmptySlotPanel, carTutorialPanel})
        SwitchPage(page, false);
    // Raised on every call, even if no upgrade page was open.
    OnUpgradeStateChanged.Raise(false);
}

void GarageCarUI::Show() {
    Hide();
    if (upgradesPanel) upgradesPanel->SetVehicleId(carStoreKey);
    // Filled in once from the current garage; a profile that is already set is kept.
    if (garageProfileID.empty()) garageProfileID = GarageModule::CurrentGarageProfile();
    Ref<GarageInfo> garage = GarageModule::GetGarageInfo(garageProfileID);
    // Without an icon or a known garage, the icon keeps its last picture and colour.
    if (!infoIcon || !garage) return;
    infoIcon->SetSprite(garage->GarageSymbol());
    infoIcon->SetColor(garage->garageColor);
}

void GarageCarUI::RefreshCarPanel() {
    if (craftButton) craftButton->SetCraftButton(carStoreKey);
    if (upgradeButton) upgradeButton->SetUpgradeButton(carStoreKey);
    if (starsBar) starsBar->SetStars(CarStateManager::GetVehicleUpgradeNumber(carStoreKey), starsOverCar);
    // The parts above are each optional, and the sliders need the panel. The id is set before them
    // so that they are set for this car.
    if (!upgradesPanel) return;
    upgradesPanel->SetVehicleId(carStoreKey);
    upgradesPanel->SetSliders();
}

void GarageCarUI::RefreshPopups() {
    Handle<GarageCarList> list = GarageCarList::Instance();
    bool hasSlots = list && list->OutsideCarDealer(),
         isOverview = GarageCarList::State() == GarageState::Overview;
    // A price is seen only in a dealer's overview, on a car that is not bought yet.
    bool showsPrice = isOverview && !hasSlots && !CarStateManager::IsVehicleBought(carStoreKey);
    // Price and stars exclude each other: a bought car at the dealer shows stars, and so does
    // every filled bay of a garage. An empty bay shows neither stars nor, in a garage, a price.
    bool showsStars = isOverview && !showsPrice && !SlotIsEmpty();
    bool startsLesson = showsStars && IsTimeForUpgradeLesson();

    // The pages of upgrading and creating are not switched below, so a refresh leaves them open if
    // they are.
    Float();
    SwitchPage(carPricePanel, showsPrice);
    SwitchPage(carStarsPanel, showsStars);
    SwitchPage(carTutorialPanel, startsLesson);
    SwitchPage(carEmptySlotPanel, isOverview && SlotIsEmpty());
    // Offered over every bay while a slot is being chosen, but not at a dealer.
    SwitchPage(carSlotReplacePanel, hasSlots && GarageCarList::State() == GarageState::SlotSelect);
    if (isOverview && mainGaragePrice) mainGaragePrice->SetItemID(carStoreKey);
    if (showsPrice && pricePanel) pricePanel->Refresh(carStoreKey);
    if (starsPanel) starsPanel->SetStars(CarStateManager::GetVehicleUpgradeNumber(carStoreKey), starsOverCar);
    // Comes last, when the pages already stand as the lesson will find them.
    if (startsLesson) GameplayCommands::StartTutorial(upgradeTutorialToStart);
}

bool GarageCarUI::IsTimeForUpgradeLesson() const {
    // Due only for the first car in the buying order, once its upgrade can be paid for, and
    // neither during another lesson nor after this one is finished.
    return !Moment::areLessonsOff && !Moment::IsLesson() && !FinishedTutorials::Has(upgradeTutorialToStart) &&
           carStoreKey == CarStateManager::GetCarIDFromBuyOrder(0) &&
           CarStateManager::IsVehicleUpgradeAffordable(carStoreKey);
}

void GarageCarUI::ShowUpgradePanel() {
    // Listeners hear false from here and then true below, so the last word is that upgrading is
    // on.
    Hide();
    SwitchPage(carTopPanel, true);
    SwitchPage(carUpgradePanel, true);
    if (starsBar) starsBar->SetNextUpgradeStar();
    OnUpgradeStateChanged.Raise(true);
}

void GarageCarUI::ShowCarCreatorPanel() {
    // Also tells the listeners that upgrading is over, which stays so on this page.
    Hide();
    SwitchPage(carCreatorPanel, true);
}

void GarageCarUI::SelectCarSlot() {
    // The bay is named by the car object above this panel, which is there even if its slot is
    // empty.
    if (Handle<GarageCarList> list = GarageCarList::Instance()) list->ReplaceCar(GetAbove<GarageCar>());
}

} // namespace Lotmark::Garage
