/*
 * Turns touches on an icon's object into short tweens and a click. OnCreated listens to the
 * collider of an icon on the screen; a press shrinks the object, and a release starts Click, which
 * calls the icon's Clicked at the end of the frame. PMInteractiveIcon::Show sets blockIcon and
 * interactiveIcon anew, so one object serves game after game.
 */
#include "pluginmanager/crosspromo/PMInteractiveIconController.h"

#include "pluginmanager/common/PMLogger.h"
#include "pluginmanager/crosspromo/PMInteractiveIconsManager.h"
#include "pluginmanager/toolkit/AnimMaster.h"
#include "pluginmanager/toolkit/ObserverColliderPMGUI.h"
#include "pluginmanager/toolkit/VelkanAnimationPMGUI.h"

namespace PM {

using namespace engine;

DESCRIBE(PMInteractiveIconController) {
    c.Base<Component>().FIELD(colliderPMGUI);
}

namespace {

constexpr float pressSeconds = 0.05f;
constexpr float pressedScale = 0.9f;

} // namespace

void PMInteractiveIconController::OnCreated() {
    AnimMaster::stopAnimationEvent.Add(this, [this](int id) {
        // Forgets a tween that has stopped, so OnTouchCancel does not stop an id that is no longer
        // running.
        if (scaleDownId == id) scaleDownId = -1;
        if (scaleUpId == id) scaleUpId = -1;
    });
    auto animation = Get<VelkanAnimationPMGUI>();
    bool isInWorld = animation && animation->sceneIconId >= 0;
    if (isInWorld) return;
    if (!colliderPMGUI) FindCollider();
    // FindCollider may find nothing; the icon then does not react to touches.
    if (!colliderPMGUI) return;
    colliderPMGUI->TouchDown.Add(this, &PMInteractiveIconController::OnTouchDown);
    colliderPMGUI->TouchUp.Add(this, &PMInteractiveIconController::OnTouchUp);
    colliderPMGUI->TouchCancel.Add(this, &PMInteractiveIconController::OnTouchCancel);
}

void PMInteractiveIconController::FindCollider() {
    const std::string& name = Object().Name();
    if (Object().Children().empty())
        return PMLogger::Warning("Interactive Icon [ " + name + " ] MISSING TEXTURE! You must FIX IT!");
    PMLogger::Warning("InteractiveIcon [ " + name + " ] MISSING ColliderPMGUI! ATTACH IT! FIXING!");
    colliderPMGUI = Object().Children().front()->Get<ObserverColliderPMGUI>();
}

int PMInteractiveIconController::MouseDown(Vector3 targetScale) {
    if (blockIcon) return -1;
    return scaleDownId = AnimMaster::ScaleTo(&Object(), targetScale, pressSeconds);
}

int PMInteractiveIconController::MouseExit(Vector3 targetScale) {
    return scaleUpId = AnimMaster::ScaleTo(&Object(), targetScale, pressSeconds);
}

void PMInteractiveIconController::OnTouchDown(ObserverTouchPMGUI&) {
    if (Object().IsActive()) MouseDown({pressedScale, pressedScale, 1});
}

void PMInteractiveIconController::OnTouchUp(ObserverTouchPMGUI&) {
    Handle<PMInteractiveIconsManager> manager = PMInteractiveIconsManager::Instance();
    bool isPressed = Object().IsActive() && !blockIcon && manager && manager->TouchesOn();
    if (!isPressed) return;
    // Set before the click starts, so a second release in the same frame does not open the store
    // twice.
    blockIcon = true;
    Start(Click());
}

void PMInteractiveIconController::OnTouchCancel(ObserverTouchPMGUI&) {
    // The shrinking is stopped first, or two tweens would work on the same scale.
    if (scaleDownId != -1) AnimMaster::StopRoutine(scaleDownId);
    MouseExit({1, 1, 1});
}

Routine PMInteractiveIconController::Click() {
    co_await EndOfFrame();
    // The icon may have gone while the routine waited.
    if (interactiveIcon) interactiveIcon->Clicked();
}

} // namespace PM
