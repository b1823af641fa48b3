/*
 * Ties the elements of a snapping scroll list to the vehicle types they stand for. When the list
 * snaps, the type on the new element is written to the garage configuration; the opposite way, the
 * list is searched for the element whose type equals the configured one. A card can also send the
 * list above it to its own index. Apart from this, a lock display works out the store item of its
 * vehicle once, on start, and asks the store about it after each successful purchase.
 */
#include "game/spare/CarCarousel.h"

#include "engine/ui/RectTransform.h"
#include "framework/core/Core.h"
#include "framework/core/logging/Log.h"
#include "framework/core/services/IStoreService.h"
#include "framework/ui/localization/Label.h"
#include "game/common/catalogues/VehiclesInfoConfigNode.h"
#include "game/garage/cars/GarageObjectList.h"
#include "game/garage/scene/GarageModule.h"
#include "game/ui/lists/ScrollRectSnap.h"

namespace Lotmark::Garage {

using namespace engine;

DESCRIBE(GarageObjectID) {
    c.Base<Component>().FIELD(garageObjectType);
}

DESCRIBE(GarageCarID) {
    c.Base<GarageObjectID>().FIELD(index).METHOD(SetElement);
}

DESCRIBE(RefreshCurrentGarageObjectOnList) {
    c.Base<Component>().FIELD(scrollRectSnap);
}

DESCRIBE(CounterForSpecifiedGarageObject) {
    c.Base<Component>().FIELD(stateUnlocked).FIELD(stateLocked).FIELD(label).FIELD(garageObjectType);
}

// The index is passed on as it stands, so it has to match the order of the list. A card with no
// list above it does nothing.
void GarageCarID::SetElement() {
    Handle<ScrollRectSnap> scroll = GetAbove<ScrollRectSnap>();
    if (!scroll) return;
    scroll->Initialize();
    scroll->SetCurrentElementAndMove(index);
}

void RefreshCurrentGarageObjectOnList::OnStarted() {
    if (!scrollRectSnap) scrollRectSnap = Get<ScrollRectSnap>();
    scrollRectSnap->snappedElement.Add(this, &RefreshCurrentGarageObjectOnList::HandleSnap);
    HandleSnap(scrollRectSnap->CurrentElement());
    GoToCurrentObject();
}

// No element, or one without a GarageObjectID, leaves the configured type as it was.
void RefreshCurrentGarageObjectOnList::HandleSnap(Handle<RectTransform> element) {
    Handle<GarageObjectID> id = element ? element->Get<GarageObjectID>() : nullptr;
    if (id && GarageModule::Config())
        GarageModule::Config()->SetCurrentGarageObjectType(id->garageObjectType);
}

// A type the catalogue doesn't know ends this quietly, while a known type that no element carries
// is logged as an error. If two elements share the type, the first wins.
void RefreshCurrentGarageObjectOnList::GoToCurrentObject() {
    std::string type = GarageModule::Config()->CurrentGarageObjectType();
    if (!VehiclesInfoConfigNode::GarageObjectsExists(type)) return;
    for (Handle<RectTransform> element : scrollRectSnap->Elements()) {
        Handle<GarageObjectID> id = element->Get<GarageObjectID>();
        if (!id || id->garageObjectType != type) continue;
        scrollRectSnap->SetCurrentElement(element);
        // Without a garage list only the scroll moves.
        if (Handle<GarageObjectList> list = GarageObjectList::Instance())
            list->TryShowSpecificGarageObject(type);
        return;
    }
    Nembrio::Log::ErrorFormat("List element for vehicle '{0}' doest not exist", type);
}

void CounterForSpecifiedGarageObject::OnStarted() {
    Handle<GarageObjectID> id = GetAbove<GarageObjectID>();
    // A type set on the component itself wins over that of the GarageObjectID.
    if (garageObjectType.empty() && id) garageObjectType = id->garageObjectType;
    Ref<GarageObjectInfo> info = VehiclesInfoConfigNode::GetGarageObject(garageObjectType);
    // Tried only when the first lookup finds nothing. If both fail, iap stays empty, which Refresh
    // counts as unlocked.
    if (!info) info = VehiclesInfoConfigNode::GetGarageObjectInfoByGarageObjectType(garageObjectType);
    if (info) iap = info->GarageObjectStoreItemKey();
    Core::Store()->ItemPurchaseSuccess.Add(this, [this](const std::string&) { Refresh(); });
}

void CounterForSpecifiedGarageObject::Refresh() {
    // Locked needs all three: an item key, a definition in the store, and no purchase. A vehicle
    // whose key the store doesn't define therefore shows as unlocked.
    bool isUnlocked =
        iap.empty() || !Core::Store()->IsItemDefined(iap) || Core::Store()->IsItemPurchased(iap);
    if (isUnlocked && label) label->SetTextDirectly("0/0");
    stateLocked->SetActive(!isUnlocked);
    stateUnlocked->SetActive(isUnlocked);
}

} // namespace Lotmark::Garage
