/*
 * Keeps one set of overrides per component and hands it to every live renderer in the list. The
 * block is made on first use, and the same step fills an empty renderer list.
 */
#include "game/common/rendering/SetMaterialPropertyBlock.h"

#include "engine/render/Renderer.h"
#include "engine/scene/SceneObject.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(SetMaterialPropertyBlock) {
    c.Base<Component>().FIELD(meshRenderers);
}

void SetMaterialPropertyBlock::ApplyPropertyBlock() {
    SetPropertyBlock();
    ApplyToRenderers();
}

Overrides& SetMaterialPropertyBlock::PropertyBlock() {
    if (block) return *block;
    // The search runs only while there is no block yet. A list emptied later is not filled again.
    if (meshRenderers.empty()) meshRenderers = Object().GetAll<Renderer>();
    if (meshRenderers.empty()) meshRenderers = Object().GetAllBelow<Renderer>();
    return block.emplace();
}

void SetMaterialPropertyBlock::ApplyToRenderers() {
    // This call must precede the loop, since it may be what fills meshRenderers.
    const Overrides& values = PropertyBlock();
    for (const Handle<Renderer>& renderer : meshRenderers) {
        if (renderer) renderer->SetOverrides(values);
    }
}

void SetMaterialPropertyBlock::ClearPropertyBlock() {
    PropertyBlock().Clear();
    ApplyToRenderers();
}

} // namespace Lotmark
