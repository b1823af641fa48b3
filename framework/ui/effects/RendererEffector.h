#pragma once

#include "framework/ui/effects/Effector.h"
#include "framework/ui/effects/RenderInfo.h"

namespace Nembrio::Effects {

// Base of effectors that change how their object is drawn.
class RendererEffector : public Effector {
    DESCRIBED(RendererEffector)

protected:
    Internal::RenderInfo* Renderer(); // none, with an error, while nothing draws the object

private:
    std::unique_ptr<Internal::RenderInfo> renderer;
};

} // namespace Nembrio::Effects
