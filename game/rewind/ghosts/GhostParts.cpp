/*
 * Small components that go with ghosts: a volume that reports the player's entry, a rotator that
 * turns wheels by the distance moved, and a point for the map. Ghost looks up its volume with
 * GhostTrigger::Of and subscribes to TriggerEntered, while the other two need no call from it.
 */
#include "game/rewind/ghosts/GhostParts.h"

#include "engine/physics/Collider.h"
#include "engine/scene/Scene.h"
#include "engine/scene/Transform.h"
#include "game/world/map/NavigationWindow.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(GhostTrigger) {
    c.Base<Component>().FIELD(ghostIDs);
}

DESCRIBE(GhostWheelsRotator) {
    c.Base<Component>().FIELD(rotationSpeed);
}

DESCRIBE(GhostNavigationPoint) {
    c.Base<MovingNavigationPoint>();
}

Handle<GhostTrigger> GhostTrigger::Of(std::string_view ghostID) {
    for (const Handle<GhostTrigger>& trigger : scenes.FindAll<GhostTrigger>()) {
        // One volume can list several ghosts, which then all subscribe to the same event.
        if (std::ranges::count(trigger->ghostIDs, ghostID) > 0) return trigger;
    }
    return nullptr;
}

void GhostTrigger::OnTriggerEnter(Handle<Collider> other) {
    if (other && other->Object().Tag() == "Player") TriggerEntered.Raise();
}

void GhostWheelsRotator::OnStarted() {
    lastPosition = Transform().Position();
    FindWheels(Object());
}

void GhostWheelsRotator::FindWheels(SceneObject& part) {
    // The search stops at a wheel, so a wheel nested in another is not turned a second time on its
    // own.
    if (part.Name().ends_with("_Wheel")) return wheels.push_back(&part.Transform());
    for (const auto& child : part.Children()) FindWheels(*child);
}

void GhostWheelsRotator::OnFrame() {
    float squared = (Transform().Position() - lastPosition).LengthSquared();
    if (squared == 0) return;
    lastPosition = Transform().Position();
    // With the default speed of 100 about x, a frame that covers 0.3 m gives 0.09 and so a turn of
    // 9 degrees.
    for (const Handle<engine::Transform>& wheel : wheels) wheel->Turn(rotationSpeed * squared);
}

void GhostNavigationPoint::HandleTrackingStarted(Handle<NavigationWindow> window) {
    (void)window->AddPoint(*this);
}

} // namespace Lotmark
