/*
 * Lets a garage's marker guide the player to the garage, explain its lock or open it directly. The
 * garage comes from the marker's point through Info(), which is null for other points. Confirm
 * chooses between opening and guiding, and OpenGaragePanel chooses between loading a scene and
 * opening the garage within gameplay.
 */
#include "game/world/map/worldmap/GarageNavigationItem.h"

#include "framework/core/Core.h"
#include "framework/core/services/IUIService.h"
#include "game/common/Moment.h"
#include "game/flow/levels/SelectedMissionController.h"
#include "game/garage/scene/GarageInfo.h"
#include "game/garage/scene/GarageUtils.h"
#include "game/garage/ui/LotmarkGarageWindow.h"
#include "game/world/map/worldmap/GarageNavigationPoint.h"
#include "game/world/map/worldmap/MapWindow.h"
#include "game/world/triggers/GarageTrigger.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(GarageNavigationItem) {
    c.Base<GPSTargetNavigation>().METHOD(OpenGaragePanel).METHOD(HideMap);
}

Ref<Garage::GarageInfo> GarageNavigationItem::Info() const {
    Handle<GarageNavigationPoint> garage = As<GarageNavigationPoint>(Point());
    return garage ? garage->Garage() : nullptr;
}

bool GarageNavigationItem::IsAvailable() const {
    return Info() && Info()->isAvailable;
}

void GarageNavigationItem::SetGPSTarget() {
    // Without any garage information nothing happens.
    if (IsAvailable())
        GPSTargetNavigation::SetGPSTarget();
    else if (Info())
        GarageTrigger::ExplainLock(*Info());
}

void GarageNavigationItem::Select() {
    GPSTargetNavigation::Select();
    SelectedMissionController::OnSelect(nullptr);
}

void GarageNavigationItem::Confirm() {
    // A locked garage takes the second way even from inside a garage, so that SetGPSTarget can
    // explain the lock.
    MapWindow::IsInGarage() && IsAvailable() ? OpenGaragePanel() : SetGPSTarget();
}

void GarageNavigationItem::OpenGaragePanel() {
    Ref<Garage::GarageInfo> garage = Info();
    // Availability is not checked here; Confirm and FastTravel do that before they call. Having
    // the information also proves that the point is a GarageNavigationPoint, so the cast below
    // cannot give null.
    if (!garage) return;
    bool isDealer = As<GarageNavigationPoint>(Point())->IsCarDealer();
    HideMap();
    if (!Moment::isGameplay)
        return isDealer ? Garage::GarageUtils::LoadDealerOf(*garage)
                        : Garage::GarageUtils::LoadGarageWithScene(garage->garageSceneName);
    // Set before the garage opens, so that the request for the dealer is already in place.
    if (isDealer) Garage::LotmarkGarageWindow::forceDealerFromTrigger = true;
    Garage::GarageUtils::OpenGarage(*garage);
}

void GarageNavigationItem::HideMap() {
    // Only looks for a registered map, so none is loaded just to be closed.
    if (Handle<MapWindow> map = Core::UI()->GetWindow<MapWindow>()) map->Close();
}

} // namespace Lotmark
