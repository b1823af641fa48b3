/*
 * Blends the start and end alpha of its data by t and gives the result to the renderer, if there
 * is one: 0.2 to 1 at 0.5 gives 0.6.
 */
#include "framework/ui/effects/AlphaEffector.h"

#include "framework/ui/effects/EffectorKinds.h"

namespace Nembrio::Effects {

using namespace engine;
using namespace Internal;

DESCRIBE(AlphaEffector) {
    c.Base<RendererEffector>();
}

void AlphaEffector::ProcessPlayForward(float t, bool) {
    auto& data = DataAs<AlphaEffectorData>();
    if (RenderInfo* drawn = Renderer()) drawn->SetAlpha(Lerp(data.StartAlpha(), data.EndAlpha(), t));
}

} // namespace Nembrio::Effects
