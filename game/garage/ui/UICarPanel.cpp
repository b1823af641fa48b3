#include "game/garage/ui/UICarPanel.h"

#include "engine/render/Sprite.h"
#include "engine/scene/Resources.h"
#include "engine/ui/Image.h"
#include "framework/core/logging/Log.h"
#include "framework/ui/localization/Label.h"
#include "game/common/catalogues/VehiclesInfoConfigNode.h"
#include "game/garage/cars/UICarChangeWindow.h"
#include "game/garage/scene/GarageModule.h"
#include "game/missions/ui/UIMissionPanel.h"
#include "game/player/profile/UIPlayerProfileWindow.h"
#include "game/ui/windows/UIWindowsManager.h"

namespace Lotmark::Garage {

using namespace engine;

DESCRIBE(UICarPanel) {
    c.Base<Component>().FIELD(carName).FIELD(carImage).FIELD(carIcon).METHOD(OnButtonClick);
}

void UICarPanel::UpdateCar(const std::string& carStoreType) {
    Ref<VehicleInfo> car = VehiclesInfoConfigNode::GetVehicleInfoByStoreKey(carStoreType);
    if (!car) return Nembrio::Log::WarningFormat("There is no vehicle '{0}' to show", carStoreType);
    carName->SetText(car->DisplayNameKey());
    carImage->SetSprite(VehiclesInfoConfigNode::GetVehicleRender(car->id));
    if (!carIcon) return;
    carIcon->SetEnabled(!car->garage.empty());
    if (car->garage.empty()) return; // it is lent

    Ref<GarageInfo> garage = GarageModule::GetGarageInfoByVehicleStoreKey(carStoreType);
    if (!garage)
        return Nembrio::Log::ErrorFormat("Null when trying to get garageInfo by vehicle ID: {0}", car->id);
    carIcon->SetSprite(resources.Load<Sprite>(garage->garageIconResourcePath));
    carIcon->SetColor(garage->garageColor);
}

void UICarPanel::OnButtonClick() {
    if (isMine) {
        Handle<UIMissionPanel> panel = Core::UI()->GetWindow<UIMissionPanel>();
        if (panel) panel->SetCarChangeWindowContent();
        UIWindowsManager::ShowWindow<UICarChangeWindow>();
    } else if (auto profile = Core::UI()->GetWindow<UIPlayerProfileWindow>()) {
        profile->SetPlayer(networkPlayer);
        profile->Show();
    }
}

} // namespace Lotmark::Garage
