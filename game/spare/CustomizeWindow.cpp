/*
 * Connects the customizing window to the car in the garage. Showing the window settles the
 * vehicle's id and loads its saved parts; stepping to another slot goes through GarageUtils and
 * then refills the part elements from the car's current slot. The id becomes part of the key each
 * element gets, so the window must have been shown before GetParts runs. The camera commands are
 * passed straight on.
 */
#include "game/spare/CustomizeWindow.h"

#include "engine/reflect/Value.h"
#include "game/common/catalogues/VehiclesInfo.h"
#include "game/garage/cars/GarageCarList.h"
#include "game/garage/customizing/CustomizableParts.h"
#include "game/garage/scene/GarageModule.h"
#include "game/garage/scene/GarageUtils.h"
#include "game/spare/UIPartElement.h"
#include "game/vehicles/setup/InstalledParts.h"
#include "game/vehicles/setup/VehiclePartsConfig.h"

namespace Lotmark::Garage {

using namespace engine;

DESCRIBE(CustomizeWindow) {
    c.Base<Nembrio::UI::StandardWindow>().METHOD(ShowNextCarPart).METHOD(ShowPreviousCarPart);
    c.METHOD(ResetCamera).METHOD(UnfocusCurrentCar);
}

void CustomizeWindow::OnWillShow() {
    StandardWindow::OnWillShow();
    Ref<VehicleInfo> vehicle = VehiclesInfo::GetItem(GarageModule::Config()->CurrentGarageObjectStoreType());
    // An unknown vehicle gives an empty id, and the parts are still made and loaded with it.
    id = vehicle ? vehicle->ID() : "";
    parts = Make<Kordyn::InstalledParts>();
    parts->Load(id);
}

void CustomizeWindow::GetParts() {
    Handle<GarageCarList> cars = GarageCarList::Instance();
    // Without a current car that has customizable parts, the elements keep what they show.
    if (!cars || !cars->CurrentCar() || !cars->CurrentCar()->customizableParts) return;
    CustomizableParts::Slot slot = cars->CurrentCar()->customizableParts->CurrentPart();
    std::string placement = TextOfValue(ClassOf<Kordyn::VehicleItem::Axel>(), &slot.placement);

    std::vector<Handle<UIPartElement>> elements = Object().GetAllBelow<UIPartElement>(true);
    for (std::size_t i = 0; i < elements.size(); ++i) {
        // Elements and types are paired by position. With five elements and three types, the first
        // three are filled and the last two hidden; types beyond the number of elements get none.
        elements[i]->Object().SetActive(i < slot.partsTypes.size());
        if (i >= slot.partsTypes.size()) continue;
        const std::string& type = slot.partsTypes[i];
        // The key joins three texts without a separator: id "x7", placement "P" and type "rim"
        // give "x7Prim". Changing the order or the parts would lose touch with values kept under
        // the old keys.
        elements[i]->SetParts(id + placement + type,
                              Kordyn::VehiclePartsConfig::Read()->GetParts(slot.placement, type));
    }
}

void CustomizeWindow::ShowNextCarPart() {
    GarageUtils::ShowNextCarPart();
    // Comes after the step, because GetParts reads the slot that is current by then.
    GetParts();
}

void CustomizeWindow::ShowPreviousCarPart() {
    GarageUtils::ShowPreviousCarPart();
    GetParts();
}

void CustomizeWindow::ResetCamera() {
    GarageUtils::ResetCamera();
}

void CustomizeWindow::UnfocusCurrentCar() {
    GarageUtils::UnfocusCurrentCar();
}

} // namespace Lotmark::Garage
