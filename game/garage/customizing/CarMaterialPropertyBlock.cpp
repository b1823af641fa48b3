#include "game/garage/customizing/CarMaterialPropertyBlock.h"

#include "engine/render/Renderer.h"
#include "game/vehicles/effects/LampProperties.h"

namespace Lotmark::Garage {

using namespace engine;

DESCRIBE(CarMaterialPropertyBlock) {
    c.Base<Component>().FIELD(meshRenderers);
}

void CarMaterialPropertyBlock::SetBrakeLights(float intensity) {
    for (const Handle<Renderer>& renderer : meshRenderers) {
        if (!renderer) continue;
        block = renderer->Overrides();
        block.Set(lampIntensityId, intensity);
        renderer->SetOverrides(block);
    }
}

} // namespace Lotmark::Garage
