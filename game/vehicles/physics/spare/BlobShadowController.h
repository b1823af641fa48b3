#pragma once

#include "engine/scene/Component.h"

namespace Kordyn {

// Keeps what casts a shadow for its parent high above it, looking straight down.
class BlobShadowController : public engine::Component {
    DESCRIBED(BlobShadowController)

public:
    void OnFrame() override;
};

} // namespace Kordyn
