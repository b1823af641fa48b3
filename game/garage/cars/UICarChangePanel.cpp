/*
 * Fills a car's card and carries out what its buttons ask for. UpdateContent stores the car's key,
 * and the later actions work on that key, so it has to come first. Choosing and renting both end
 * in SelectCar, which hands the key to the window above; a car that is not owned leads to the
 * offer panel instead.
 */
#include "game/garage/cars/UICarChangePanel.h"

#include "framework/core/Core.h"
#include "framework/core/services/IUIService.h"
#include "game/common/analytics/ExponeaReporterModule.h"
#include "game/common/catalogues/VehicleInfo.h"
#include "game/garage/cars/UICarChangeButton.h"
#include "game/garage/cars/UICarChangeWindow.h"
#include "game/garage/rental/RentCarTimer.h"
#include "game/garage/scene/GarageModule.h"
#include "game/garage/scene/GarageUtils.h"
#include "game/garage/ui/UICarPanel.h"
#include "game/missions/model/LotmarkMission.h"
#include "game/missions/ui/UIMissionReqNotMetPanel.h"
#include "game/ui/windows/UIPopup.h"
#include "game/vehicles/PlayersCar.h"

namespace Lotmark {

using namespace engine;
using Gameplay::RentCarTimer;

DESCRIBE(UICarChangePanel) {
    c.Base<Component>().FIELD(carPanel).FIELD(carChangeButton).FIELD(drivenMark);
    c.METHOD(SelectCar).METHOD(CraftCar).METHOD(RentMyCar).METHOD(RentMyCarForCurrency);
    c.METHOD(RentMyCarForVideo);
}

void UICarChangePanel::UpdateContent(const std::string& carStoreType) {
    // The key is stored before the mark is set, because IsDriven compares with it.
    myCarStoreType = carStoreType;
    carPanel->UpdateCar(carStoreType);
    Ref<Garage::GarageInfo> garage = Garage::GarageModule::GetGarageInfoByVehicleStoreKey(carStoreType);
    carGarageID = garage ? garage->id : "";
    drivenMark->SetActive(IsDriven());
    // Rental is asked about first, so a car for rent gets the rent button whether or not it is
    // also available.
    if (Garage::GarageUtils::IsCarForRent(carStoreType))
        carChangeButton->ShowRentCarButton();
    else
        carChangeButton->SetButton(Garage::GarageUtils::IsCarAvailable(carStoreType));
}

void UICarChangePanel::Clear() {
    myCarStoreType.clear();
    carGarageID.clear();
}

bool UICarChangePanel::IsDriven() const {
    // While no car is driven there is no info, and the mark stays off.
    return PlayersCar::Info() && PlayersCar::Info()->vehicleStoreItemKey == myCarStoreType;
}

UICarChangeWindow& UICarChangePanel::Window() const {
    // The panel must sit below a UICarChangeWindow, since the result is used without a test.
    return *GetAbove<UICarChangeWindow>();
}

void UICarChangePanel::SelectCar() {
    Window().CarSelected(myCarStoreType);
}

void UICarChangePanel::CraftCar() {
    Analytics::ExponeaReporterModule::Current().virtualCurrencyPurchaseData.location = "car_change_panel";
    Handle<UIMissionReqNotMetPanel> offer = Core::UI()->GetWindow<UIMissionReqNotMetPanel>();
    // The offer is looked up before the window hides, so a refusal still has a visible window to
    // appear in.
    if (!offer) return Window().Refuse("carChange.notOwned");
    Window().Hide();
    offer->Show();
    offer->Populate(myCarStoreType, Ref<LotmarkMission>(mission.Get()));
}

void UICarChangePanel::RentMyCar() {
    RentCarTimer& timer = RentCarTimer::Instance();
    // A rental that is still running is not paid for again; the car is chosen at once.
    if (timer.IsActive()) return SelectCar();
    // The popup is shown first and then filled with the car and the base settings. Its handler
    // leads on to the payment.
    UIPopup::Show("RentCarGameplay", true, {this, &UICarChangePanel::RentMyCarForCurrency});
    RentCarTimer::FillPopup(myCarStoreType, timer.Settings().baseSettings, false);
}

void UICarChangePanel::RentMyCarForCurrency() {
    RentCarTimer::Instance().TryGettingForCurrency({this, &UICarChangePanel::SelectCar});
}

void UICarChangePanel::RentMyCarForVideo() {
    // The ad's source is noted before the attempt, so that it is already in place when the video
    // is asked for.
    Analytics::ExponeaReporterModule::Current().adData.enumSource = Analytics::AdSource::rent_car;
    RentCarTimer::Instance().TryBuyingForVideo({this, &UICarChangePanel::SelectCar});
}

} // namespace Lotmark
