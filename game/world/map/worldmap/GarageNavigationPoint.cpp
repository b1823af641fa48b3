/*
 * Gives a navigation point the garage and name of the GarageTrigger on the same object. On
 * creation it joins the normal tracking unless a lesson forbids it, and with handleGarageMap it
 * also listens for the map of a garage scene.
 */
#include "game/world/map/worldmap/GarageNavigationPoint.h"

#include "engine/scene/SceneObject.h"
#include "game/common/Moment.h"
#include "game/garage/scene/GarageInfo.h"
#include "game/world/map/NavigationWindow.h"
#include "game/world/map/worldmap/GarageMap.h"
#include "game/world/triggers/GarageTrigger.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(GarageNavigationPoint) {
    c.Base<NavigationPoint>().FIELD(handleGarageMap).FIELD(enableInTutorial);
}

Ref<Garage::GarageInfo> GarageNavigationPoint::Garage() const {
    Handle<GarageTrigger> trigger = Get<GarageTrigger>();
    return trigger ? trigger->Info() : nullptr;
}

bool GarageNavigationPoint::IsCarDealer() const {
    return Get<GarageTrigger>() && Get<GarageTrigger>()->isCarDealer;
}

void GarageNavigationPoint::OnCreated() {
    // Only the base part is skipped in a lesson; the name and the garage map below are still dealt
    // with.
    if (enableInTutorial || !Moment::IsLesson()) NavigationPoint::OnCreated();
    // A key that is already set takes precedence over the garage's own.
    if (Garage() && nameKey.empty())
        nameKey = IsCarDealer() ? Garage()->DealerNameKey() : Garage()->DisplayNameKey();
    if (!handleGarageMap) return;
    // On a garage's map a point without a garage has nothing to show, so its whole object is
    // switched off.
    if (!Garage()) return Object().SetActive(false);
    GarageMap::TrackingStarted.Add(this,
                                   [this](Handle<NavigationWindow> map) { HandleTrackingStarted(map); });
}

} // namespace Lotmark
