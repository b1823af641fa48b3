/*
 * Keeps the selected garage as a target for direct travel and shows the panel only while there is
 * one. SetTarget follows the selection, OnLateFrame follows the marker's visibility, and
 * GoToTarget hands over to the garage's marker.
 */
#include "game/world/map/worldmap/FastTravel.h"

#include "engine/scene/SceneObject.h"
#include "game/common/Moment.h"
#include "game/world/map/worldmap/GarageNavigationItem.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(FastTravel) {
    c.Base<Component>().FIELD(panel).METHOD(GoToTarget);
}

void FastTravel::OnCreated() {
    NavigationListener::NavigationItemChanged.Add(this, &FastTravel::SetTarget);
    SetTarget(nullptr);
}

void FastTravel::SetTarget(Handle<NavigationItem> item) {
    Handle<GarageNavigationItem> garage = As<GarageNavigationItem>(item);
    // A marker that is no garage, a locked garage and a running lesson all leave the target empty,
    // so GoToTarget needs no checks of its own beyond that.
    currentItem = garage && garage->IsAvailable() && !Moment::IsLesson() ? garage : nullptr;
    OnLateFrame();
}

void FastTravel::OnLateFrame() {
    // Asked again each frame, since a marker can be hidden without the selection changing.
    if (panel) panel->SetActive(currentItem && currentItem->IsActive());
}

void FastTravel::GoToTarget() {
    if (currentItem) currentItem->OpenGaragePanel();
}

} // namespace Lotmark
