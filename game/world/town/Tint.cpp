#include "game/world/town/Tint.h"

#include "engine/render/Renderer.h"
#include "engine/scene/SceneObject.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(Tint) {
    c.Base<Component>().FIELD(color);
}

void Tint::OnCreated() {
    Overrides own;
    own.Set(PropertyId::Of("_Color"), color);
    for (const Handle<Renderer>& renderer : Object().GetAllBelow<Renderer>(true)) renderer->SetOverrides(own);
}

} // namespace Lotmark
