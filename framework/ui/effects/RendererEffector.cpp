#include "framework/ui/effects/RendererEffector.h"

#include "framework/core/logging/Log.h"

namespace Nembrio::Effects {

using namespace engine;
using namespace Internal;

DESCRIBE(RendererEffector) {
    c.Base<Effector>();
}

RenderInfo* RendererEffector::Renderer() {
    if (!renderer) renderer = RenderInfo::Of(Object());
    if (!renderer) Log::Error("Can't find matching renderer in this effect's object!", this);
    return renderer.get();
}

} // namespace Nembrio::Effects
