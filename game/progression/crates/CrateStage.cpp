/*
 * Renders an opening crate into a texture of its own rather than straight to the screen. OnCreated
 * gives the camera that texture, and Picture hands it out from then on. Open builds the crate
 * under chestParent, dresses it and starts its clip; SkipToOpen then acts on the animator that
 * Open remembered.
 */
#include "game/progression/crates/CrateStage.h"

#include "engine/animation/Animator.h"
#include "engine/render/Camera.h"
#include "engine/render/MeshRenderer.h"
#include "engine/scene/Resources.h"
#include "engine/scene/Template.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(CrateStage) {
    c.Base<Component>().FIELD(camera).FIELD(chestParent).FIELD(material).FIELD(pictureSize);
}

constexpr StateId openingState = StateId::Of("Base.Open");

void CrateStage::OnCreated() {
    constexpr int samples = 4;
    camera->target = Make<RenderTexture>(pictureSize, pictureSize, samples);
}

Ref<Texture> CrateStage::Picture() const {
    return camera->target;
}

void CrateStage::Open(const std::string& crateTemplate) {
    Ref<Template> source = resources.Load<Template>(crateTemplate);
    // A template that does not load leaves crateAnimation unset, and SkipToOpen then does nothing.
    if (!source) return;
    Handle<SceneObject> crate = source->Create(chestParent);
    crate->SetLayer(chestParent->Layer(), true);
    for (const Handle<MeshRenderer>& renderer : crate->GetAllBelow<MeshRenderer>(true))
        renderer->SetMaterial(material);
    crateAnimation = crate->GetBelow<Animator>();
    if (!crateAnimation) return;
    crateAnimation->usesRealTime = true;
    crateAnimation->Play(openingState);
}

void CrateStage::SkipToOpen() {
    constexpr float fullyOpen = 0.7f; // of the clip
    // Jumps only forwards: a clip at 0.3 goes to 0.7, one at 0.8 plays on.
    if (crateAnimation && crateAnimation->State().normalizedTime < fullyOpen)
        crateAnimation->Play(openingState, 0, fullyOpen);
}

} // namespace Lotmark
