/*
 * Fades a sign that comes too near the camera or lies where the displays are on the screen, and
 * brings it back afterwards.
 */
#include "game/screens/signs/FadeUnderHud.h"

#include "engine/render/Camera.h"
#include "engine/scene/Transform.h"
#include "engine/ui/CanvasGroup.h"
#include "game/screens/signs/Billboard.h"
#include "game/screens/signs/InGameCanvas.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(FadeUnderHud) {
    c.Base<Component>();
}

void FadeUnderHud::OnCreated() {
    group = Get<CanvasGroup>();
}

void FadeUnderHud::OnLateFrame() {
    constexpr float right = 0.36f,
                    bottom = 0.74f; // of the displays with half a sign, in shares of the screen
    constexpr float nearCamera = 9; // metres
    constexpr float fadedOpacity = 0.12f, fadesPerSecond = 4;
    Handle<Camera> camera = Billboard::GameplayCamera();
    Handle<InGameCanvas> sign = Get<InGameCanvas>();
    // Without a camera, or with the sign out of sight, the opacity stays as it was. An object that
    // has no InGameCanvas is still handled.
    if (!camera || (sign && !sign->IsInSight())) return;
    const Vector2 seen = camera->WorldToViewport(Transform().Position()).XY();
    const bool fillsPicture = Distance(camera->Transform().Position(), Transform().Position()) < nearCamera;
    const float wanted = fillsPicture || (seen.x < right && seen.y > bottom) ? fadedOpacity : 1;
    // The step grows with the frame time, so the whole way from 1 to 0.12 takes 0.88 / 4 = 0.22
    // seconds at any frame rate.
    group->SetOpacity(MoveTowards(group->Opacity(), wanted, fadesPerSecond * FrameTime()));
}

} // namespace Lotmark
