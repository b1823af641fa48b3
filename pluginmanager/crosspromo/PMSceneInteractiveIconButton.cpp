/*
 * Turns pointer events on an icon into calls of the controller one object above: a press scales
 * the icon down, a release scales it back, and a click is passed on. The handlers act only while
 * IsReady() holds, and pushStatus keeps apart a press over the icon, one that has left it and
 * none.
 */
#include "pluginmanager/crosspromo/PMSceneInteractiveIconButton.h"

#include "engine/base/Number.h"
#include "pluginmanager/common/PMLogger.h"
#include "pluginmanager/crosspromo/PMInteractiveIconController.h"
#include "pluginmanager/toolkit/AnimMaster.h"
#include "pluginmanager/toolkit/VelkanAnimationPMGUI.h"

namespace PM {

using namespace engine;

DESCRIBE(PMSceneInteractiveIconButton) {
    c.Base<Component, EventHandler>();
}

void PMSceneInteractiveIconButton::OnCreated() {
    Handle<SceneObject> icon = Object().Parent();
    if (!icon) return;
    controller = icon->Get<PMInteractiveIconController>();
    animationObject = icon->Get<VelkanAnimationPMGUI>();
}

// A negative sceneIconId also makes the icon deaf to the pointer, even when both components were
// found.
bool PMSceneInteractiveIconButton::IsReady() const {
    return controller && animationObject && animationObject->sceneIconId >= 0;
}

bool PMSceneInteractiveIconButton::IsMoving() const {
    return AnimMaster::RoutineStillAlive(lastAnimationId);
}

void PMSceneInteractiveIconButton::Push() {
    lastAnimationId = controller->MouseDown(animationObject->GetScaleTo() * 0.9f);
    pushStatus = PushStatus::ButtonPushedOverIcon;
}

void PMSceneInteractiveIconButton::Release() {
    lastAnimationId = controller->MouseExit(animationObject->GetScaleTo());
    pushStatus = PushStatus::ButtonReleased;
}

void PMSceneInteractiveIconButton::OnPointerDown(PointerEvent&) {
    // If the icon isn't ready, this press is spent on looking up the components again; the next
    // one can push.
    IsReady() ? Push() : OnCreated();
}

void PMSceneInteractiveIconButton::OnPointerUp(PointerEvent&) {
    if (IsReady()) Release();
}

void PMSceneInteractiveIconButton::OnPointerExit(PointerEvent&) {
    if (!IsReady() || pushStatus != PushStatus::ButtonPushedOverIcon) return;
    pushStatus = PushStatus::ButtonPushed;
    // Release() sets ButtonReleased, so ButtonPushed outlasts this call only if the pointer left
    // while the last animation was running. OnPointerEnter() pushes again from that state alone.
    if (!IsMoving()) Release();
}

void PMSceneInteractiveIconButton::OnPointerEnter(PointerEvent&) {
    if (IsReady() && pushStatus == PushStatus::ButtonPushed && !IsMoving()) Push();
}

void PMSceneInteractiveIconButton::OnPointerClick(PointerEvent&) {
    if (!IsReady()) return;
    PMLogger::Info(
        [&] { return "Clicked: " + ToText(animationObject->sceneIconId) + " - " + Object().Name(); });
    controller->MouseUpAsButton();
}

} // namespace PM
