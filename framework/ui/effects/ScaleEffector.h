#pragma once

#include "framework/ui/effects/TransformEffector.h"

namespace Nembrio::Effects {

// Scales its object, as a factor on its rest scale or in place of it.
class ScaleEffector final : public TransformEffector {
    DESCRIBED(ScaleEffector)

public:
    void ProcessPlayForward(float t, bool transition) override;
    void Reset() override { ProcessPlayForward(0, false); }
};

} // namespace Nembrio::Effects
