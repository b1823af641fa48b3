#include "framework/core/host/HostTarsel.h"

#include "engine/scene/Times.h"

namespace Nembrio::Orvane {

using namespace engine;

DESCRIBE(HostTarsel) {
    c.Base<Component>();
}

// The time of each handler counts for its owner.
void HostTarsel::Raise(const engine::Event<>& event, const char* name) {
    event.RaiseThrough([&](const AnyDelegate& handler, const auto& call) {
        Times::Stretch timed(handler.Owner() ? *handler.Owner() : *this, name);
        call();
    });
}

} // namespace Nembrio::Orvane
