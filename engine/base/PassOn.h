#pragma once

#include "engine/base/Event.h"

namespace engine {

// From now on the first event raises the second one too: as long as the second one's owner lives, or as long
// as the subscription.
template <class... A, class O>
void PassOn(Event<A...>& from, O* owner, const Event<A...>& to) {
    from.Add(owner, [&to](A... arguments) { to.Raise(static_cast<A>(arguments)...); });
}
template <class... A>
Subscription PassOn(Event<A...>& from, const Event<A...>& to) {
    return from.Add([&to](A... arguments) { to.Raise(static_cast<A>(arguments)...); });
}

} // namespace engine
