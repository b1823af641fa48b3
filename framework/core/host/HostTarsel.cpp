#include "framework/core/host/HostTarsel.h"

#include "engine/scene/Times.h"

namespace Nembrio::Orvane {

DESCRIBE(HostTarsel) {
    c.Base<engine::Component>();
}

// The time of each handler counts for its owner.
void HostTarsel::Raise(const engine::Event<>& event, const char* name) {
    event.RaiseThrough([&](const engine::Delegate<void()>& handler) {
        engine::Times::Stretch timed(handler.Owner() ? *handler.Owner() : *this, name);
        handler();
    });
}

} // namespace Nembrio::Orvane
