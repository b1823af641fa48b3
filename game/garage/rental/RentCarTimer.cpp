/*
 * Offers a rental in a popup, takes payment in currency or by a video, and puts the player into
 * the chosen car. ShowRentalPopup opens the window and FillPopup then writes into it and sets the
 * offer as the timer's entry. The two Rent methods hand ChangeCar on as a callback, and a rental
 * that already runs goes to ChangeCar directly.
 */
#include "game/garage/rental/RentCarTimer.h"

#include "engine/base/Format.h"
#include "engine/base/Number.h"
#include "engine/scene/Resources.h"
#include "engine/ui/Image.h"
#include "framework/ui/localization/Label.h"
#include "framework/ui/localization/PlayersCulture.h"
#include "game/common/analytics/ExponeaReporterModule.h"
#include "game/common/catalogues/VehiclesInfoConfigNode.h"
#include "game/common/util/MultiplayerUtils.h"
#include "game/garage/crafting/CraftingCarsInfo.h"
#include "game/garage/scene/GarageModule.h"
#include "game/garage/scene/GarageUtils.h"
#include "game/ui/windows/UIPopup.h"

namespace Lotmark::Gameplay {

using namespace engine;
using Garage::GarageModule;

DESCRIBE(RentCarTimer) {
    c.Name("Lotmark.Gameplay.RentCarTimer").Base<PersistentTimer>();
    // The name is overloaded, so the cast picks the version without parameters.
    c.Method("ShowRentalPopup", static_cast<void (*)()>(&RentCarTimer::ShowRentalPopup));
}

namespace {

Ref<Sprite> PictureOfRentalCar(std::string_view carID) {
    Ref<Garage::CraftingCarInfo> car = Garage::CraftingCarsInfo::GetItem(carID);
    // A crafting entry with a picture of its own comes first; otherwise the general vehicle
    // picture serves.
    if (car && !car->renderAssetPath.empty()) return resources.Load<Sprite>(car->renderAssetPath);
    return VehiclesInfoConfigNode::GetVehicleRender(carID);
}

} // namespace

void RentCarTimer::ShowRentalPopup() {
    if (Instance().IsActive()) return ChangeCar();
    ShowRentalPopup(GarageModule::Config()->CurrentGarageObjectType(), &RentSelectedCarForCurrency,
                    &RentSelectedCarForVideo);
}

void RentCarTimer::ShowRentalPopup(std::string_view carID, Callback rentForCurrency, Callback rentForVideo) {
    // Without a video the popup uses another text and gets no third callback.
    bool hasVideo = Instance().IsVideoAvailable();
    UIPopup::Show(hasVideo ? "RentCar" : "RentCarGameplay", true, rentForCurrency, nullptr,
                  hasVideo ? rentForVideo : nullptr);
    FillPopup(carID, Instance().Settings().baseSettings, hasVideo);
}

void RentCarTimer::FillPopup(std::string_view carID, const TimerEntry& offer, bool hasVideoButton) {
    // Set even before the labels are written, so that the timer and the buttons go by the same
    // offer.
    Instance().SetEntry(offer);
    Ref<Sprite> picture = PictureOfRentalCar(carID);
    UIPopup::Image().SetSprite(picture);
    UIPopup::PrimaryImage().SetSprite(picture);
    const std::string price = Format(Nembrio::Localization::PlayersCulture(), "{0:N0}", offer.amount);
    // The times are divided down to whole minutes: 1800 becomes "30", and 90 becomes "1". The
    // price is grouped by the player's culture.
    UIPopup::Button1Label().SetParameters(ToText(offer.timeForCurrency / 60), price);
    if (hasVideoButton) UIPopup::Button3Label().SetParameters(ToText(offer.timeForVideo / 60), "");
}

void RentCarTimer::RentSelectedCarForCurrency() {
    Instance().TryGettingForCurrency(&ChangeCar);
}

void RentCarTimer::RentSelectedCarForVideo() {
    // Set before the video is asked for, so that its report can name this source.
    Analytics::ExponeaReporterModule::Current().adData.enumSource = Analytics::AdSource::rent_car;
    if (Instance().TryBuyingForVideo(&ChangeCar))
        Multiplayer::MultiplayerUtils::ChangeReconnectText("Renting car");
}

void RentCarTimer::ChangeCar() {
    // The choice is stored before the return to the game, which is to start with this car.
    GarageModule::Config()->SetLastSelectedVehicle(GarageModule::Config()->CurrentGarageObjectStoreType());
    Garage::GarageUtils::ReturnToGameFromCarDealer();
}

} // namespace Lotmark::Gameplay
