/*
 * Takes the preview objects away together with the component, unless its settings keep them.
 */
#include "tools/debug/spare/LandingSpotEditor.h"

#include "engine/scene/SceneObject.h"

namespace Working {

using namespace engine;

DESCRIBE(LandingSpotEditor) {
    c.Base<Component>().FIELD(meshRenderer).FIELD(skinnedMeshRenderer).FIELD(destroyAfterInit);
    c.FIELD(destroyRenderersWithScript).FIELD(scale).FIELD(offset).FIELD(keepBoxColliders);
    c.FIELD(keepMeshesOnPlay).FIELD(birdMeshInsteadPrimitive).FIELD(color).FIELD(flockController);
}

void LandingSpotEditor::OnDestroyed() {
    // Either setting alone is enough to leave the preview in place.
    if (destroyAfterInit || !destroyRenderersWithScript) return;
    for (const Handle<Renderer>& preview : {meshRenderer, skinnedMeshRenderer}) {
        // The whole object goes, not just its renderer.
        if (preview) preview->Object().Destroy();
    }
}

} // namespace Working
