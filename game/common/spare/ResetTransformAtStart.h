#pragma once

#include "engine/scene/Component.h"

namespace Lotmark::Utilities {

// Puts its object at the world's origin, unturned and unscaled, whatever its parent is like.
class ResetTransformAtStart final : public engine::Component {
    DESCRIBED(ResetTransformAtStart)

public:
    void OnStarted() override;
};

} // namespace Lotmark::Utilities
