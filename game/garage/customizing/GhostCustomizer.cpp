#include "game/garage/customizing/GhostCustomizer.h"

#include "engine/base/Random.h"
#include "engine/render/Renderer.h"
#include "engine/scene/Scene.h"

namespace Lotmark::Customization {

using namespace engine;

DESCRIBE(GhostCustomizer) {
    c.Base<Component>().FIELD(colors);
}

void GhostCustomizer::OnStarted() {
    Handle<SceneObject> body = Object().FindBelow("Body");
    if (!body || !body->Get<Renderer>() || colors.empty()) return;
    Overrides paint;
    paint.Set(PropertyId::Of("_TintColor"),
              colors[std::size_t(Random::Shared().Range(0, int(colors.size())))]);
    body->Get<Renderer>()->SetOverrides(paint);
}

} // namespace Lotmark::Customization
