/*
 * Keeps a copy of a towed car's body settings while a hook carries the car, and restores body,
 * parent and scene afterwards. OnStarted takes the first copy and hangs both rear wheels below
 * mounts, so that a wheel at rest has local position zero. LetGo runs the way back: ReturnToLevel,
 * then OnDetach, then CreateRigidbody from the copy.
 */
#include "game/vehicles/towing/TowObject.h"

#include "engine/scene/Scene.h"
#include "game/common/GameplayEvents.h"
#include "game/vehicles/PlayersCar.h"
#include "game/vehicles/entities/CompoundVehicle.h"
#include "game/vehicles/towing/TowController.h"
#include "game/vehicles/towing/TowControllerManager.h"

namespace Kordyn {

using namespace engine;
using Lotmark::GameplayEvents;
using Lotmark::PlayersCar;

DESCRIBE(TowObject) {
    c.Base<Component>().FIELD(wheelRadius).FIELD(leftBackWheel).FIELD(rightBackWheel);
    c.FIELD(deactiveCollidersOnAttach);
}

void TowObject::OnStarted() {
    SaveRigidbody();
    leftWheelPosition = Mount(*leftBackWheel);
    rightWheelPosition = Mount(*rightBackWheel);
    GameplayEvents::VehicleLoaded.Add(this, &TowObject::OnVehicleLoaded);
    GameplayEvents::LevelWillUnload.Add(this, &TowObject::LetGoIfLeftBehind);
}

// A wheel of the physics moves its picture about the origin of the picture's parent.
Vector3 TowObject::Mount(engine::Transform& wheel) {
    Vector3 place = Transform().ToLocal(wheel.Position());
    Handle<SceneObject> mount = Object().CreateChild("WheelMount");
    mount->Transform().SetLocalPosition(place);
    wheel.Object().SetParent(mount, false);
    // The mount now stands where the wheel stood, so zero is the old place, and OnDetach can put
    // the wheel back by zeroing it.
    wheel.SetLocalPosition({});
    return place;
}

std::optional<float> TowObject::Mass() const {
    return rigidbodySettings ? std::optional(rigidbodySettings->mass) : std::nullopt;
}

void TowObject::SaveRigidbody() {
    // Without a body the earlier copy stays, so Mass still answers on the hook.
    if (Rigidbody()) rigidbodySettings = RigidbodySettings::Of(*Rigidbody());
}

void TowObject::CreateRigidbody() {
    if (rigidbodySettings) rigidbodySettings->ApplyTo(*Object().GetOrAdd<RigidBody>());
}

void TowObject::RemoveRigidbody() {
    SaveRigidbody();
    if (Rigidbody()) Rigidbody()->DestroyNow();
}

void TowObject::OnAttach() {
    Attached = true;
    homeScene = &Scene();
    // An optional handle tells a root (no value) from a parent that has gone since (a value that
    // is an empty handle); ReturnToLevel treats the two differently.
    homeParent = Object().Parent() ? std::optional(Object().Parent()) : std::nullopt;
    for (const Handle<Collider>& collider : deactiveCollidersOnAttach) collider->SetEnabled(false);
}

void TowObject::OnDetach() {
    Attached = false;
    leftBackWheel->SetLocalPosition({});
    rightBackWheel->SetLocalPosition({});
    for (const Handle<Collider>& collider : deactiveCollidersOnAttach) collider->SetEnabled(true);
}

void TowObject::OnUpdate() {
    // A local z of 3, a frame time of 1/60 and a radius of 0.3 turn the wheels by 10 degrees.
    float degrees = Transform().DirectionToLocal(Velocity).z * FrameTime() * 60 / wheelRadius;
    leftBackWheel->Turn({degrees, 0, 0});
    rightBackWheel->Turn({degrees, 0, 0});
}

void TowObject::ReturnToLevel() {
    // LetGo also comes here for an object that is already off the hook; it then stays where it is.
    if (!std::exchange(Attached, false)) return;
    Object().SetParent(homeParent.value_or(nullptr));
    if (homeParent ? !*homeParent : !homeScene)
        Object().Destroy();
    else if (!homeParent)
        homeScene->Adopt(Object());
}

void TowObject::LetGo() {
    ReturnToLevel();
    OnDetach();
    CreateRigidbody();
    // Another object may be the manager's by now, and its entry must stay.
    if (TowControllerManager::Parent.Get() == this) TowControllerManager::Clear();
}

// Its truck has gone, and it waits for the next one.
void TowObject::LetGoIfLeftBehind() {
    if (!Attached && TowControllerManager::Parent.Get() == this) LetGo();
}

void TowObject::OnVehicleLoaded() {
    if (!PlayersCar::Vehicle()->GetBelow<TowController>()) LetGoIfLeftBehind();
}

} // namespace Kordyn
