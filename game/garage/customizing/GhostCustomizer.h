#pragma once

#include "engine/base/Color.h"
#include "engine/scene/Component.h"

namespace Lotmark::Customization {

// Gives the ghost car below it a look of its own.
class GhostCustomizer final : public engine::Component {
    DESCRIBED(GhostCustomizer)

public:
    std::vector<engine::Color> colors; // for its body; one is drawn

    void OnStarted() override;
};

} // namespace Lotmark::Customization
