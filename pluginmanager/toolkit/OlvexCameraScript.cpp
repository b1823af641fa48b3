/*
 * Builds the one overlay object when it is first asked for, with its canvas, raycaster, group and
 * touch observer, and keeps it in a handle for later calls. When the screen changes, the new size
 * is stored first and SizeChanged is raised afterwards, which makes windows and scalers fit
 * themselves again.
 */
#include "pluginmanager/toolkit/OlvexCameraScript.h"

#include "engine/base/Format.h"
#include "engine/render/Screen.h"
#include "engine/ui/CanvasGroup.h"
#include "pluginmanager/common/PMLogger.h"
#include "pluginmanager/toolkit/DragObserverPMGUI.h"
#include "pluginmanager/toolkit/PMCameraController.h"

namespace PM {

using namespace engine;

namespace {

constexpr int overTheWindows = 20000; // and under the screens from outside
Handle<OlvexCameraScript> overlay;

} // namespace

DESCRIBE(OlvexCameraScript) {
    c.Base<Component>();
}

bool OlvexCameraScript::Exists() {
    return bool(overlay);
}

Handle<OlvexCameraScript> OlvexCameraScript::Instance() {
    if (overlay) return overlay;
    Ref<SceneObject> object = SceneObject::Build("OlvexCamera", ClassOf<RectTransform>());
    object->KeepForGood();
    overlay = object->Add<OlvexCameraScript>();
    // The handle must be set by now: UpdateCamera asks Exists, and would otherwise leave the new
    // overlay's visibility as it is.
    PMCameraController::UpdateCamera();
    return overlay;
}

void OlvexCameraScript::OnCreated() {
    cameraSize = Screen::Height() / 2;
    Object().Add<Canvas>()->SetSortingOrder(overTheWindows);
    Object().Add<GraphicRaycaster>();
    Object().Add<CanvasGroup>();
    Object().Add<DragObserverPMGUI>();
}

// Now the canvas is told first.
void OlvexCameraScript::OnStarted() {
    Screen::sizeChanged.Add(this, &OlvexCameraScript::RecalculateSizeNow);
}

void OlvexCameraScript::Show(bool isShown) {
    Get<Canvas>()->SetEnabled(isShown);
    Get<CanvasGroup>()->SetInteractable(isShown);
}

void OlvexCameraScript::RecalculateSizeNow() {
    // Going from 1080 to 720 pixels, before is 540 and cameraSize 360. A change of the width alone
    // leaves both equal, yet SizeChanged is still raised.
    int before = std::exchange(cameraSize, Screen::Height() / 2);
    PMLogger::Info(*this, [&] {
        return Format("Screen size changed. New camera size: {0} (was: {1}). Time: {2}", cameraSize, before,
                      GameTime());
    });
    SizeChanged.Raise();
}

} // namespace PM
