#pragma once

#include "engine/scene/Component.h"

namespace Nembrio::Advertisements {

// Has the plug-in make an interactive icon of its object, which lies in a window.
class InteractiveIconInitializer : public engine::Component {
    DESCRIBED(InteractiveIconInitializer)

public:
    void OnCreated() override;
};

} // namespace Nembrio::Advertisements
