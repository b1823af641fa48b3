#pragma once

#include "framework/ui/effects/RendererEffector.h"

namespace Nembrio::Effects {

// Fades its object from one opacity to another, and never beyond them.
class AlphaEffector final : public RendererEffector {
    DESCRIBED(AlphaEffector)

public:
    void ProcessPlayForward(float t, bool transition) override;
    void Reset() override { ProcessPlayForward(0, false); }
};

} // namespace Nembrio::Effects
