/*
 * Fills a panel from the store key of a car and answers a click on it. UpdateCar turns the key
 * into a vehicle, whose id then leads to the crafting entry, the picture, the paint and the
 * garage. A click follows isMine: it opens the choice of another car, or hands networkPlayer to
 * the profile window, so these two must fit the car shown.
 */
#include "game/garage/ui/UICarPanel.h"

#include "engine/render/Sprite.h"
#include "engine/scene/Resources.h"
#include "engine/ui/Image.h"
#include "framework/core/Core.h"
#include "framework/core/logging/Log.h"
#include "framework/core/services/IUIService.h"
#include "framework/ui/localization/Label.h"
#include "game/common/catalogues/VehiclesInfo.h"
#include "game/common/catalogues/VehiclesInfoConfigNode.h"
#include "game/garage/cars/CarStateManager.h"
#include "game/garage/cars/UICarChangeWindow.h"
#include "game/garage/crafting/CraftingCarInfo.h"
#include "game/garage/scene/GarageModule.h"
#include "game/garage/ui/CarPaint.h"
#include "game/garage/ui/StarsBar.h"
#include "game/missions/ui/UIMissionPanel.h"
#include "game/player/profile/UIPlayerProfileWindow.h"
#include "game/ui/windows/UIWindowsManager.h"

namespace Lotmark::Garage {

using namespace engine;

DESCRIBE(UICarPanel) {
    c.Base<Component>();
    c.FIELD(carName).FIELD(carImage).FIELD(carPaint).FIELD(carIcon).FIELD(playerImage).FIELD(starsBar);
    c.FIELD(isMine).FIELD(waitLocalKey).METHOD(OnButtonClick);
}

Ref<Sprite> UICarPanel::GetGarageSymbol(const std::string& carStoreType) {
    Ref<GarageInfo> garage = GarageModule::GetGarageInfoByVehicleStoreKey(carStoreType);
    return garage ? GarageConfigNode::GetGarageSymbol(garage->id) : nullptr;
}

void UICarPanel::UpdateCar(const std::string& carStoreType) {
    Ref<VehicleInfo> car =
        VehiclesInfoConfigNode::GetVehicleInfoByStoreKey(GarageConfigNode::WithoutTutorialMark(carStoreType));
    // An unknown key leaves the panel as it was, still with the car before.
    if (!car) return Nembrio::Log::WarningFormat("There is no vehicle '{0}' to show", carStoreType);
    Ref<CraftingCarInfo> entry = CarStateManager::GetCraftingCarInfo(car->id);
    // An entry with an empty name counts here like no entry, and the catalogue names the car.
    carName->SetText(entry && !entry->displayName.empty() ? entry->displayName : car->DisplayNameKey());
    Ref<VehicleInfo> listed = VehiclesInfo::GetItem(car->id);
    const std::string picture = entry && !entry->renderAssetPath.empty() ? entry->renderAssetPath
                                : listed                                 ? listed->renderAssetPath
                                                                         : "";
    // An empty path clears the image, or the picture of the car before would stay under the new
    // name.
    carImage->SetSprite(picture.empty() ? nullptr : resources.Load<Sprite>(picture));
    if (carPaint) CarPaint::Show(*carPaint, car->id, networkPlayer);
    // The stars get the key as it came, with its tutorial mark if it has one.
    if (starsBar) starsBar->SetVehicleId(carStoreType);
    if (!carIcon) return;
    // Set both ways, since the icon may still be off from a car without a garage.
    carIcon->SetEnabled(!car->garage.empty());
    if (car->garage.empty()) return; // it is lent

    Ref<GarageInfo> garage = GarageConfigNode::GetGarageInfoByVehicleId(car->id);
    if (!garage)
        return Nembrio::Log::ErrorFormat("Null when trying to get garageInfo by vehicle ID: {0}", car->id);
    carIcon->SetSprite(garage->GarageIcon());
    carIcon->SetColor(garage->garageColor);
}

void UICarPanel::OnButtonClick() {
    if (isMine) {
        Handle<UIMissionPanel> panel = Core::UI()->GetWindow<UIMissionPanel>();
        if (panel) panel->SetCarChangeWindowContent();
        UIWindowsManager::ShowWindow<UICarChangeWindow>();
    } else if (auto profile = Core::UI()->GetWindow<UIPlayerProfileWindow>()) {
        // The window learns whose profile it is before it opens.
        profile->SetPlayer(networkPlayer);
        profile->Show();
    }
}

} // namespace Lotmark::Garage
