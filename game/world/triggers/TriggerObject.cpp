/*
 * Turns the physics callbacks of a volume into one entry and one exit per visit of the player's
 * vehicle. Entries pass a tag check and then the list of counted colliders, and only the first in
 * and the last out reach the hooks. A trigger that goes off, or a destroyed vehicle, ends the
 * visit through DropVisit, which calls VisitDropped in place of the exit hook.
 */
#include "game/world/triggers/TriggerObject.h"

#include "engine/physics/Collider.h"
#include "engine/scene/Resources.h"
#include "engine/scene/Template.h"
#include "game/common/GameplayEvents.h"
#include "game/common/util/Util.h"
#include "game/world/triggers/WaypointVisual.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(TriggerObject) {
    c.Base<Component>().FIELD(playerTag).FIELD(visualTemplate);
}

void TriggerObject::OnCreated() {
    thisTrigger = Get<Collider>();
    InitVisuals();
    GameplayEvents::VehicleDestroyed.Add(this, &TriggerObject::DropVisit);
}

void TriggerObject::InitVisuals() {
    if (visualTemplate.empty()) waypointVisualInstance = GetBelow<WaypointVisual>(true);
    // A mark that exists already is kept, so a second call makes no other.
    if (visualTemplate.empty() || waypointVisualInstance) return;
    Ref<Template> source = resources.Load<Template>(visualTemplate);
    if (!source) return;
    Handle<SceneObject> mark = source->Create();
    waypointVisualInstance = mark->Get<WaypointVisual>();
    if (!waypointVisualInstance) return mark->Destroy();
    // Placed before it gets its parent: SetRotation multiplies in the local rotation, which would
    // be relative to this object afterwards.
    waypointVisualInstance->SetPosition(Transform().Position());
    waypointVisualInstance->SetRotation(Transform().Rotation());
    mark->SetParent(&Object());
    waypointVisualInstance->SetShown(Enabled());
}

bool TriggerObject::Enabled() const {
    Handle<Collider> volume = Get<Collider>(); // it may be asked before its object was ever active
    return volume && volume->IsEnabled();
}

void TriggerObject::SetTriggerEnabled(bool enabled) {
    if (Handle<Collider> volume = Get<Collider>()) volume->SetEnabled(enabled);
    if (waypointVisualInstance) waypointVisualInstance->SetShown(enabled);
    if (!enabled) DropVisit();
}

void TriggerObject::OnTriggerEnter(Handle<Collider> other) {
    if (!isCurrentPlayerVehicle(*other) || !vehicleParts.Enter(*this, other)) return;
    activeCollider = nullptr;
    // Still visited although this is the first collider: the earlier ones went without an exit, so
    // that visit is closed before the new one is told.
    if (std::exchange(isVisited, true)) VisitDropped();
    CallTriggerEnter(other);
    activeCollider = vehicleParts.First(); // none if a listener has switched it off
}

void TriggerObject::OnTriggerStay(Handle<Collider> other) {
    if (activeCollider) CallTriggerStay(other);
}

void TriggerObject::OnTriggerExit(Handle<Collider> other) {
    // Needs no tag check, since a collider that was never counted makes Leave return false.
    if (vehicleParts.Leave(*this, other)) {
        isVisited = false;
        CallTriggerExit(other);
    }
    activeCollider = vehicleParts.First();
}

void TriggerObject::DropVisit() {
    vehicleParts.Clear();
    activeCollider = nullptr;
    // The flag falls before the hook runs, so a nested or second call tells nothing twice.
    if (std::exchange(isVisited, false)) VisitDropped();
}

bool TriggerObject::isCurrentPlayerVehicle(const Collider& collider) const {
    return Util::RootOf(collider.Object()).Tag() == playerTag;
}

} // namespace Lotmark
