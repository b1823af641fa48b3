/*
 * Adds a ready-made stage to a scene that shows something but has no camera, and places the
 * stage's camera by the size of what is shown.
 */
#include "app/Stage.h"

#include "engine/render/Camera.h"
#include "engine/render/Light.h"
#include "engine/render/Renderer.h"
#include "engine/scene/Scene.h"
#include "engine/scene/Template.h"

namespace app {

using namespace engine;

namespace {

constexpr float LargestToFrame = 100; // metres across

} // namespace

void SetUpStage() {
    // Collected before the stage exists, so that the bounds leave out whatever the stage brings.
    std::vector<Handle<Renderer>> shown = scenes.FindAll<Renderer>();
    if (shown.empty() || Camera::Main()) return;
    bool hasLight = bool(Light::Sun());
    Handle<SceneObject> stage = resources.Load<Template>("Scenes/Stage")->Create();
    if (hasLight) stage->Child("Daylight")->DestroyNow();

    Box bounds = shown.front()->Bounds();
    for (const Handle<Renderer>& renderer : shown) bounds.Encapsulate(renderer->Bounds());
    if (bounds.size.Length() > LargestToFrame) return;
    Transform& camera = Camera::Main()->Transform();
    // Bounds of 3 by 4 by 0 have a diagonal of 5, which puts the camera 6.25 from their centre.
    camera.SetPosition(bounds.centre - camera.Forward() * bounds.size.Length() * 1.25f);
}

} // namespace app
