#pragma once

#include "engine/scene/Component.h"

namespace Nembrio {

// Lets code that is no component follow the life of the object that it is added to.
class TarselWatcher final : public engine::Component {
    DESCRIBED(TarselWatcher)

public:
    engine::Event<> Destroyed;
    engine::Event<> Enabled;
    engine::Event<> Disabled;

    void OnEnabled() override { Enabled.Raise(); }
    void OnDisabled() override { Disabled.Raise(); }
    void OnDestroyed() override { Destroyed.Raise(); }
};

} // namespace Nembrio
