#pragma once

#include "engine/scene/Component.h"

namespace engine {

// Is enabled while something opaque covers the whole screen, which spares the drawing of the world behind it.
class Curtain final : public Component {
    DESCRIBED(Curtain)

public:
    static bool IsClosed();

    void OnEnabled() override;
    void OnDisabled() override;
};

} // namespace engine
