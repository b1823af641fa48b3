/*
 * Prepares a garage scene for viewing and gives the former active scene its place back at the end.
 * Cameras are switched on creation, the scene becomes active on start, and the projection is
 * fitted to the screen in each late frame. The garage's own window is shown separately, by a
 * routine that waits until the UI has it.
 */
#include "game/garage/scene/GarageManager.h"

#include "engine/render/Camera.h"
#include "engine/scene/Scene.h"
#include "framework/core/Core.h"
#include "framework/core/services/IUIService.h"
#include "game/garage/ui/UIBottomPanel.h"
#include "game/garage/ui/UITopPanel.h"
#include "game/ui/windows/UIWindowsManager.h"

namespace Lotmark::Garage {

using namespace engine;

DESCRIBE(GarageManager) {
    c.Base<Component>().FIELD(cameraBehaviour).FIELD(garageCamera).FIELD(menuCamera);
    c.FIELD(menuButons).FIELD(garageWindowKey);
}

Handle<GarageManager> GarageManager::Instance() {
    return scenes.Find<GarageManager>();
}

void GarageManager::OnCreated() {
    // The cameras are switched before the return below, so a scene without a window key still gets
    // its view.
    if (garageCamera) garageCamera->Object().SetActive(true);
    if (menuCamera) menuCamera->Object().SetActive(false);
    if (!Core::IsInitialized() || garageWindowKey.empty()) return;
    UIWindowsManager::ShowWindow<UITopPanel>();
    UIWindowsManager::ShowWindow<UIBottomPanel>();
}

// The active scene says what the light is like.
void GarageManager::OnStarted() {
    activeBefore = scenes.Active();
    scenes.SetActive(&Scene());
}

void GarageManager::OnDestroyed() {
    // If another scene has become active in the meantime, it stays so.
    if (activeBefore && scenes.Active().Get() == &Scene()) scenes.SetActive(activeBefore);
}

void GarageManager::OnLateFrame() {
    if (!garageCamera) return;
    // On a 4:3 screen the share is 1.333 / 1.778 = 0.75. Scaling both axes by it keeps the
    // proportions and shows more above and below; a screen wider than 16:9 gets 1 and stays as it
    // is.
    float share = std::min(garageCamera->Aspect() / designedAspect, 1.0f);
    garageCamera->SetProjectionFactor(Matrix4::Scale({share, share, 1}));
}

void GarageManager::PrepareOrbit(const Vector3& middle, float distance) {
    if (!cameraBehaviour) return;
    engine::Transform& rig = cameraBehaviour->Transform();
    // The pose is read before the camera is set in place, since it is put back at the end.
    Vector3 position = rig.Position();
    Quaternion rotation = rig.Rotation();
    cameraBehaviour->targetOffset = middle;
    cameraBehaviour->SetWantedDistance(distance);
    cameraBehaviour->SetInPlaceImmediately(); // so that it will start from there, but not yet
    rig.SetPose(position, rotation);
}

Routine GarageManager::WaitForIWindow() {
    for (bool isThere = false; !isThere;) {
        isThere = bool(Core::UI()->GetWindow(garageWindowKey));
        co_await NextPhysicsStep();
    }
    Core::UI()->ShowWindow(garageWindowKey);
    scenes.SetActive(&Scene());
}

} // namespace Lotmark::Garage
